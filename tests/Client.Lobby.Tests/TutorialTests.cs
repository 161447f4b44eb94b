using System.Reflection;
using Client.Content;
using Client.Testing;
using Client.Tutorials;
using Client.VideoAds;
using Client.View;
using Engine;
using Session.Preferences;
using Tharn.Content;
using static Tharn.Content.TutorialFlagType;

namespace Client.Lobby.Tests;

/// <summary>A newcomer in the lobby, who follows the hints or passes them by.</summary>
public sealed class TutorialTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly PlayedMetaData _meta;
    private readonly PrefsDataProvider _prefs = PrefsDataProvider.InMemory();
    private readonly TutorialDb _db = new();
    private ILobbyWindow _window = null!;
    private LobbyTutorialUpdater _lobby = null!;
    private TutorialModel _model = null!;

    public TutorialTests()
    {
        var catalog = CreatureRoomContent.Create()
            .Item("questgroup_tutor", "quest_group", ("QuestLimit", 1), ("Timer", "1d"), ("SortOrder", -1), ("Icon", "first"),
                ("VisibleWithoutSeason", true),
                ("HasActivateTimer", true), ("VisibleWithoutQuests", true))
            .Item("grow", "quest", ("QuestGroup", "questgroup_tutor"), ("Counter", "Q.PlayerLevel"), ("CounterFamily", "max"),
                ("TargetCounterValue", 1),
                ("ActivateCondition", "true"), ("CompleteCondition", "false"), ("InvalidateCondition", "false"), ("Content", "some_soft"),
                ("Priority", 1),
                ("QuestDbId", 1), ("ui/rarity", "Common"), ("ui/order", 1))
            .Set("quests_enabled", true);
        foreach (var (type, priority) in ((TutorialFlagType, int)[])[(BattleChest, 1), (TutorQuest, 2), (ToBattle, 3), (ToBattle2, 4),
            (DailyGift, 5), (TutorialFlagType.VideoAds, 6), (GachaCrateOpen, 0)])
        {
            _db.Flags.Add(new FlagData { Id = type.ToString().ToLowerInvariant(), Type = type, Place = TutorialFlagPlace.Meta });
            catalog.Item(
                type.ToString().ToLowerInvariant(), "tutor_step", ("priority", priority), ("attempts", 1), ("min_battle_count", 0),
                ("delay", 0), ("duration", 0));
        }

        _meta = new PlayedMetaData(catalog);
        Fight();
        Restart();
    }

    private TutorialFlagType? Shown => ((Lobby)(object)_window).Pointed?.Settings.Type;

    public void Dispose()
    {
        _meta.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void OneHintMakesRoomForTheNextAndNoneComesTwice()
    {
        Assert.Equal(BattleChest, Shown);
        Frame(() => _window.BattleGiftWindow.CollectChest.Set());
        Frame();
        Assert.Equal(TutorQuest, Shown);
        Restart();
        Assert.Equal(TutorQuest, Shown);
        _model.SetFlagAsFinished(TutorQuest, TutorialFlagResult.Completed);
        Frame();
        Assert.Equal(ToBattle2, Shown);
        Restart();
        Assert.Equal(ToBattle2, Shown);
    }

    [Fact]
    public void AHintThatIsPassedByGivesUp()
    {
        for (var battle = 0; battle < 2; battle++)
        {
            Assert.Equal(BattleChest, Shown);
            Fight();
            Restart();
        }

        Assert.Equal(TutorQuest, Shown);
    }

    /// <summary>It is there for a video, and a day later for nothing.</summary>
    [Fact]
    public void EachWayToTheGiftHasAHintOfItsOwn()
    {
        var screens = new PlaceFixture<QuestsViewState>.Screens();
        var parts = MakeParts(screens, _window, new PopupSequenceUpdater([]));
        var (free, video) = (_model.GetFlag(DailyGift)!, _model.GetFlag(TutorialFlagType.VideoAds)!);
        var (lobby, gift) = (parts.Get<LobbyTutorialUpdater>(), parts.Get<RegularGiftUpdater>());
        Take();
        Assert.Equal((TutorialFlagResult.None, TutorialFlagResult.Completed), Results());
        _meta.TurnClock(TimeSpan.FromDays(1));
        Take();
        Assert.Equal((TutorialFlagResult.Completed, TutorialFlagResult.Completed), Results());

        (TutorialFlagResult, TutorialFlagResult) Results() => (free.Result, video.Result);

        void Take()
        {
            _runtime.Step(0.02);
            gift.Show(_meta);
            screens.Get<IStoreWindow>().CollectRegularChest.Set();
            lobby.Show(_meta);
            lobby.Show(_meta);
        }
    }

    /// <summary>All containers open in the same popup, and he can't pay for every one.</summary>
    [Fact]
    public void ThePointerStaysWithTheContainerThatCanBeOpened()
    {
        _meta.Pay(1, "gacha_key");
        var screens = new PlaceFixture<QuestsViewState>.Screens();
        var market = Open<BlackMarketTutorialUpdater>(screens);
        var popup = (WatchedScreen)(object)screens.Get<IGachaKeyContainerPopup>();
        market.TakePlayer(_meta);
        market.Show(_meta);
        Assert.Equal((true, false), (IsPointedAt("gold"), IsPointedAt("other")));

        bool IsPointedAt(string container)
        {
            popup.Told.Clear();
            _runtime.Step(0.02);
            screens.Get<IBlackMarketWindow>().BuyContainer.Set(container);
            market.Show(_meta);
            Assert.Contains(nameof(IGachaKeyContainerPopup.HideAllTutorialFlag), popup.Told);
            return popup.Told.ContainsKey(nameof(IGachaKeyContainerPopup.ShowTutorialFlag));
        }
    }

    [Fact]
    public void TheSwitchTakesAllHintsAwayAndBringsThemBack()
    {
        _model.SwitchTutorial();
        Frame();
        Assert.Null(Shown);
        _model.SwitchTutorial();
        Frame();
        Assert.Equal(BattleChest, Shown);
    }

    [Fact]
    public void NothingLeadsAwayFromRewardsThatCanBeCollected()
    {
        AssertLeadsBackLast<QuestTutorialUpdater, IQuestsWindow>();
        AssertLeadsBackLast<BattlePassTutorialUpdater, IBattlePassWindow>();
    }

    private void AssertLeadsBackLast<TUpdater, TWindow>() where TUpdater : MetaTutorialUpdater where TWindow : class, IExtendedWindow
    {
        var screens = new PlaceFixture<QuestsViewState>.Screens();
        var (window, bar) = (WatchedScreen.Create<TWindow>(), (WatchedScreen)(object)screens.Get<IMetaUpBarWindow>());
        var place = Open<TUpdater>(screens, window);
        foreach (var hasReward in (ReadOnlySpan<bool>)[true, false])
        {
            ((WatchedScreen)(object)window).Answers[nameof(IQuestsWindow.PointToReward)] = hasReward;
            place.UpdateFlagsAndShowHighestPriorityFlag(_meta);
            Assert.Equal(!hasReward, bar.Told.ContainsKey(nameof(IMetaUpBarWindow.ShowTutorial)));
        }
    }

    private void Fight() => _meta.Change(static (player, analytics) =>
    {
        player.Profile.BattleStatistics.IncGamesCount();
        while (player.BattleChest.ChestsCount == 0) player.BattleChest.RegisterBattle(analytics);
    });

    /// <summary>The game is started anew, and the player is in the lobby.</summary>
    private void Restart()
    {
        _window = Lobby.Create();
        _prefs.LoadPlayer("player");
        _model = new TutorialModel(_db, new BackendTutorialProgress(_meta), _prefs, null);
        _model.RefreshTutorial(_meta);
        _lobby = Open<LobbyTutorialUpdater>(new PlaceFixture<QuestsViewState>.Screens(), new PopupSequenceUpdater([]), _window);
        Frame();
    }

    private T Open<T>(PlaceFixture<QuestsViewState>.Screens screens, params object[] parts) where T : MetaTutorialUpdater
    {
        var updater = MakeParts(screens, parts).Get<T>();
        updater.Enter(_meta);
        return updater;
    }

    private ViewParts MakeParts(PlaceFixture<QuestsViewState>.Screens screens, params object[] parts)
    {
        var videos = WatchedScreen.Create<IVideoAdsProvider>();
        ((WatchedScreen)(object)videos).Answers["get_" + nameof(IVideoAdsProvider.IsAvailable)] = true;
        var args = new BaseViewStateArgs
        {
            WindowsStack = screens.Stack, PrefsDataProvider = _prefs, TutorialModel = _model, TharnDb = ScreenStandIn.Create<ITharnDb>(),
            FurtherServices = [_meta, new GachaDb()], VideoAdsProvider = videos,
        };
        return new ViewParts(args, [new Place("", ""), .. parts]);
    }

    private void Frame(Action? press = null)
    {
        _runtime.Step(0.02);
        press?.Invoke();
        _lobby.Show(_meta);
    }

    /// <summary>Marks what it points at, as the real one does.</summary>
    public class Lobby : ScreenStandIn
    {
        public TutorialFlag? Pointed { get; private set; }

        public static ILobbyWindow Create() => Create<ILobbyWindow, Lobby>();

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            if (targetMethod!.Name == nameof(ILobbyWindow.HideAllTutorialFlags)) Pointed = null;
            if (targetMethod.Name == nameof(ILobbyWindow.ShowTutorialFlag)) (Pointed = (TutorialFlag)args![0]!).IsShown = true;
            return base.Invoke(targetMethod, args);
        }
    }
}
