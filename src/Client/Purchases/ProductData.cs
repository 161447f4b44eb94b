using Tharn.Meta;

namespace Client.Purchases;

/// <summary>A span of premium that is for sale.</summary>
/// <param name="PriceString">With its currency, as players read it.</param>
public sealed record PremiumProductData(string Id, string Sku, decimal Price, string PriceString, TimeSpan Duration, Rarity Rarity);

/// <summary>A season's premium line.</summary>
/// <param name="SeasonDbId">Null where the season has no record in the content database.</param>
public sealed record BattlePassProductData(string Sku, decimal Price, string PriceString, int? SeasonDbId)
{
    public string Id => Sku;
}
