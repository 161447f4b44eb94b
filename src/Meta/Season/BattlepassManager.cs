namespace Tharn.Meta;

/// <summary>Finds the player's battle pass, and moves him on to the next season.</summary>
public sealed class BattlepassManager(ITharnCatalog catalog, TharnProfile profile, TharnInventory inventory, BattlepassConfig config)
    : IBattlepassManager
{
    public Option<Battlepass> Battlepass { get; private set; } = Meta.Battlepass.Restore(catalog, profile, inventory, config);

    /// <summary>A finished season stays until nothing is left to collect; then the running one starts from zero.</summary>
    public void Update(ITharnAnalytics analytics, DateTimeOffset now)
    {
        var active = config.FindCurrentActiveSeason(now);
        if (Battlepass.TryGetValue(out var current)
            && (active.IsEmpty || active.Value.Id == current.SeasonId || current.HasUncollectedRewards()))
        {
            if (current.IsActive(now)) current.DoRebalance(analytics);

            return;
        }

        if (active.TryGetValue(out var season))
        {
            var next = Meta.Battlepass.New(catalog, profile, inventory, season);
            next.ResetAttributes();
            Battlepass = Option.Some(next);
        }
    }
}
