using Client.Content;
using Client.Screens;
using Client.Startup;
using Client.Testing;
using Client.Texts;
using Client.View;
using Session.Models;
using Session.Preferences;
using Session.Tests;
using Tharn.Content;

namespace Client.Lobby.Tests;

/// <summary>Two clients at one backend, each with the places of the lobby that squads go through.</summary>
public sealed class SquadTests : IDisposable
{
    /// <summary>Clients ask for news of their squad every two seconds.</summary>
    private const double Haste = 10;

    private readonly TestService _service = new();
    private readonly Friend _rook;
    private readonly Friend _tavi;

    public SquadTests()
    {
        WindowActionsStack.ClearAll();
        _rook = new Friend(_service.Link, "Rook", null);
        _tavi = new Friend(_service.Link, "Tavi", _rook.Player);
    }

    public void Dispose()
    {
        _tavi.Player.Dispose();
        _rook.Player.Dispose();
        WindowActionsStack.ClearAll();
        _service.Dispose();
    }

    [Fact]
    public void FriendsMeetByACode()
    {
        var code = Found();
        Join(_tavi, code.ToLowerInvariant());
        Until(() => Names(_rook) == "Rook Tavi" && Names(_tavi) == "Rook Tavi");
        Assert.Equal((true, false), (_rook.Leads, _tavi.Leads));

        // Nobody has to leave his friends for his chest.
        _rook.Frame(() => _rook.Get<ISquadWindow>().BattleGiftWindow.CollectChest.Set());
        Assert.NotNull(_rook.Told<IBattleChestPopup>("Show"));

        // The leader goes: his friend leads now, and the code still holds.
        Leave(_rook);
        Until(() => Names(_tavi) == "Tavi" && _tavi.Leads);
        Until(() => _tavi.Told<ISquadWindow>("ShowSmallMessage") is ["squads.tooltip.leader.you", ..]);
        Leave(_tavi);

        // Friends meet again after a battle.
        Join(_rook, code);
        Until(() => _rook.Place == "meta_squad");
        Leave(_rook);
        Join(_rook, code == "ZZZ999" ? "ZZZ998" : "ZZZ999");
        Until(() => _rook.Told<IJoinSquadPopup>("ShowMessage") is not null);
        Assert.Equal(("lobby", LocalizationKeys.SquadsTooltipInvalidCodeTitle),
            (_rook.Place, _rook.Told<IJoinSquadPopup>("ShowMessage")![0]));
    }

    [Fact]
    public void TheWholeSquadFollowsItsLeaderWithOneTicket()
    {
        Join(_tavi, Found());
        Until(() => Names(_rook) == "Rook Tavi");
        for (var press = 0; press < 2; press++) _rook.Frame(() => _rook.Get<ISquadWindow>().ToBattle.Set());
        Until(() => (_rook.Ticket, _tavi.Ticket) is ({ Length: > 0 }, { Length: > 0 }));
        Assert.Equal(_rook.Ticket, _tavi.Ticket);

        // Nobody searches here, so both are back at once. Nobody has to ask anybody for a code, and nobody is told that he has left.
        Assert.False(_tavi.Player.Meta.SquadMembers.HasLobbyNotifications);
        Until(() => _tavi.Place == "meta_squad" && Names(_rook) is "Rook Tavi" or "Tavi Rook" && Names(_tavi) == Names(_rook));
    }

    /// <summary>The line that his battle was lost with leads to nobody, which shows only after a while.</summary>
    [Fact]
    public void WhoseLinkIsLostAfterABattleIsBackInHisSquadWhenItIsBack()
    {
        var code = Found();
        Join(_tavi, code);
        Until(() => Names(_rook) == "Rook Tavi");
        Leave(_tavi);
        _tavi.Player.Meta.SquadMembers.LeaveForBattle(code);
        _tavi.Frame();
        _tavi.Player.Meta.Disconnect();
        Until(() => Names(_tavi) == "Rook Tavi");
    }

    /// <summary>What the lost link has told last is heard when the new one is there, which knows of no squad yet.</summary>
    [Fact]
    public void WhoseLinkIsLostInHisSquadIsNotToldThatHeHasLeft()
    {
        Join(_tavi, Found());
        Until(() => Names(_tavi) == "Rook Tavi");
        // Of two frames after a pause one asks for news. Its answer comes in the next pause.
        Pause();
        _tavi.Frame();
        _tavi.Frame();
        Pause();
        _tavi.Player.Meta.Disconnect();
        _tavi.Player.Until(() => _tavi.Player.State != ApplicationState.Idle);
        _tavi.Player.Until(() => _tavi.Player.State == ApplicationState.Idle);
        _tavi.Frame();
        _tavi.Frame();
        Assert.NotEqual("squads.tooltip.quit.confirm", _tavi.Told<ISquadWindow>("ShowSmallMessage")![0]);
        Until(() => Names(_tavi) == "Rook Tavi");

        void Pause()
        {
            var end = _tavi.Player.Runtime.Clock.UnscaledTime + (3 / Haste);
            _tavi.Player.Until(() => _tavi.Player.Runtime.Clock.UnscaledTime > end);
        }
    }

    [Fact]
    public void ASquadThatIsLostWithTheBackendLeadsBackToTheLobby()
    {
        Found();
        _service.Stop();
        _service.Start();
        _rook.Answer<ICommonDialog>("Close", new UIMessage());
        Until(() => _rook.Place == "lobby" || _rook.Told<ICommonDialog>("SetData") is ["squad.timeout.title", ..]);
        if (_rook.Place != "lobby") _rook.Frame(() => _rook.Get<ICommonDialog>().Close.Set());
        Until(() => _rook.Place == "lobby");
    }

    /// <summary>Whose world is his own has a squad for himself, and nothing promises him friends.</summary>
    [Fact]
    public void AloneInHisWorldAPlayerReadsHowFriendsCouldCome()
    {
        var ines = new Friend(_service.Link, "Ines", _rook.Player, hasSharedWorld: false);
        ines.Press<ILobbyWindow>("JoinSquad");
        Assert.Equal("squad.alone.title", ines.Told<ILobbyWindow>("ShowMessage")?[0]);
        Assert.Null(ines.Told<IJoinSquadPopup>("Show"));

        ines.Press<ILobbyWindow>("CreateSquad");
        ines.Player.Until(() =>
        {
            ines.Frame();
            return ines.Told<ISquadWindow>("SetSquad") is not null;
        });
        Assert.Null(ines.Told<ISquadWindow>("SetSquad")![0]);
        ines.Frame(() => ines.Get<ISquadWindow>().InviteMember.Set());
        Assert.Equal("squad.alone.title", ines.Told<ISquadWindow>("ShowMessage")?[0]);
        Assert.Equal("", ines.Player.Runtime.Outside.Clipboard);
        // No code would lead him back.
        ines.Frame(() => ines.Get<ISquadWindow>().LeaveSquad.Set());
        Assert.DoesNotContain("squad.leave.body", ines.Told<ICommonDialog>("SetData")!);
        ines.Player.Dispose();
    }

    private static string Names(Friend friend) => string.Join(' ', friend.Player.Meta.SquadMembers.Select(member => member.Name));

    private string Found()
    {
        _rook.Press<ILobbyWindow>("CreateSquad");
        Until(() => _rook.Place == "meta_squad" && _rook.Told<ISquadWindow>("SetSquad") is not null);
        return (string)_rook.Told<ISquadWindow>("SetSquad")![0]!;
    }

    private void Join(Friend friend, string code)
    {
        friend.Press<ILobbyWindow>("JoinSquad");
        friend.Frame(() => friend.Get<IJoinSquadPopup>().JointSquad.Set(code));
    }

    private void Leave(Friend friend)
    {
        friend.Frame(() => friend.Get<ISquadWindow>().LeaveSquad.Set());
        friend.Frame(() => friend.Get<ICommonDialog>().Ok.Set());
        Until(() => friend.Place == "lobby");
        // There he reads that he is out.
        Assert.True(friend.Player.Meta.SquadMembers.HasLobbyNotifications);
        // A place takes no press before its screens are there.
        friend.Frame();
    }

    private void Until(Func<bool> isDone) => _rook.Player.Until(() =>
    {
        _rook.Frame();
        _tavi.Frame();
        return isDone();
    });

    private sealed class Friend
    {
        private readonly PlaceFixture<SquadViewState>.Screens _screens = new();
        private readonly IModelOperations _operations = WatchedScreen.Create<IModelOperations>();
        private readonly ApplicationView _view;

        public Friend(BackendLink backend, string name, TestPlayer? beside, bool hasSharedWorld = true)
        {
            Player = new TestPlayer(backend, name: name, beside: beside);
            Player.Until(() => Player.State == ApplicationState.Idle && Player.Meta.LatestPlayerSnapshot is not null);
            var prefs = PrefsDataProvider.InMemory();
            var args = new BaseViewStateArgs
            {
                WindowsStack = _screens.Stack, Time = new PlaceFixture<SquadViewState>.FrameTime(Player.Runtime, Haste),
                PrefsDataProvider = prefs,
                FurtherServices = [Player.Meta, new TestPurchase(Player.Meta), new NotifyHelper(prefs), new StoreDb(), new BattlePassDb(),
                    new GachaDb()],
                TharnDb = new ScriptableTharnDb(new GameDb(), new GemsDb()), HasSharedWorld = hasSharedWorld,
            };
            args.ViewStateFactory = new ViewStateFactory(args, (_, _) => new Corner(args), () => throw new NotSupportedException());
            Answer<IJoinSquadPopup>("Close", new UIMessage());
            Answer<ICommonDialog>("Close", new UIMessage());
            _view = new ApplicationView(() => new Corner(args), args);
            Frame();
        }

        public TestPlayer Player { get; }

        public string Place => _view.Execute.StateId;

        public string? Ticket =>
            ((WatchedScreen)(object)_operations).Told.GetValueOrDefault(nameof(IModelOperations.StartSquadGameSearching))?[0] as string;

        public bool Leads => Told<ISquadWindow>("SetLeaderMode") is [true];

        public T Get<T>() where T : class, IExtendedWindow => _screens.Get<T>();

        public object?[]? Told<T>(string operation) where T : class, IExtendedWindow =>
            ((WatchedScreen)(object)Get<T>()).Told.GetValueOrDefault(operation);

        public void Answer<T>(string property, object value) where T : class, IExtendedWindow =>
            ((WatchedScreen)(object)Get<T>()).Answers["get_" + property] = value;

        public void Press<T>(string button) where T : class, IExtendedWindow
        {
            Answer<T>(button, true);
            Frame();
            Answer<T>(button, false);
        }

        public void Frame(Action? press = null)
        {
            Player.Step(0);
            press?.Invoke();
            _view.Execute.OnPreModelUpdate(_operations, Player.Session.Model.Execute);
            _view.Execute.OnPostModelUpdate(Player.Session.Model.Execute);
        }
    }

    /// <summary>The lobby, as far as squads begin there.</summary>
    private sealed class Corner : BaseMetaViewState
    {
        public Corner(BaseViewStateArgs viewArgs) : base(viewArgs, false, false) => Use<SquadsLobbyUpdater>();

        public override string StateId => "lobby";
    }
}
