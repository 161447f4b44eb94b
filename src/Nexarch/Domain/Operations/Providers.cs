using Nexarch.Common;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.Wallets;

namespace Nexarch.Domain.Model;

// A game wraps the framework's aggregates in types of its own; through these interfaces its code gets back to what is wrapped.

/// <summary>Leads to a catalog.</summary>
public interface ICatalogProvider
{
    ICatalog GetCatalog(CatalogId catalogId);
}

/// <summary>Leads to the framework's inventory.</summary>
public interface IInventoryProvider
{
    InventoryUnion GetRawInventory();
}

/// <summary>Leads to the framework's profile.</summary>
public interface IProfileProvider
{
    ProfileUnion GetRawProfile();
}

/// <summary>Leads to the framework's wallet.</summary>
public interface IWalletProvider
{
    IWallet GetRawWallet();
}

/// <summary>Leads to the item behind something of the game, if there is one.</summary>
public interface IItemBackedEntity
{
    Option<ItemUnion> GetBackedItem();
}
