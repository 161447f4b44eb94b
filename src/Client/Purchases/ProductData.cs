using Tharn.Meta;

namespace Client.Purchases;

/// <summary>Time with premium, for real money.</summary>
public sealed record PremiumProductData(string Id, string Sku, TimeSpan Duration, Rarity Rarity, decimal Price, string PriceString);

/// <summary>The season's pass, for real money.</summary>
public sealed record BattlePassProductData(string Id, string Sku, decimal Price, string PriceString);
