using System.Numerics;
using Client.Battle;
using Client.Creatures;
using Client.Texts;
using Engine;
using Session.Preferences;
using Tharn.Common;
using Tharn.Net;
using Tharn.Sim.Systems;
using Tharnfall.Play;
using Velockets.Pools;
using Velockets.Testing;

namespace Tharnfall.Tests.Road;

/// <summary>Somebody at the whole client with its own content, without a display: reads the screen, presses keys and clicks.</summary>
internal sealed class Player : IDisposable
{
    private const int FrameMs = 50;
    private const float Faint = 0.1f;

    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly SimulatedNetwork _network;
    private readonly bool _keepsTime;
    private readonly PrefsDataProvider _preferences = PrefsDataProvider.InMemory();
    private readonly PlayedContent _content;
    private readonly PlayerBackend _backend;
    private NetworkModel? _connection;
    private Action? _action;

    /// <param name="joins">Plays on <see cref="Server"/>, not on this machine.</param>
    /// <param name="host">Has the network that this player comes to, and keeps its time.</param>
    public Player(bool joins, Func<PlayOptions, PlayOptions>? change = null, Player? host = null)
    {
        (_network, _keepsTime) = (host?._network ?? new() { Line = new LineConditions { Delay = 20 } }, host is null);
        _runtime.Screen.Resize(1280, 720);
        _runtime.InputPhase += () => Interlocked.Exchange(ref _action, null)?.Invoke();
        _content = PlayedContent.Open(_runtime);
        WeaponInstallers.Register();
        var pool = new ByteBufferPool();
        var options = new PlayOptions
        {
            Map = "Basin", Players = 2, Seconds = 5, IsGuest = true, ServerAddress = joins ? "127.0.0.1" : null,
            ServerPort = SimulatedServer.Port,
            SimulateNetwork = services => services with
            {
                PeerFactory = new PeerFactory(pool, null!, family => _network.CreateSock(pool, family)),
                CreateNetworkModel = (peer, info) => _connection = new NetworkModel(peer, info, new LineClock(_network), hasThread: false),
            },
        };
        options = change?.Invoke(options) ?? options;
        _backend = new PlayerBackend(options);
        Client = new PlayedClient(_runtime, _content, options, _backend.Link, _preferences, null);
    }

    public PlayedClient Client { get; }

    public SimulatedServer Server { get; private set; } = null!;

    public int MatchCount => _preferences.AccountData!.MatchCount;

    /// <summary>Nothing gets through in either direction, and the match goes on.</summary>
    public bool IsCutOff
    {
        set => _network.Line = new LineConditions { Delay = 20, Loss = value ? 1 : 0 };
    }

    public bool HasQuit => _runtime.IsQuitting;

    public bool SeesScene => _runtime.Tracked<SceneCover>().Length == 0;

    public bool IsLetIn => Changes.Any(change => change.EndsWith("to InGameState", StringComparison.Ordinal));

    public bool IsInCombat => Client.IsFighting && SingletonUtils.MatchInProgress(Client.Model!.GameState);

    /// <summary>The view states and battle states so far.</summary>
    public IEnumerable<string> Road => from change in Changes
                                       where change.Contains("ViewState]: ")
                                       select change.Split(" to ")[1].Replace("ViewState", "");

    /// <summary>
    /// Of all states. Where a frame is slow, the analytics also name the last one of the process, which may be another test's.
    /// </summary>
    private IEnumerable<string> Changes =>
        _log.Lines.Select(static line => line.Text).Where(static text => !text.StartsWith("[Analytics]", StringComparison.Ordinal));

    /// <summary>Somebody who has come so far on a server.</summary>
    /// <param name="state">Null for the moment between being let in and seeing the battle.</param>
    public static Player Join(BattleState? state)
    {
        var player = new Player(joins: true);
        player.StartServer();
        if (state is not { } wanted)
        {
            player.Wait(() => player.IsLetIn);
            return player;
        }

        player.WaitFor(BattleState.TharnSelect);
        if (wanted != BattleState.TharnSelect) player.GoOnUntil(() => player.IsInCombat);
        if (wanted == BattleState.Pause) player.Press(Key.Escape);
        if (wanted == BattleState.Death) player.Server.Match.CheatHandler.Kill(player.Client.Model!.ClientId, CheatKillCommandType.Self);
        if (wanted == BattleState.Result) player.Server.Match.CheatHandler.ApplyGameEnd(0);
        player.WaitFor(wanted);
        return player;
    }

    /// <summary>How often the analytics were told of what begins like this.</summary>
    public int CountEvents(string start) =>
        _log.Lines.Count(line => line.Text.StartsWith("[Analytics] " + start, StringComparison.Ordinal));

    public void StartServer(MatchMode mode = MatchMode.Conquest, int bots = 3, string? creature = null) =>
        Server = new SimulatedServer(_network, _content, mode, bots, creature);

    public bool Sees(string key) => Find(key) is not null;

    public void WaitFor(string key, int seconds = 15) => Wait(() => Sees(key), seconds);

    public void WaitFor(BattleState state, int seconds = 15) => Wait(() => Client.Battle == state, seconds);

    public void Wait(Func<bool> until, int seconds = 15)
    {
        // The backend takes its own time, but not for ever.
        for (var frames = seconds * 1000.0 / FrameMs; !until(); frames -= Client.AwaitsBackend ? 0.02 : 1)
        {
            if (Client.AwaitsBackend) Thread.Sleep(FrameMs);
            Assert.True(frames > 0, $"Nothing came after {string.Join(", ", Road)}. {string.Join('\n', _log.Errors.Take(1))}");
            Step();
        }
    }

    /// <summary>All that can be read now.</summary>
    public List<Text> Read()
    {
        var texts = new List<Text>();
        foreach (ref readonly var item in Client.Screens.GetComponentInChildren<Canvas>()!.Items)
        {
            if (item.Graphic is Text { Characters.IsEmpty: false } text && item.Alpha * text.Alpha > Faint) texts.Add(text);
        }

        return texts;
    }

    public void Wait(double seconds)
    {
        for (var frames = seconds * 1000 / FrameMs; frames > 0; frames--) Step();
    }

    public void Press(Key key, double seconds = 0)
    {
        Step(() => _runtime.Input.SetKey(key, true));
        Wait(seconds);
        Step(() => _runtime.Input.SetKey(key, false));
    }

    /// <summary>One frame, which is a tick of the server too.</summary>
    public void Hold(Key key, bool isHeld) => Step(() => _runtime.Input.SetKey(key, isHeld));

    /// <summary>Presses the space bar again and again.</summary>
    public void GoOnUntil(Func<bool> until, int seconds = 60) => Wait(() =>
    {
        if (_runtime.Clock.Frame % 10 == 0 && !until()) Press(Key.Space);
        return until();
    }, seconds);

    /// <summary>Waits for the words of a key and clicks on them, which takes a pointer that does not aim.</summary>
    public void Click(string key)
    {
        WaitFor(key);
        Click(Find(key)!);
    }

    public void Click(Component part)
    {
        Wait(1);
        Assert.False(_runtime.Input.WantsMouseCaptured);
        var bounds = part.Rect!.ScreenBounds;
        Step(() => _runtime.Input.MoveMouse(new Vector2(bounds.X + bounds.Z, bounds.Y + bounds.W) / 2, default));
        Press(Key.MouseLeft);
    }

    public void Dispose()
    {
        var errors = _log.Errors.Take(3).ToArray();
        Server?.Stop();
        Client.Dispose();
        _backend.Dispose();
        _content.Dispose();
        _runtime.Dispose();
        _log.Dispose();
        Assert.Empty(errors);
    }

    private LocalizedText? Find(string key) =>
        Client.Screens.GetComponentsInChildren<LocalizedText>().FirstOrDefault(text => text.CurrentKey == key);

    private void Step(Action? action = null)
    {
        _action = action;
        Server?.Update();
        foreach (var milliseconds in (int[])[18, 16, 16])
        {
            if (_keepsTime) _network.Advance(milliseconds);
            _connection?.Step();
        }

        Client.Update();
        _runtime.Step(FrameMs / 1000.0);
    }

    private sealed class LineClock(SimulatedNetwork network) : TimeProvider
    {
        public override long TimestampFrequency => 1000;

        public override long GetTimestamp() => network.Now;
    }
}
