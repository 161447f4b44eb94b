using Tharn.Meta;

namespace Session.Models;

/// <summary>What is often asked of the player.</summary>
public static class MetaDataExtensions
{
    extension(IMetaData meta)
    {
        /// <summary>Null before the first sign-in.</summary>
        public string? PlayerName => meta.LatestPlayerSnapshot?.Profile.Name;

        /// <summary>Matches that the player has finished so far.</summary>
        public int GamesCount => meta.LatestPlayerSnapshot?.Profile.BattleStatistics.GamesCount ?? 0;

        public int CatalogVersion => meta.Catalog.Raw.Version.Value;

        /// <summary>A season is on, and the player takes part in it.</summary>
        public bool BattlePassIsActive => meta.LatestPlayerSnapshot is { } player && meta.Catalog.BattlepassConfig.Enabled
            && player.BattlepassManager.Battlepass.TryGetValue(out var pass) && pass.IsActive(meta.MetaServerTime.UtcDateTime);
    }
}
