using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>What battles bring in a league.</summary>
/// <param name="CountsAllBattles">Else only wins.</param>
public sealed record LeagueChests(IReadOnlyList<ChestViewData> Chests, bool CountsAllBattles)
{
    public static LeagueChests Of(IMetaData metaData, LeagueGroupId league) =>
        Of(metaData.Catalog, league, metaData.LatestPlayerSnapshot!.Profile.Premium.IsActing(metaData.MetaServerTime));

    public static LeagueChests Of(TharnCatalog catalog, LeagueGroupId league, bool premiumIsActive) =>
        catalog.BattleChest.TryGetValue(out var chest) && chest.Progression.TryGetValue(league, out var entries)
            ? new LeagueChests([.. entries.Select(entry => new ChestViewData(entry, catalog, premiumIsActive))], !chest.RegisterOnlyWins)
            : new LeagueChests([], false);
}
