// Orleans, the domain and both protocols have types of the same names. Here the plain ones are these.
global using CatalogVersion = Nexarch.Domain.Model.Catalogs.CatalogVersion;
global using GameId = Nexarch.Domain.Model.GameId;
global using GameProto = Nexarch.GameGateway.Protocol;
global using GameRecord = Nexarch.GameGateway.Protocol.HostGamesResponse.Types.Game;
global using PlayerId = Nexarch.Domain.Model.Players.PlayerId;
global using Request = Nexarch.Gateway.Protocol.Request;
