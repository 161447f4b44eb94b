using System.Globalization;
using Client.Content;

namespace Client.Lobby;

internal static class SeasonNames
{
    /// <summary>What goes into a text as the season's name; its number where it has none.</summary>
    public static string GetSeasonName(this BattlePassDb db, int seasonDbId, int seasonNumber) =>
        db.TryGetSeasonNameOrElse(seasonDbId, seasonNumber.ToString(CultureInfo.InvariantCulture));
}
