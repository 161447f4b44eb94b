using Nexarch.Lua;

namespace Tharn.Meta;

/// <summary>What a creature's next level costs now: the experience that is still missing, and what must be paid in any case.</summary>
public sealed record TharnUpgradeCost(Option<Price> ExpPrice, int BoughtExp, Option<Price> FixPrice, Option<Price> FixShardsPrice)
{
    public bool IsEmpty => ExpPrice.IsEmpty && FixPrice.IsEmpty && FixShardsPrice.IsEmpty;

    /// <summary>All but the shards, as one price.</summary>
    public Option<Price> CurrencyPrice => FixPrice.IsExists && ExpPrice.IsExists
        ? Option.Some(FixPrice.Value with { Amount = MoneyUtils.Add(FixPrice.Value.Amount, ExpPrice.Value.Amount) })
        : FixPrice.IsExists ? FixPrice : ExpPrice;

    /// <summary>All but the shards, each in its currency.</summary>
    public Option<TharnMoney> Money
    {
        get
        {
            var fix = FixPrice.Map(price => new TharnMoney(price));
            var exp = ExpPrice.Map(price => new TharnMoney(price));
            return fix.IsExists && exp.IsExists ? Option.Some(fix.Value.Add(exp.Value)) : fix.IsExists ? fix : exp;
        }
    }

    public static TharnUpgradeCost From(TharnBalance balance, int exp, Func<ExperimentId, Option<ExperimentGroup>> experiments)
    {
        var fixPrice = balance.UpgradePriceFixed.IsExists || balance.ExpForUpgrade.IsExists
            ? balance.UpgradePriceFixed
            : balance.UpgradePrice;
        return balance.ExpForUpgrade.TryGetValue(out var needed) && balance.UpgradePrice.TryGetValue(out var price)
            ? new TharnUpgradeCost(
                Option.Some(price with { Amount = GetAmount() }), Math.Max(0, needed - exp), fixPrice, balance.UpgradeShardsPriceFixed)
            : new TharnUpgradeCost(default, 0, fixPrice, balance.UpgradeShardsPriceFixed);

        int GetAmount() => exp == 0 ? price.Amount : exp >= needed ? 0 : RunFormula();

        int RunFormula()
        {
            var result = balance.UpgradePriceFormula.RunAsLuaScript(new Dictionary<string, object?>
            {
                ["group"] = experiments(balance.UpgradeExperiment),
                ["price"] = price.Amount,
                ["exp"] = needed,
                ["curr_exp"] = exp,
            });
            return (int)(result.CastToNumber() ?? throw new TharnException($"The upgrade price of {balance.Id} is not a number: {result}"));
        }
    }

    /// <summary>Refuses before anything is paid if the wallet can't pay all of it.</summary>
    public void EnsureCanBePaidFrom(TharnWallet wallet)
    {
        foreach (var prices in ExpPrice.Concat(FixPrice).Concat(FixShardsPrice).GroupBy(price => price.Currency))
        {
            var amount = prices.Select(price => price.Amount).Aggregate(MoneyUtils.Add);
            if (wallet[prices.Key] < amount) throw new NotEnoughtFunds(amount, wallet[prices.Key], prices.Key);
        }
    }
}
