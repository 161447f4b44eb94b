using Session.Models;
using Session.Preferences;

namespace Client.Lobby;

internal static class SeasonButton
{
    /// <summary>Keeps the lobby's way to the season true. Players below its level don't see it.</summary>
    public static void ShowSeason(this ILobbyWindow lobbyWindow, IMetaData metaData, IPlayerAccountData? account)
    {
        var (player, config) = (metaData.LatestPlayerSnapshot!, metaData.Catalog.BattlepassConfig);
        if (!player.Profile.Progression.TryGetValue(out var progression)) return;
        if (!config.CheckRequirements(progression.CurrentLevel))
        {
            lobbyWindow.HideBattlePassButton();
        }
        else
        {
            lobbyWindow.SetBattlePassButton(
                player.BattlepassManager.Battlepass.GetOrElse(null), account?.LastBattlePassSeasonData, metaData.MetaServerTime,
                metaData.BattlePassIsActive,
                config.Enabled);
        }
    }
}
