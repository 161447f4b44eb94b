namespace Tharn.Meta;

/// <summary>How many outcomes of matches are kept, and how many it takes to speak of a win rate.</summary>
public sealed record WinRateConfig(int MinHistorySize, int MaxHistorySize)
{
    private static readonly BundlePath MinHistoryPath = "win_rate/min_history", MaxHistoryPath = "win_rate/max_history";

    public static WinRateConfig Create(ICatalogData catalog)
    {
        var min = catalog.Settings.GetInt(MinHistoryPath, 0);
        return new WinRateConfig(min, Math.Max(min, catalog.Settings.GetInt(MaxHistoryPath, min)));
    }
}

/// <summary>The outcomes of a player's last matches, oldest first.</summary>
public sealed class WinHistory(WinRateConfig config, ProfileUnion profile)
{
    private static readonly BundlePath Attr = "win_history";

    /// <summary>Nothing until there are enough outcomes.</summary>
    public Option<WinRate> WinRate => Stored
        .Map(outcomes => outcomes.Take(config.MaxHistorySize).ToList())
        .Filter(outcomes => outcomes.Count > 0 && outcomes.Count >= config.MinHistorySize)
        .Map(outcomes => new WinRate(outcomes.Count(isWin => isWin) / (double)outcomes.Count));

    private Option<bool[]> Stored => profile.Attributes.GetOptional(Attr).Map(outcomes => outcomes.AsBoolArray());

    public void AddEntry(bool isWin) =>
        profile.Attributes.Set(Attr, Stored.GetOrElse([]).Append(isWin).TakeLast(config.MaxHistorySize).ToArray());
}
