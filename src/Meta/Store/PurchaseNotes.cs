namespace Tharn.Meta;

/// <summary>
/// What a purchase changed, noted with its transaction, so that a refund takes back just that, whatever the catalog says by then. Creatures
/// and their equipment are not noted: the player may have built on them.
/// </summary>
internal static class PurchaseNotes
{
    private const string MoneyRoot = "refund/money/";

    private static readonly BundlePath PremiumAttr = "refund/premium";
    private static readonly BundlePath SeasonAttr = "refund/season";

    /// <summary>Buys, and writes down what the player has more than before.</summary>
    public static T Note<T>(TharnPlayer player, ITharnCatalog catalog, DateTimeOffset now, IMutableBundle attributes, Func<T> buy)
    {
        var money = catalog.Raw.Currencies.ToDictionary(known => known.Currency, known => player.Wallet[known.Currency]);
        var premium = PremiumLeft(player, now);
        var season = PurchasedSeason(player);
        var result = buy();
        foreach (var (currency, before) in money)
        {
            var granted = player.Wallet[currency] - before;
            if (granted > 0) attributes.Set(MoneyRoot + currency.Name, granted);
        }

        if (PremiumLeft(player, now) is var left && left > premium) attributes.Set(PremiumAttr, left - premium);

        PurchasedSeason(player).Filter(bought => !season.Match(bought)).Just(bought => attributes.Set(SeasonAttr, bought));
        return result;
    }

    /// <summary>Takes back what is left of it; nobody gets into debt.</summary>
    public static void TakeBack(TharnPlayer player, IReadonlyBundle attributes, ITharnAnalytics analytics)
    {
        foreach (var (path, granted) in attributes.Where(entry => entry.Key.Value.StartsWith(MoneyRoot, StringComparison.Ordinal)))
        {
            var currency = Currency.ValueOf(path.Value[MoneyRoot.Length..]);
            player.Wallet.Withdraw(Math.Min(granted.AsInt(), player.Wallet[currency]), currency, analytics, null);
        }

        attributes.GetOptional(PremiumAttr).Just(bought =>
            player.Premium.ActingUntil = player.Premium.ActingUntil.Map(until => until - bought.AsTimeSpan()));
        attributes.GetStringOptional(SeasonAttr).Just(bought => player.BattlepassManager.Battlepass
            .Filter(battlepass => battlepass.SeasonId.Value == bought)
            .Just(battlepass => battlepass.WithdrawPremium(analytics)));
    }

    private static TimeSpan PremiumLeft(TharnPlayer player, DateTimeOffset now) =>
        player.Premium.ActingUntil.Filter(until => until > now).Map(until => until - now).GetOrElse(TimeSpan.Zero);

    private static Option<string> PurchasedSeason(TharnPlayer player) =>
        player.BattlepassManager.Battlepass.Filter(battlepass => battlepass.Purchased).Map(battlepass => battlepass.SeasonId.Value);
}
