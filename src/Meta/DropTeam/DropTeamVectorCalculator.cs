using Nexarch.Domain.Model.Players;

namespace Tharn.Meta;

/// <summary>Rates a drop team for the matchmaker, which shall not notice every change of a creature at once.</summary>
public static class DropTeamVectorCalculator
{
    public static DropTeamVector Calculate(ITharnCatalog catalog, PlayerSnapshot player) => Interpolate(
        catalog,
        DropTeamVector.Create(catalog, player),
        GetHistoryDropTeamVector(catalog, new TharnProfile(catalog, new ProfileUnion(player.Profile))));

    /// <summary>What the player's last matches say.</summary>
    public static Option<DropTeamVector> GetHistoryDropTeamVector(ITharnCatalog catalog, TharnProfile profile) =>
        profile.HistoricalDropTeamGearScores.Map(scores => DropTeamVector.Create(catalog, scores));

    /// <summary>Lets a risen slot rise in part, and weighs a fallen one by a factor.</summary>
    public static DropTeamVector Interpolate(ITharnCatalog catalog, DropTeamVector pure, Option<DropTeamVector> history)
    {
        var settings = catalog.GearScore;
        if (!history.TryGetValue(out var past) || Math.Abs(pure.GearScore - past.GearScore) < settings.DropTeamThreshold) return pure;

        var scores = new double[Math.Max(pure.SlotGearScore.Length, past.SlotGearScore.Length)];
        for (var position = 0; position < scores.Length; position++)
        {
            var (now, then) = (pure.SlotGearScore.ElementAtOrDefault(position), past.SlotGearScore.ElementAtOrDefault(position));
            scores[position] = Math.Abs(now - then) < settings.TharnThreshold ? now
                : now > then ? (now * settings.GraceK) + (then * (1 - settings.GraceK))
                : now * settings.OvershootK;
        }

        return DropTeamVector.FromSlots(catalog, scores);
    }
}
