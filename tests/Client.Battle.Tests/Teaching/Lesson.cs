using System.Numerics;
using Client.Screens;
using Client.Testing;
using Client.Tutorials;
using Engine;
using Engine.Physics;
using Match.Testing;
using Session.Models;
using Session.Preferences;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Scene = Tharn.Sim.Physics.Objects;

namespace Client.Battle.Tests;

/// <summary>The game's own hints over a made-up fight, for a player whose enemies are far away.</summary>
public sealed class Lesson : IDisposable
{
    public const uint Me = RehearsedFight.ClientId;
    public const uint Enemy = Me + 1;

    private readonly HudFixture _fixture = new();
    private readonly StoredPreferences _disk = new();
    private readonly BattleTutorialServices _services;
    private readonly TutorialDb _db;
    private readonly Progress _progress;
    private readonly GameStateModel _shown;
    private readonly TharnWorld _physics;
    private BattleTutorialUpdater _updater = null!;

    /// <param name="types">The only hints that are due.</param>
    public Lesson(params TutorialFlagType[] types)
    {
        _db = Runtime.Content!.Load<TutorialDb>("tutorialdb.asset");
        _db.Flags.RemoveAll(flag => !types.Contains(flag.Type));
        _progress = new Progress(_db);
        _shown = new GameStateModel(State, null, Me);
        foreach (var id in (uint[])[Enemy, Me + 3]) Put(id, 0, 500);
        _fixture.Camera.BattleCamera.Transform.LookAt(new Vector3(0, 0, 20));
        _services = new BattleTutorialServices
        {
            Model = null!, Controls = _fixture.Open<IPlayerControlsWindow>(), Window = _fixture.Open<IBattleTutorialWindow>(),
            MovingPoints = _fixture.Open<IMovingPointsContainerWindow>(), Settings = _fixture.Open<ISettingsWindow>(),
            Keyboard = new KeyboardControls(Runtime.Input), Camera = Camera, Visibility = Fight, Clock = Runtime.Clock,
            Physics = _physics = new TharnWorld(new TestArena(), "Lesson"), Map = new SceneObject("Map").AddComponent<Scene.Map>(),
        };
        _services.Settings.Hide();
        StartProgram();
        Runtime.InputPhase += _services.Keyboard.Update;
        new SceneObject("Frame").AddComponent<Frame>().Lesson = this;
    }

    public Runtime Runtime => _fixture.Runtime;

    public RehearsedFight Fight => _fixture.Fight;

    public GameState State => Fight.State;

    public StillCamera Camera => _fixture.Camera;

    public TutorialModel Model { get; private set; } = null!;

    public BattleTutorialWidget Widget => _fixture.Find<BattleTutorialWidget>();

    /// <summary>The names of the plates that are on the screen.</summary>
    public string Seen => string.Join(' ', Widget.GetComponentsInChildren<TutorialTooltipWidget>().Select(hint => hint.Name));

    /// <summary>Keeps nothing but what was stored. The player has fought before, so every hint is due.</summary>
    public void StartProgram()
    {
        var preferences = new PrefsDataProvider(new PrefsStorage(_disk), "1");
        preferences.LoadPlayer("Runa");
        Model = new TutorialModel(_db, _progress, preferences, null);
        Model.RefreshTutorial(new Veteran());
        StartMatch();
    }

    public void StartMatch()
    {
        _updater?.Dispose();
        _updater = new BattleTutorialUpdater(_services with { Model = Model });
    }

    public void Wait(double seconds, Action? eachFrame = null) => _fixture.Wait(seconds, eachFrame);

    public void Press(Key key)
    {
        Runtime.Input.SetKey(key, true);
        Wait(0.02);
        Runtime.Input.SetKey(key, false);
    }

    public void Put(uint id, float x, float z) => Fight.Place(id, new Vector3(x, 0, z), System.Numerics.Quaternion.Identity);

    public void SetHealth(float share) => State.WorldState.Health[Me]!.CurrentHealth = share * State.WorldState.Health[Me]!.MaxHealth;

    /// <summary>Straight ahead. Its first weak spot is the farthest, the nearest one is broken.</summary>
    public CaptureTower AddTower(CapturePointState state, uint team, CaptureContestState? standing = null, float z = 20)
    {
        var tower = State.WorldState.CaptureTower[Fight.AddTower('A', new Vector3(0, 0, z), state, team, 0.5f, standing is not null)]!;
        (tower.Contest, tower.ContestingTeamId) = (standing ?? CaptureContestState.Uncontested, team);
        var place = new SceneObject("Tower").AddComponent<Scene.CaptureTower>();
        place.Tower = place.AddComponent<Scene.Tower>();
        place.Tower.WeakSpots = [.. new[] { 22, 20, 18 }.Select(z => At<Scene.TowerWeakSpot>(z))];
        _services.Map.Towers = [place];
        return tower;
    }

    public void AddZone(float z, bool? isSunk) => (_services.Map.DamageZones = [At<Scene.DamageZone>(z)])[0].IsActive = isSunk;

    /// <summary>Four metres wide and high.</summary>
    public void AddRock(float z)
    {
        var rock = At<BoxCollider>(z);
        (rock.Size, rock.SceneObject.Layer) = (new Vector3(4, 4, 1), LayerIds.Geometry);
        ScenePhysics.SetMap(_physics.Physics, rock.SceneObject, rock.SceneObject, _ => null);
    }

    public void Kill(uint killer) => State.WorldState[1]!.AddKillEvents().Add().KillerId = killer;

    public void Hit(uint target, float amount, uint weakSpot = 0)
    {
        Fight.Step();
        var hit = (State.WorldState.OutgoingDamageHistory[Me] ?? State.WorldState[Me]!.AddOutgoingDamageHistory()).Add();
        (hit.TargetId, hit.WeakSpotId, hit.Amount, hit.Tick) = (target, weakSpot, amount, State.ServerTime);
        Wait(0.1);
    }

    public void Step()
    {
        _shown.Update(State);
        _updater.UpdateSwitch();
        _updater.PostUpdate(_shown, true);
    }

    public void Dispose()
    {
        Assert.Empty(_fixture.Errors);
        _physics.Dispose();
        _fixture.Dispose();
    }

    private static T At<T>(float z) where T : Component
    {
        var part = new SceneObject(typeof(T).Name).AddComponent<T>();
        part.Transform.Position = new Vector3(0, 0, z);
        return part;
    }

    private sealed class Veteran : MadeUpMeta, IMetaData
    {
        int IMetaData.GamesCount => 4;
    }

    /// <summary>Every authored hint is a step.</summary>
    private sealed class Progress(TutorialDb db) : ITutorialProgress
    {
        private readonly HashSet<string> _completed = [];

        public bool Disabled { get; private set; }

        public bool DisabledForever => false;

        public IEnumerable<TutorialStep> NotFinishedSteps => db.Flags.Where(flag => !_completed.Contains(flag.Id))
            .Select(flag => new TutorialStep(flag.Id, flag.Priority, flag.TimeView, flag.MaxViewCount, flag.MinBattleCount));

        public Task<bool> MarkTutorialStepsAsCompleted(IReadOnlyList<string> stepIds)
        {
            _completed.UnionWith(stepIds);
            return Task.FromResult(true);
        }

        public void EnableTutorial() => Disabled = false;

        public void DisableTutorial() => Disabled = true;

        public void RetryTutorial()
        {
        }

        public Task<bool> ResetTutorial()
        {
            _completed.Clear();
            return Task.FromResult(true);
        }
    }

    private sealed class Frame : Component
    {
        public Lesson Lesson = null!;

        protected override void OnUpdate() => Lesson.Step();
    }
}
