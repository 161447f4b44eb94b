using Client.Samples;
using Session.Preferences;
using Tharn.Content;
using Tharn.Meta;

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
        lobby.Banners.UpdateRealOffersBanner(true, true, 2, 100800);
        lobby.Banners.UpdateAdOffersBanner(true, false, 1, 0);
        lobby.Banners.UpdateCinemaBanner(3);
        lobby.Banners.UpdateGachaBanner(true, new TimeSpan(22, 44, 0));
        ShowChest(lobby.BattleGiftWindow, stage.Game.TharnDb.GetLeagueSettings("league_hunter")!);
        ShowSeason(stage.Game, lobby);
    }

    protected virtual void ShowChest(IBattleChestWindow chest, LeagueSettings league) => chest.UpdateGiftState(
        BattleChestState.BattleProgress, new BattleChestData { FinishBattles = [3, 8], CurrentBattles = 2, BattlesToOpen = 1 },
        league, false);

    private static void ShowBar(SampleStage stage)
    {
        var bar = stage.Open<IMetaUpBarWindow>();
        bar.SetLobbyState(true);
        bar.SetPlayerInfo("Kestrel", true, 23, false);
        bar.SetExp(0.64f, false, 23);
        bar.SetCurrency(84300, 1240);
        bar.SetKeyCurrency(true, 3);
        bar.SetInboxNotify(true);
        var league = new LeagueData(1482, 0.45f, "league_hunter");
        bar.SetLeagueData(league, league);
        bar.SetPremiumData(true, true, 2, 0.25);
        bar.UpdatePremiumTimer(new TimeSpan(2, 4, 30, 0));
    }

    private static void ShowSeason(GameContent game, ILobbyWindow lobby)
    {
        var season = game.Catalog.BattlepassConfig.Seasons[0];
        var player = SamplePlayer.Create(game.Catalog, new()
        {
            ["battlepass/season_id"] = season.Id.Value, ["battlepass/level"] = 2,
            ["battlepass/points"] = season.Levels.Take(2).Sum(static level => level.Points) + 70,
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
            StepAvailableToOpenChest = 3, AvailableChestLeagueStyle = league.LeaguePopupGradColor, AvailableChestCount = 2,
        };
        chest.UpdateGiftState(BattleChestState.Available, waiting, league, false);
    }

    protected override void ShowChest(IBattleChestWindow chest, LeagueSettings league) => ShowWaiting(chest, league);
}
