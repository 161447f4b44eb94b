namespace Tharn.Meta.Players;

using global::Nexarch.Domain.Model;
using global::Nexarch.Domain.Model.Bundles;
using global::Nexarch.Domain.Model.Experiments;
using global::Nexarch.Domain.Model.Items;
using global::Nexarch.Lua;
using global::Tharn.Meta.Model;

/// <summary>A creature that a player has, and what its next level costs.</summary>
public sealed class OwnedTharn(ItemSnapshot item, TharnBlueprint blueprint, ExperimentsSnapshot experiments)
{
    public TharnBlueprint Blueprint => blueprint;

    public int Level => item.Attributes.GetInt("level", blueprint.InitialLevel);

    /// <summary>Gained at this level.</summary>
    public int Exp => item.Attributes.GetInt("exp", 0);

    public TharnBalance Balance => blueprint[Level];

    public int ExpToNextLevel => Math.Max(0, (Balance.ExpForUpgrade ?? 0) - Exp);

    /// <summary>No experience leads on from here, only a price.</summary>
    public bool MaxLevelInRank => Balance.ExpForUpgrade is null;

    public bool MaxLevelInProgression => MaxLevelInRank && Balance.UpgradePrice is null;

    /// <summary>The level's fixed price together with that of the missing experience; null where it has neither.</summary>
    public Price? GetUpgradePrice()
    {
        var (fixedPrice, expPrice) = (Balance.UpgradePriceFixed ?? (MaxLevelInRank ? Balance.UpgradePrice : null), CalculateExpPrice());
        return fixedPrice is { } price ? price with { Amount = price.Amount + (expPrice?.Amount ?? 0) } : expPrice;
    }

    public Price? GetUpgradeCurrencyShardsPrice() => Balance.UpgradeShardsPriceFixed;

    private Price? CalculateExpPrice()
    {
        if (Balance is not { ExpForUpgrade: { } needed, UpgradePrice: { } price } balance) return null;
        if (Exp == 0) return price;
        if (ExpToNextLevel == 0) return price with { Amount = 0 };
        var group = balance.UpgradeExperiment is { } id ? experiments.GetExperimentGroup(id) : default;
        var arguments = new Dictionary<string, object?>
        {
            ["group"] = group.IsExists ? group.Value.ToString() : null, ["price"] = price.Amount, ["exp"] = needed, ["curr_exp"] = Exp,
        };
        return price with { Amount = (int)balance.UpgradePriceFormula.RunAsLuaScript(arguments).Number };
    }
}
