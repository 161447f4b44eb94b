namespace Tharn.Meta;

// How a creature grows.

public sealed partial class Tharn
{
    /// <summary>What the next level costs now.</summary>
    public TharnUpgradeCost UpgradeCost => TharnUpgradeCost.From(Balance, Exp, _experiments);

    public Option<TharnMoney> GetUpgradePrice() => UpgradeCost.Money;

    public Option<Price> GetUpgradeCurrencyPrice() => UpgradeCost.CurrencyPrice;

    /// <summary>What it would cost if no battle had paid for a part of it.</summary>
    public Option<Price> GetFullUpgradeCurrencyPrice() => TharnUpgradeCost.From(Balance, 0, _experiments).CurrencyPrice;

    public Option<Price> GetUpgradeCurrencyShardsPrice() => Balance.UpgradeShardsPriceFixed;

    /// <summary>Gives as much experience as the level still needs, and tells how much that was. It never raises the level.</summary>
    public int AddExp(int amount, ITharnAnalytics? analytics, TharnAnalyticsTransaction? transaction = null)
    {
        var added = Math.Min(ExpToNextLevel, amount);
        if (added > 0)
        {
            Exp += added;
            analytics?.TrackIncome(Resource.TharnExp(added), transaction).Attach(this);
        }

        return added;
    }

    /// <summary>Pays for the next level, buying the experience that is missing. Nothing is paid unless all of it can be.</summary>
    public void Upgrade(TharnWallet wallet, ITharnAnalytics analytics)
    {
        var cost = UpgradeCost;
        if (cost.IsEmpty) throw new TharnException($"Can't upgrade Tharn without upgrade price. Tharn ID: '{Id.Value}'");

        var next = GetBalanceForLevel(Level + 1);
        cost.EnsureCanBePaidFrom(wallet);
        var forExp = Pay(cost.ExpPrice.Filter(price => price.Amount > 0));
        List<Resource> outcome = [.. Pay(cost.FixPrice), .. Pay(cost.FixShardsPrice)];
        if (Exp > 0) outcome.Add(Resource.TharnExp(Exp + cost.BoughtExp));

        var transaction = new TharnAnalyticsTransaction(next.Grade == Grade ? "tharn_level_up" : "tharn_rank_up");
        ForceToLevel(Level + 1);
        if (forExp.Count > 0)
            analytics.TrackExchange(forExp, Resource.TharnExp(cost.BoughtExp), action => action.Attach(this), transaction);

        analytics.TrackOutcome(outcome, action => action.Attach(this), transaction);

        IReadOnlyList<Resource> Pay(Option<Price> price)
        {
            if (price.IsEmpty) return [];

            wallet.Withdraw(price.Value, out var spent);
            return spent.AsResource();
        }
    }

    /// <summary>Charges nothing; the experience starts again from 0.</summary>
    public void ForceToLevel(int level) => (Level, Exp) = (level, 0);
}
