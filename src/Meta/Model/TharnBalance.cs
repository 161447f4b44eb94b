namespace Tharn.Meta.Model;

using global::Nexarch.Domain.Model;
using global::Nexarch.Domain.Model.Bundles;
using global::Nexarch.Domain.Model.Experiments;
using global::Tharn.Common;

/// <summary>What a kind of creature is at one level.</summary>
public sealed class TharnBalance
{
    public required int Level { get; init; }

    public required int Grade { get; init; }

    public required int Power { get; init; }

    public required TharnSize Size { get; init; }

    /// <summary>All attributes of the level, those that every level shares among them.</summary>
    public required IReadonlyBundle Attributes { get; init; }

    /// <summary>Null at the last level of a grade.</summary>
    public int? ExpForUpgrade => Attributes.GetInt("exp", 0) is > 0 and var exp ? exp : null;

    /// <summary>Of all of the level's experience; <see cref="UpgradePriceFormula"/> says what a part of it costs.</summary>
    public Price? UpgradePrice => ReadPrice("upgrade/price", "upgrade/currency");

    public BundleValue UpgradePriceFormula => Attributes["upgrade/function"];

    /// <summary>The formula is told the player's group in it.</summary>
    public ExperimentId? UpgradeExperiment => Attributes.GetString("upgrade/experiment", null) is { } id ? new ExperimentId(id) : null;

    public Price? UpgradePriceFixed => ReadPrice("upgrade/price_fixed", "upgrade/currency");

    public Price? UpgradeShardsPriceFixed => ReadPrice("upgrade/shards_price_fixed", "upgrade/shard_currency");

    private Price? ReadPrice(BundlePath amount, BundlePath currency) =>
        Attributes.GetInt(amount, 0) is > 0 and var value ? new Price(value, Currency.ValueOf(Attributes[currency].AsString())) : null;
}
