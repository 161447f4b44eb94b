// Orleans, the domain and the protocol have types of the same names. Here the plain ones are these.
global using CatalogVersion = Nexarch.Domain.Model.Catalogs.CatalogVersion;
global using PlayerId = Nexarch.Domain.Model.Players.PlayerId;
global using Request = Nexarch.Gateway.Protocol.Request;
