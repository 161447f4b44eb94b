using Client.Samples;
using Session.Preferences;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>The lobby with something of everything.</summary>
public class LobbyWindowSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var lobby = stage.Open<ILobbyWindow>();
        ShowBar(stage);
        lobby.Slots.FillSlots(SampleInventory.Create(stage.Game.Catalog).DropTeam);
        lobby.SquadAvailable(true);
        lobby.SetNotifies(false, false, true);
        lobby.SetSupportNotify(true);
        lobby.SetDnaNotification(true);
        lobby.SetDnaTooltip(true, "gacha.chest.ready");
        lobby.Banners.UpdateRealOffersBanner(true, true, 12, 600000);
        lobby.Banners.UpdateAdOffersBanner(true, false, 2, 86000);
        lobby.Banners.UpdateCinemaBanner(3);
        lobby.Banners.UpdateGachaBanner(true, new TimeSpan(6, 23, 44, 0));
        ShowChest(lobby.BattleGiftWindow, stage.Game.TharnDb.GetLeagueSettings("league_hunter")!);
        ShowSeason(stage.Game, lobby);
    }

    protected virtual void ShowChest(IBattleChestWindow chest, LeagueSettings league) => chest.UpdateGiftState(
        BattleChestState.BattleProgress, new BattleChestData { FinishBattles = [3, 28], CurrentBattles = 12, BattlesToOpen = 16 },
        league, false);

    private static void ShowBar(SampleStage stage)
    {
        var bar = stage.Open<IMetaUpBarWindow>();
        bar.SetLobbyState(true);
        bar.SetPlayerInfo(SamplePlayer.Names[0], true, 100, false);
        bar.SetExp(0.64f, false, 100);
        bar.SetCurrency(1_372_858, 28_460);
        bar.SetKeyCurrency(false, 288);
        bar.SetInboxNotify(true);
        var league = new LeagueData(9999, 0.45f, "league_ancient");
        bar.SetLeagueData(league, league);
        bar.SetPremiumData(true, true, 2, 0.5);
        bar.UpdatePremiumTimer(new TimeSpan(129, 23, 30, 0));
    }

    private static void ShowSeason(GameContent game, ILobbyWindow lobby)
    {
        var season = game.Catalog.BattlepassConfig.Seasons[0];
        var player = SamplePlayer.Create(game.Catalog, new()
        {
            ["battlepass/season_id"] = season.Id.Value, ["battlepass/level"] = 29,
            ["battlepass/points"] = season.Levels.Take(29).Sum(static level => level.Points) + 70,
        });
        lobby.SetBattlePassButton(player.BattlepassManager.Battlepass.GetOrElse(null), null, season.StartAt, true, true);
    }
}

/// <summary>Chests wait to be opened.</summary>
public sealed class LobbyChestsSample : LobbyWindowSample
{
    /// <summary>For other screens that have the chest, too.</summary>
    public static void ShowWaiting(IBattleChestWindow chest, LeagueSettings league)
    {
        var waiting = new BattleChestData
        {
            StepAvailableToOpenChest = 3, AvailableChestLeagueStyle = league.LeaguePopupGradColor, AvailableChestCount = 12,
        };
        chest.UpdateGiftState(BattleChestState.Available, waiting, league, false);
    }

    protected override void ShowChest(IBattleChestWindow chest, LeagueSettings league) => ShowWaiting(chest, league);
}
