using Nexarch.Common;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.Wallets;

namespace Nexarch.Domain.Model;

// A game wraps the framework's aggregates in types of its own; through these interfaces its code gets back to what is wrapped.

public interface ICatalogProvider
{
    ICatalog GetCatalog(CatalogId catalogId);
}

public interface IInventoryProvider
{
    InventoryUnion GetRawInventory();
}

public interface IProfileProvider
{
    ProfileUnion GetRawProfile();
}

public interface IWalletProvider
{
    IWallet GetRawWallet();
}

public interface IItemBackedEntity
{
    Option<ItemUnion> GetBackedItem();
}
