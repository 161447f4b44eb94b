using Client.Screens;
using Client.VideoAds;
using Client.View;
using Engine;
using Session.Models;
using Tharn.Content;
using Tharn.Meta.Commands;

namespace Client.Lobby.Tests;

public sealed class BattleChestTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly PlayedMetaData _meta = new();
    private readonly ILobbyWindow _lobby = ScreenStandIn.Create<ILobbyWindow>();
    private readonly IBattleChestPopup _popup = ScreenStandIn.Create<IBattleChestPopup>();
    private readonly RewardPopupUpdater _rewards = new(
        ScreenStandIn.Create<IRewardPopup>(), ScreenStandIn.Create<IJokerPopup>(), ScreenStandIn.Create<ICommonTooltipPopup>(),
        ScreenStandIn.Create<IWindowsStack>(),
        new Place("meta_lobby", ""), new LeftRewards());

    public void Dispose()
    {
        _meta.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void APressTellsOfTheChestsUntilOneWaitsThenOpensItOnce()
    {
        var chest = CreateUpdater(_lobby, out var spinner);
        chest.TakePlayer(_meta);
        Press();
        Assert.Equal((true, 0), (_popup.IsShown, _meta.Sent.Count));

        _meta.Change(static (player, analytics) =>
        {
            while (player.BattleChest.ChestsCount == 0) player.BattleChest.RegisterBattle(analytics);
        });
        chest.TakePlayer(_meta);
        _meta.Delay = new TaskCompletionSource();
        Press();
        Press();
        Assert.IsType<OpenBattleChestCommand>(Assert.Single(_meta.Sent));
        Assert.True(spinner.IsBusy);

        _meta.Delay.SetResult();
        for (var frame = 0; frame < 100 && spinner.IsBusy; frame++) _runtime.Step(0.02);
        Assert.Equal((false, true), (spinner.IsBusy, _rewards.IsShown));

        void Press()
        {
            _runtime.Step(0.02);
            _lobby.BattleGiftWindow.CollectChest.Set();
            chest.Act(ScreenStandIn.Create<IModelOperations>(), new SignedInModel(_meta));
        }
    }

    [Fact]
    public void TheNextChestComesWhenTheRewardsOfTheLastOneAreGone()
    {
        var screen = new ScreenWithChest();
        var chest = CreateUpdater(screen, out var spinner);
        _meta.Change(static (player, analytics) =>
        {
            while (player.BattleChest.ChestsCount < 2) player.BattleChest.RegisterBattle(analytics);
        });
        chest.TakePlayer(_meta);
        screen.CollectChest.Set();
        chest.Act(ScreenStandIn.Create<IModelOperations>(), new SignedInModel(_meta));
        for (var frame = 0; frame < 100 && spinner.IsBusy; frame++) _runtime.Step(0.02);
        chest.TakePlayer(_meta);
        chest.Show(_meta);
        Assert.Equal((true, 2), (_rewards.IsShown, screen.Chests));

        for (var frame = 0; frame < 100 && _rewards.IsShown; frame++)
        {
            _runtime.Step(0.02);
            _rewards.Act(ScreenStandIn.Create<IModelOperations>(), new SignedInModel(_meta));
        }

        chest.Show(_meta);
        Assert.Equal((false, 1), (_rewards.IsShown, screen.Chests));
    }

    /// <summary>The catalog, or the new league, has fewer chests.</summary>
    [Fact]
    public void AChestOfALongerRowIsShownAsTheLast()
    {
        _meta.Change(static (player, _) =>
        {
            player.Profile.Attributes["battle_chest/chest_counts"] = new[] { 0, 0, 0, 0, 0, 0, 0, 0, 1 };
            player.Profile.Attributes["battle_chest/chest_league"] = Enumerable.Repeat("", 9).ToArray();
        });
        var player = _meta.LatestPlayerSnapshot!;
        var data = BattleChestData.Create(ScreenStandIn.Create<ITharnDb>(), _meta.Catalog, player, player.BattleChest, true, false);
        Assert.True(data.IncrementChestCount);
        Assert.Equal(data.MaxBattlesCount, data.FinishOf(data.StepAvailableToOpenChest));
    }

    private BattleChestUpdater CreateUpdater(IChestScreen screen, out BusySpinner spinner)
    {
        spinner = new BusySpinner(ScreenStandIn.Create<ITharnSpinnerPopup>(), ScreenStandIn.Create<IWindowsStack>());
        return new BattleChestUpdater(
            screen, _popup, _rewards, new PopupSequenceUpdater([]), spinner, new Refusals(ScreenStandIn.Create<ICommonDialog>()),
            new FakeVideoAdsProvider(), ScreenStandIn.Create<ITharnDb>(), new LobbyEntrance(false));
    }

    private sealed class ScreenWithChest : IChestScreen, IBattleChestWindow
    {
        public int Chests { get; private set; }

        public UIMessage CollectChest { get; } = new();

        public IBattleChestWindow BattleGiftWindow => this;

        public void UpdateGiftState(BattleChestState state, BattleChestData data, LeagueSettings? currentLeague, bool legacyChestView) =>
            Chests = data.AvailableChestCount;

        public void SetEnabled(bool isEnabled)
        {
        }

        public void SetTimer(BattleChestState state, TimeSpan remainingTimer)
        {
        }
    }
}
