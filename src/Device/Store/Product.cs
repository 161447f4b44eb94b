namespace VX.IAP;

public enum ProductType
{
    Consumable = 0,
    NonConsumable = 1,
    Subscription = 2,
}

/// <summary>Something that the device's store sells.</summary>
public sealed record Product(ProductDefinition Definition, ProductMetadata Metadata);

/// <param name="Id">The game's name for it, the SKU.</param>
public sealed record ProductDefinition(string Id, string StoreSpecificId, ProductType ProductType);

/// <param name="PriceString">As the store writes it.</param>
/// <param name="LocalizedPrice">In units of the currency.</param>
public sealed record ProductMetadata(string PriceString, string Title, string Description, string CurrencyCode, decimal LocalizedPrice);
