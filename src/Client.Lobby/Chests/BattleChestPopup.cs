using Client.Texts;
using Client.View;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="IBattleChestPopup"/>
public sealed class BattleChestPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BasePopup<BattleChestPopupWidget>(prefabsProvider, uiRootProvider, "battlechestpopup.prefab", true, null, "chestcard.prefab"),
    IBattleChestPopup
{
    private static readonly TimeSpan Soon = TimeSpan.FromHours(2);

    private ChestsCollectionView _chests = null!;

    public void UpdateGiftState(
        BattleChestData battleChestData, IEnumerable<ChestViewData> chests, LeagueGroupId leagueGroup, bool showLegacyChests)
    {
        var (data, isDone) = (battleChestData, battleChestData.CurrentBattles == battleChestData.MaxBattlesCount);
        _chests.SetData(chests, tharnDb.GetLeagueSettings(leagueGroup.Value), data.Step, data.BattlesToOpen, true, showLegacyChests);
        Widget.Header.Localize(showLegacyChests ? LocalizationKeys.LeagueBattleChestHeader : LocalizationKeys.LeagueVictoryChestHeader);
        if (isDone)
        {
            Widget.Description.Localize(LocalizationKeys.BattleChestPopupDescription2);
        }
        else
        {
            Widget.Description.Localize(
                showLegacyChests ? LocalizationKeys.BattleChestPopupDescription1 : LocalizationKeys.LeagueBattleVictoriesTillReward,
                data.BattlesToOpen);
        }

        Widget.Premium.Active = data is { PremiumIsActive: true, PremiumKeysBonusEnabled: true };
    }

    public void SetTimer(BattleChestState state, TimeSpan remainingTimer, int currentBattles)
    {
        if (state == BattleChestState.Available) return;
        Widget.TimerBox.Active = currentBattles != 0 || state == BattleChestState.Locked;
        Widget.Timer.Show(remainingTimer);
        Widget.TimerColor.ApplyStyle(remainingTimer < Soon ? 1 : 0);
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.Close.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.Veil);
        _chests = new ChestsCollectionView(GetResourceById("chestcard.prefab")!.GetComponent<BattleChestRewardWidget>()!, Widget.Chests);
    }
}
