using Client.View;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Tells of the chests that battles bring.</summary>
public interface IBattleChestPopup : IExtendedWindow
{
    UIMessage Close { get; }

    void UpdateGiftState(
        BattleChestData battleChestData, IEnumerable<ChestViewData> chests, LeagueGroupId leagueGroup, bool showLegacyChests);

    /// <param name="remainingTimer">Until the row of chests begins anew.</param>
    void SetTimer(BattleChestState state, TimeSpan remainingTimer, int currentBattles);
}
