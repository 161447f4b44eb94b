using System.Numerics;
using Client.Battle;
using Client.Samples;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;
using Tharnfall.Commands;

namespace Tharnfall.Gallery;

/// <summary>What lies over the fight, each screen with something to show.</summary>
internal sealed class OverlayStage : ITargetRegistry
{
    private static readonly RehearsedFight.Fighter[] Fighters =
    [
        new("Runa", true, FactionType.Red, 7840, 11200, 2100, 3000, 3), new("Nadir", false, FactionType.Red, 5200, 10400, 3200, 3600, 3.6f),
        new("Tavi", true, FactionType.Blue, 7300, 10400, 2100, 3600, 3.4f),
        new("Quill", false, FactionType.Default, 8600, 9800, 0, 0, 3.4f),
        new("Sable", false, FactionType.Default, 9000, 10200, 0, 0, 4), new("Ines", true, FactionType.Green, 9800, 9800, 900, 1200, 6),
        new("Bram", true, FactionType.Red, 1, 1, 0, 0, 3), new("Wren", false, FactionType.Red, 1, 1, 0, 0, 3),
    ];

    private readonly BattleStage _battle;
    private readonly ScreenStage _screen;
    private readonly ITharnDb _tharns;
    private readonly RehearsedFight _fight = new(Fighters);
    private readonly HudStage.StagedCamera _camera;
    private readonly WindowFactory _factory;

    public OverlayStage(BattleStage battle, ScreenStage screen)
    {
        (_battle, _screen, _tharns) = (battle, screen, screen.Game.TharnDb);
        _camera = new HudStage.StagedCamera(battle.Camera);
        _factory = new WindowFactory(ContentCommand.Types.Assemblies, true, screen.Templates, screen, _tharns, _camera);
    }

    /// <summary>What the gallery can be asked for.</summary>
    public static IReadOnlyCollection<string> Names { get; } =
        ["choose", "death", "fight", "killcam", "killcam-passage", "place"];

    private GameState State => _fight.State;

    public void Show(string name)
    {
        _fight.Stretch();
        _fight.AddTeam(
            new(10, 10, 4480, 1250, 0, 1, 6, 12), new(2, 10, 4910, 1450, 142, 4, 5, 6), new(7, 10, 4120, 1200, 0, 2, 10, 5),
            new(8, 10, 4055, 1340, 0, 3, 7));
        _fight.AddTower('A', new Vector3(-61, 0, -3), CapturePointState.Captured, RehearsedFight.OwnTeam, 1);
        _fight.AddTower('B', new Vector3(0, 0, 0), CapturePointState.Captured, RehearsedFight.OwnTeam, 1);
        _fight.AddTower('C', new Vector3(61, 0, 3), CapturePointState.Captured, RehearsedFight.OtherTeam, 1);
        GiveCreatures();
        _battle.Camera.AddComponent<Driver>().Frame = name switch
        {
            "choose" => Choose(Open<ITharnSelectWindow>()),
            "death" => Die(Open<IDeathWindow>()),
            "killcam" => Watch(Open<IKillCamWindow>()),
            "killcam-passage" => Pass(_screen.ShowTemplate("killcampassage")!.GetComponent<KillcamAnimation>()!),
            "place" => Place(Open<IChooseSpawnPointWindow>()),
            _ => Fight(),
        };
    }

    /// <summary>No bodies: numbers go where the creatures are.</summary>
    ITharnTarget? ITargetRegistry.FindTarget(GameState gameState, uint entityId, out TargetType targetType)
    {
        targetType = TargetType.Tharn;
        return null;
    }

    bool ITargetRegistry.IsVisible(GameState gameState, uint self, uint target) => true;

    private T Open<T>() where T : class, IExtendedWindow
    {
        var window = (T)_factory.CreateWindow<T>()!;
        while (!((IWindow)window).IsReady) Thread.Sleep(1);
        window.Show();
        return window;
    }

    private void GiveCreatures()
    {
        int[] creatures = [1, 5, 10, 13, 6, 15, 1, 5];
        foreach (var (_, client) in State.WorldState.Client) client.LeagueGroupId = "league_hunter";
        for (var index = 1u; index < Fighters.Length; index++)
        {
            var member = State.WorldState.Avatar[RehearsedFight.ClientId + index]!.SelectedDropTeamMemberId;
            State.RuleBook.DropTeamMember[member]!.TharnDbId = creatures[index];
        }
    }

    private Action Choose(ITharnSelectWindow window)
    {
        var services = new TharnSelectServices(new StoredPhotoMaker(_tharns), new LockedPlace());
        var updater = new TharnSelectUpdater(window, State, RehearsedFight.ClientId, new FakeTutorialModel(), services);
        updater.PostUpdate(State, RehearsedFight.ClientId);
        window.Cards[2].IsSelected = true;
        return () => updater.PostUpdate(State, RehearsedFight.ClientId);
    }

    private Action Die(IDeathWindow window)
    {
        window.Initialize(3, SamplePlayer.Names[1], true, false);
        return static () => { };
    }

    private static Action Pass(KillcamAnimation passage)
    {
        passage.OnDeath();
        new SequenceSlot().Restart().Wait(2.2f).Call(passage.OnKillCam).Wait(4).Call(passage.OnKillcamTimer);
        return static () => { };
    }

    private Action Watch(IKillCamWindow window)
    {
        var model = new GameStateModel(State, null, RehearsedFight.ClientId);
        var updater = new KillCamUpdater(window, _camera, null, static _ => { }, State, RehearsedFight.ClientId);
        window.Init();
        updater.Init(model, RehearsedFight.ClientId + 1, false);
        window.SetButtonEnabled();
        return () =>
        {
            updater.PreUpdate(model);
            updater.PostUpdate(model, false);
            window.SetTimer(11, 20);
        };
    }

    private Action Place(IChooseSpawnPointWindow window)
    {
        window.SetSelectedTharn(10, 1);
        for (var index = 0; index < _battle.Animals.Count; index++)
        {
            _fight.Place(RehearsedFight.ClientId + (uint)index, _battle.Animals[index].Transform.Position * 2,
                System.Numerics.Quaternion.Identity);
        }

        var map = new MiniMapUpdater(
            window, _camera, new ChooseSpawnPointControlPointsUpdater(window), new MiniMapPlayersUpdater(window, _fight), null,
            "basin_minimap.prefab");
        var bar = new BattleInfoBarUpdater(window.BattleInfoBar, State, RehearsedFight.ClientId);
        return () =>
        {
            map.PostUpdate(State, RehearsedFight.ClientId);
            bar.Update(State, RehearsedFight.ClientId, false);
        };
    }

    /// <summary>Everything at once, over the HUD.</summary>
    private Action Fight()
    {
        new HudStage(_battle, _screen).Show();
        _battle.Camera.Runtime.Input.WantsMouseCaptured = true;
        var (numbers, income, log) = (Open<IDamageNumbersWindow>(), Open<IIncomeDamageContainerWindow>(), Open<IKillLogWindow>());
        var points = new MovingPointsContainerUpdater(Open<IMovingPointsContainerWindow>(), _camera);
        var controls = new PlayerControlsUpdater(Open<IPlayerControlsWindow>(), new KeyboardControls(_battle.Camera.Runtime.Input));
        var damage = new DamageNumbersUpdater(numbers, this, _battle.Camera);
        var attackers = new IncomeDamageContainerUpdater(income, _camera);
        var lines = new KillLogUpdater(log, null, RehearsedFight.ClientId, State);
        var model = new GameStateModel(State, null, RehearsedFight.ClientId);
        var world = State.WorldState;
        var (dealt, taken) = (world[RehearsedFight.ClientId]!.AddOutgoingDamageHistory(),
            world[RehearsedFight.ClientId]!.AddIncomingDamageList());
        var kills = world[SingletonUtils.EntityId]!.AddKillEvents();
        controls.PostUpdate(State, RehearsedFight.ClientId);
        _fight.SetAbility(0, AbilityStage.FirstStage);
        _fight.SetAbility(1, AbilityStage.Cooldown, 200, 120);
        var frame = 0;
        return () =>
        {
            for (var index = 0; index < _battle.Animals.Count; index++)
            {
                _fight.Place(RehearsedFight.ClientId + (uint)index, _battle.Animals[index].Transform.Position + new Vector3(0, 2.6f, 0),
                    _battle.Animals[index].Transform.Rotation);
            }

            if (frame++ % 3 == 0) _fight.Step();
            if (frame % 24 == 1)
            {
                var hit = dealt.Add();
                (hit.TargetId, hit.Amount, hit.Tick, hit.Flags) =
                    (RehearsedFight.ClientId + 1, frame % 48 == 1 ? 3240 : 1486, State.ServerTime,
                        frame % 48 == 1 ? DamageFlags.Critical : DamageFlags.None);
            }

            if (frame % 30 == 1)
            {
                taken.Clear();
                taken.Add().SourceId = RehearsedFight.ClientId + 4;
                var kill = kills.Add();
                kill.KillerId = RehearsedFight.ClientId + (uint)(frame / 30 % 3);
                kill.VictimId = RehearsedFight.ClientId + 3 + (uint)(frame / 30 % 2);
                kill.Time = State.ServerTime;
                kill.KillerDropTeamId = State.WorldState.Avatar[kill.KillerId]!.SelectedDropTeamMemberId;
            }

            model.Update(State);
            lines.PostUpdate(State);
            controls.PostUpdate(State, RehearsedFight.ClientId);
            attackers.PostUpdate(State, RehearsedFight.ClientId);
            points.PostUpdate(State, RehearsedFight.ClientId);
            damage.PostUpdate(model);
        };
    }

    /// <summary>The fifth; creatures stand in the others.</summary>
    private sealed class LockedPlace : IPlayerInventoryViewModel
    {
        public IReadOnlyList<DropTeamSlotLevel> DropTeam { get; } =
        [
            .. Enumerable.Repeat(new DropTeamSlotLevel(SlotState.Full, false, false), 4),
            new(SlotState.Locked, false, false, new SlotLock(LocalizationKeys.ProfileTharnLockedByProfileLevel, 25)),
        ];
    }

    private sealed class Driver : Component
    {
        public Action Frame = null!;

        protected override void OnUpdate() => Frame();
    }
}
