using Client.Samples;

namespace Client.Lobby;

/// <summary>On the way to the third chest.</summary>
public sealed class BattleChestPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var (popup, catalog) = (stage.Open<IBattleChestPopup>(), stage.Game.Catalog);
        var (league, chests) = catalog.BattleChest.Value.Progression.Last();
        var (step, battles) = (3, 0);
        int[] finish = [.. chests.Select(chest => battles += chest.BattlesToOpen)];
        var data = new BattleChestData
        {
            Step = step, FinishBattles = finish, CurrentBattles = finish[step - 1] - 2, BattlesToOpen = 2, PremiumIsActive = true,
            PremiumKeysBonusEnabled = true,
        };
        popup.UpdateGiftState(data, chests.Select(chest => new ChestViewData(chest, catalog, true)), league, showLegacyChests: true);
        popup.SetTimer(BattleChestState.BattleProgress, new TimeSpan(19, 59, 0), data.CurrentBattles);
    }
}
