using System.Numerics;
using Client.Creatures;
using Client.View;
using Common;
using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;
using Map = Tharn.Sim.Physics.Objects.Map;
using Quaternion = System.Numerics.Quaternion;

namespace Client.Battle.Tests;

/// <summary>
/// A fight in the test arena as its player sees it: change the rows of <see cref="State"/>, then <see cref="Step"/>. The player stands
/// in the middle of an open place and looks along z.
/// </summary>
public sealed class BattleStage : IDisposable
{
    public const uint OwnTeam = 2;
    public const uint OtherTeam = 3;
    public const int Medium = 1;

    /// <summary>Nothing stands within 20 units of it.</summary>
    public static readonly Vector3 Open = new(45, 0, -40);

    private static readonly TypeCatalog Types = new(typeof(BattleWorld).Assembly, typeof(WindowFactory).Assembly, typeof(GameDb).Assembly);
    private static readonly Lazy<TharnCatalog> Catalog = new(
        () => TharnCatalog.Create(OpenContent().Load<AuthoredCatalog>("catalog.asset").ToCatalog()));

    private readonly LogRecorder _log = EngineLog.Record();
    private readonly SpeedUpTimeService _time = new();
    private readonly PhysicsStateSetter _physicsSetter;
    private uint _nextId = 10;

    public BattleStage(TestArena? arena = null)
    {
        WeaponInstallers.Register();
        Runtime.Screen.Resize(1280, 720);
        var content = OpenContent();
        Runtime.Content = content;
        arena ??= new TestArena();
        Physics = new TharnWorld(arena, "Seen");
        Resources = new ArenaResources(arena, content);
        _physicsSetter = new PhysicsStateSetter(Physics);
        Camera = NewCamera(Physics, content);
        var db = new GameDb { Summon_Db = content.Load<SummonDb>("summondb.asset") };
        for (var id = 1; id <= 4; id++)
        {
            db.Tharn_Db.Tharns.Add(new TharnSettings
            {
                Id = id,
                UiSettings = new TharnUiSettings { Height = TestArena.GetMeasures(id).Height },
                Camera = content.Load<CameraSettings>("camera.asset"),
                Targeting = content.Load<TargetingSettings>("targeting.asset"),
                Render = new TharnRenderSettings { RenderPrefabName = "tharn" + id },
                TharnWeaponSettings = new TharnWeaponSettings
                {
                    RenderSettings = new WeaponRenderSettings
                    {
                        RenderPrefabName = "frame"
                    + id
                    }
                },
            });
        }

        Tharns = new ScriptableTharnDb(db, new GemsDb());
        State = new GameState(new GameState.GameStatePools()) { Time = 1, ServerTime = 1 };
        State.RuleBook = new Tharn.Common.RuleBook.TableSet(State.Pools.RuleBook);
        State.RuleBook.CreateEntity(SingletonUtils.EntityId).AddMap().PrefabId = TestArena.MapId;
        ClientId = AddTharn(Open, OwnTeam);
    }

    public Runtime Runtime { get; } = new();

    public TharnWorld Physics { get; }

    public ArenaResources Resources { get; }

    public BattleCameraView Camera { get; }

    public ITharnDb Tharns { get; }

    public GameState State { get; }

    public uint ClientId { get; }

    public ITime Time => _time;

    public BattleWorld World { get; private set; } = null!;

    public GameStateModel Model { get; private set; } = null!;

    public PlayersHand Hand { get; } = new();

    public bool IsFiring { get; set; }

    /// <summary>The input of the last frame.</summary>
    public Sample Input { get; private set; }

    public IEnumerable<string> Errors => _log.Errors;

    public static ContentLibrary OpenContent() => new(Types, FolderSource.FindAbove("content")) { HasPictures = false };

    public static BattleCameraView NewCamera(ITharnWorld world, ContentLibrary content) =>
        new(content.Load<SceneObject>("battle_camera.prefab"), world);

    /// <summary>Everybody who is to be seen from the start has to be there.</summary>
    public BattleStage Start()
    {
        _physicsSetter.Init(State);
        _physicsSetter.SetState(State);
        Model = new GameStateModel(State, null, ClientId);
        World = new BattleWorld(
            new BattleWorldServices
            {
                Physics = Physics, Map = (Map)Physics.Map!, Camera = Camera, TharnDb = Tharns, Resources = Resources, Time = _time,
                Catalog = Catalog.Value,
                Controls = Hand, Keyboard = new KeyboardControls(Runtime.Input),
            },
            Model);
        return this;
    }

    /// <summary>A twentieth of a second each: one tick and one frame.</summary>
    public void Step(int count = 1)
    {
        for (; count > 0; count--)
        {
            State.Time++;
            State.ServerTime++;
            Show();
        }
    }

    /// <summary>One frame of what there is.</summary>
    public void Show()
    {
        _time.UpdateCurrentTime();
        var sample = new Sample { FireButtonPressed = IsFiring };
        World.PreUpdate(ref sample);
        World.Aim(sample);
        Input = sample;
        _physicsSetter.SetState(State);
        Model.Update(State);
        World.Update(Model);
        Runtime.Step(0.05);
    }

    /// <summary>Turns the view until the crosshair rests on a creature's middle.</summary>
    public void AimAt(Vector3 feet)
    {
        for (var round = 0; round < 30; round++)
        {
            var eye = Camera.BattleCamera.Transform;
            var (now, goal) = (Rotations.ToEuler(eye.Rotation),
                Rotations.ToEuler(Rotations.Look(feet + new Vector3(0, 1.75f, 0) - eye.Position)));
            var camera = Rotations.ToEuler(Camera.CameraRotation);
            Camera.CameraRotation = Rotations.FromEuler(
                camera.X + Vectors.WrapAngle(goal.X - now.X), camera.Y + Vectors.WrapAngle(goal.Y - now.Y), 0);
            Show();
            if (MathF.Abs(Vectors.WrapAngle(goal.X - now.X)) + MathF.Abs(Vectors.WrapAngle(goal.Y - now.Y)) < 0.2f) return;
        }
    }

    public uint AddTharn(Vector3 position, uint teamId, int tharnDbId = Medium)
    {
        var (id, member) = (_nextId, _nextId + 1);
        _nextId += 10;
        var rules = State.RuleBook.CreateEntity(member);
        rules.AddDropTeamMember().TharnDbId = tharnDbId;
        rules.AddDropTeamWeapon().Range = 60;
        var entity = State.WorldState.CreateEntity(id);
        entity.AddAvatar().SelectedDropTeamMemberId = member;
        entity.AddClient("", "Player " + id, "");
        entity.AddTeamRef(teamId);
        entity.AddHealth(1000, 1000);
        entity.AddMovement();
        entity.AddEffectModifiers();
        entity.AddEffectList();
        entity.AddTharnDimensions();
        entity.AddAimAssist().TargetType = TargetType.Tharn;
        entity.AddCTransform(position, Quaternion.Identity);
        var weapon = State.WorldState.CreateEntity(id + 2);
        weapon.AddWeapon().OwnerId = id;
        weapon.AddWeaponTransform().CanShoot = true;
        return id;
    }

    public Vector3 PositionOf(uint id) => State.WorldState.CTransform[id]!.Position;

    public void MoveTo(uint id, Vector3 position) => State.WorldState.CTransform[id]!.Position = position;

    public void Kill(uint id, uint killerId)
    {
        var entity = State.WorldState[id]!;
        var position = PositionOf(id);
        State.WorldState.CTransform.Delete(id);
        State.WorldState.Health.Delete(id);
        var dead = entity.AddDead();
        (dead.KillerId, dead.Position) = (killerId, position);
    }

    public void Respawn(uint id, Vector3 position, Quaternion rotation)
    {
        var entity = State.WorldState[id]!;
        State.WorldState.Dead.Delete(id);
        State.WorldState.Avatar[id]!.LastSpawnTick = State.Time;
        entity.AddHealth(1000, 1000);
        entity.AddCTransform(position, rotation);
    }

    public void Dispose()
    {
        World?.Dispose();
        Camera.Dispose();
        Physics.Dispose();
        Runtime.Dispose();
        _log.Dispose();
    }

    /// <summary>Drags and pushes as the test says.</summary>
    public sealed class PlayersHand : IPlayerControlsWindow
    {
        public Vector2 CameraControlDelta { get; set; }

        public Vector2 MovementVectorNormalized { get; set; }

        public BitMask AbilityMask => default;

        public IAttackWindow Attack => throw new NotSupportedException();

        public IReadOnlyList<IAbilityWindow> Abilities => [];

        public bool IsShown { get; set; } = true;

        public void Hide()
        {
        }

        public void Show()
        {
        }

        public void TrackHeatmap(IHeatmapHelper heatmapHelper, string stateId)
        {
        }
    }

    /// <summary>The arena's creatures and weapons and everything of the content, at once or when the test lets it come.</summary>
    public sealed class ArenaResources(TestArena arena, ContentLibrary content) : IResourceProvider
    {
        private readonly List<Action> _late = [];

        public bool IsInitialized => true;

        public bool IsSlow { get; set; }

        public void Deliver()
        {
            foreach (var arrive in _late) arrive();
            _late.Clear();
        }

        public SceneObject? GetPrefabSync(string id, SceneObject referrer) => GetAsset<SceneObject>(id, referrer);

        public IAsyncResult<SceneObject>? GetPrefabAsync(string id, SceneObject referrer) => GetAssetAsync<SceneObject>(id, referrer);

        public T? GetAsset<T>(string id, SceneObject referrer) where T : class =>
            id.StartsWith("tharn", StringComparison.Ordinal) ? arena.GetTharnPrefab(id[^1] - '0') as T
            : id.StartsWith("frame", StringComparison.Ordinal) ? arena.GetFramePrefab(id[^1] - '0') as T
            : content.Load<T>(id);

        public IAsyncResult<T>? GetAssetAsync<T>(string id, SceneObject referrer) where T : class
        {
            var asset = GetAsset<T>(id, referrer)!;
            if (!IsSlow) return AsyncResult<T>.Completed(asset);
            var result = new AsyncResult<T>();
            _late.Add(() => (result.Result, result.AsyncResultType) = (asset, AsyncResultType.Complete));
            return result;
        }

        public void LoadSceneAsync(string sceneName, SceneLoadMode loadSceneMode, Action<LoadedScene?, Exception?>? response) =>
            throw new NotSupportedException();

        public LoadedScene LoadSceneSync(string sceneName, SceneLoadMode loadSceneMode) => throw new NotSupportedException();

        public void UnloadScene(LoadedScene loadedScene) => throw new NotSupportedException();

        public void UnloadUnused()
        {
        }

        public string DumpState() => "";

        public void Dispose()
        {
        }
    }
}
