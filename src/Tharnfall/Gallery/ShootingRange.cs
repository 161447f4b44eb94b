using System.Numerics;
using Client.Battle;
using Engine;
using Tharn.Common;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Content;
using Tharn.Sim;
using Tharnfall.Commands;
using Workshop;
using HitTargetType = Tharn.Common.Projectiles.Components.HitTargetType;
using Laser = Tharn.Common.Projectiles.Components.Laser;

namespace Tharnfall.Gallery;

/// <summary>
/// Weapons that fire side by side without anybody who carries them: at the ground, at a creature and at a tower in turn. Any effect of the
/// effect engine can be shown alone too.
/// </summary>
internal sealed class ShootingRange(Runtime runtime, Kiln kiln)
{
    public const string All = "shots";

    private const string WeaponPrefix = "shots-";

    private static readonly string[] EffectFolders = ["content/effects/hits", "content/effects/weapons", "content/effects/creatures"];

    /// <summary>Metres a second.</summary>
    private static readonly Dictionary<string, float> Speeds = new()
    {
        ["repeater"] = 200, ["needles"] = 60, ["firethrower"] = 40, ["rockets"] = 50, ["glassballs"] = 70, ["thumper"] = 160, ["hail"] = 85, ["nails"] = 95,
        ["fumes"] = 14, ["ripper"] = 0, ["kettle"] = 48, ["skewer"] = 75, ["mortar"] = 62, ["lance_beam"] = 0, ["arc"] = 0, ["furrow"] = 0,
    };

    public static IEnumerable<string> Names => new[] { All }.Concat(Speeds.Keys.Select(weapon => WeaponPrefix + weapon)).Concat(EffectFolders.SelectMany(TemplatesIn));

    public void Show(string name)
    {
        var stage = new Stage(runtime, kiln);
        stage.AddFloor();
        var library = ContentFiles.Open(ContentHalf.Both, ContentCommand.Print);
        var resources = new DirectResourceProvider(library, runtime);
        var engine = BattleEffects.CreateEngine(resources, stage.Camera);
        var range = engine.AddComponent<Range>();
        range.Engine = engine;
        if (name != All && !name.StartsWith(WeaponPrefix, StringComparison.Ordinal))
        {
            range.Effect = library.Load<SceneObject>(name + ContentLibrary.TemplateEnding);
            stage.Orbit(new Vector3(0, 1.5f, 0), 9, -0.6f, 0.35f);
            return;
        }

        var weapons = Speeds.Keys.Where(weapon => name == All || name == WeaponPrefix + weapon).ToArray();
        range.Open(weapons, library, resources, new FrameTime(runtime.Clock));
        var half = (weapons.Length - 1) * Range.Gap / 2;
        stage.Camera.Transform.Position = weapons.Length > 1 ? new Vector3(half, 15, -15) : new Vector3(-7, 5.5f, -5);
        stage.Camera.Transform.LookAt(weapons.Length > 1 ? new Vector3(half, 0, 7) : new Vector3(0, 1.2f, 8));
    }

    private static IEnumerable<string> TemplatesIn(string folder) =>
        Directory.Exists(folder) ? Directory.EnumerateFiles(folder, "*.prefab").Select(file => Path.GetFileNameWithoutExtension(file)!).Order() : [];

    private sealed class Range : Component
    {
        public const float Gap = 2.4f;
        private const float Length = 18;
        private const uint FirstWeapon = 100;
        private const uint Nobody = 1;

        private static readonly HitTargetType[] Targets = [HitTargetType.Terrain, HitTargetType.Tharn, HitTargetType.Tower];

        private readonly List<Lane> _lanes = [];
        private readonly World _world = new();
        private readonly FxSpawnPlaceContainer _places = new();
        private GameState? _state;
        private ProjectileView? _projectiles;
        private UbsProjectileView? _tracers;
        private ProjectileHitView? _hits;
        private BeamView? _beams;
        private FxProvider? _fx;
        private float _time;
        private float _wait;

        public FxEngine Engine = null!;

        /// <summary>Comes back every second and a half.</summary>
        public SceneObject? Effect;

        public void Open(string[] weapons, ContentLibrary library, IResourceProvider resources, ITime time)
        {
            _state = new GameState(new GameState.GameStatePools()) { Time = 1, Projectiles = _world };
            _state.RuleBook = new Tharn.Common.RuleBook.TableSet(_state.Pools.RuleBook);
            var db = new GameDb();
            for (var index = 0; index < weapons.Length; index++)
            {
                var id = FirstWeapon + (uint)index;
                db.Tharn_Db.Tharns.Add(new TharnSettings { Id = index + 1, TharnWeaponSettings = library.Load<TharnWeaponSettings>($"weapon_{weapons[index]}.asset") });
                _state.RuleBook.CreateEntity(id).AddDropTeamMember().TharnDbId = index + 1;
                var muzzle = new SceneObject("Muzzle").AddComponent<FxSpawnPlace>();
                muzzle.Transform.Position = new Vector3(index * Gap, 1.6f, 0);
                _places.RegisterSpawnPlaceLoading(id);
                _places.AddSpawnPlace(id, muzzle);
                _lanes.Add(new Lane { Id = id, Muzzle = muzzle.Transform, Speed = Speeds[weapons[index]], Shots = index });
            }

            _fx = new FxProvider(new ScriptableTharnDb(db, new GemsDb()), resources);
            (_projectiles, _tracers, _hits) = (new ProjectileView(_fx, time), new UbsProjectileView(Engine, _fx), new ProjectileHitView(Engine, _fx));
            _beams = new BeamView(Engine, _fx, null!);
        }

        protected override void OnUpdate()
        {
            _time += Clock.DeltaTime;
            if (_state is null) ShowEffect();
            else ShowShots(_state);
            Engine.UpdateEffects();
        }

        private void ShowEffect()
        {
            _wait -= Clock.DeltaTime;
            if (_wait > 0) return;
            _wait = 1.5f;
            if (Effect!.GetComponent<FxParticleEffect>() is { } effect) Engine.SpawnEffect(effect.EffectId, new Vector3(0, 0.6f, 0), new Vector3(-90, 0, 0));
            else Effect.Instantiate().Transform.Position = new Vector3(0, 1.5f, 0);
        }

        private void ShowShots(GameState state)
        {
            for (; _time >= GameState.TickDurationSec; _time -= GameState.TickDurationSec)
            {
                state.Time++;
                foreach (var lane in _lanes) Fly(lane, state.Time);
                _world.CollectGarbage();
            }

            _projectiles!.Update(state, _time / GameState.TickDurationSec, Nobody);
            _tracers!.Update(state);
            _hits!.Update(state);
            _beams!.Update(state, Nobody, default, _places);
        }

        private void Fly(Lane lane, int tick)
        {
            if (lane.Flying.IsValid)
            {
                ref var flying = ref _world.GetTable<Projectile>().FindComponent(lane.Flying);
                if (flying.IsStopped)
                {
                    _world.DestroyEntity(lane.Flying);
                    lane.Flying = default;
                    return;
                }

                if (lane.Speed == 0) return;
                flying.Position += flying.Direction * (lane.Speed * GameState.TickDurationSec);
                if (_world.GetTable<PlasmaLance>().HasComponent(lane.Flying))
                    _world.GetTable<PlasmaLance>().FindComponent(lane.Flying).TailPosition = flying.Position - (flying.Direction * MathF.Min(flying.Position.Z, 7));
                if (flying.Position.Z < Length) return;
                (flying.Position.Z, flying.IsStopped) = (Length, true);
                AddHit(lane, flying.Position);
                return;
            }

            if (tick < lane.NextTick) return;
            Fire(lane, tick);
        }

        private void Fire(Lane lane, int tick)
        {
            var settings = _fx!.GetWeaponFx((int)(lane.Id - FirstWeapon) + 1)!;
            lane.NextTick = tick + 12;
            lane.Shots++;
            var (origin, forward) = (lane.Muzzle.Position, Vector3.UnitZ);
            lane.Flying = _world.CreateEntity();
            var isBeam = settings.Laser.Length > 0;
            _world.GetTable<Projectile>().AddComponent(lane.Flying, new Projectile
            {
                DropTeamId = lane.Id, WeaponId = lane.Id, Origin = origin, Position = lane.Speed == 0 ? origin + (forward * 2) : origin, Direction = forward, RemainingLifespan = 26,
            });
            if (isBeam)
            {
                _world.GetTable<Laser>().AddDefaultComponent(lane.Flying);
                _world.GetTable<ChargeDamageModifier>().AddComponent(lane.Flying, new ChargeDamageModifier { NormalizedDamageMultiplier = 0.5f });
                AddHit(lane, origin + (forward * Length));
            }
            else if (lane.Speed == 0)
            {
                _world.GetTable<SawBlade>().AddComponent(lane.Flying, new SawBlade { IsActive = true, ChargeNormalized = 0.8f, ChargeTicks = 30 });
                AddHit(lane, origin + (forward * 2));
            }

            if (_fx.Find<PlasmaLanceBullet>(settings.Bullet) is not null) _world.GetTable<PlasmaLance>().AddComponent(lane.Flying, new PlasmaLance { TailPosition = origin });
            if (_fx.Find<ShotFxBehavior>(settings.Shot) is not { } shot) return;
            if (shot.Fx >= 0)
            {
                Engine.SpawnEffect(shot.Fx, origin, Vector3.Zero);
                return;
            }

            lane.Fire ??= shot.SceneObject.Instantiate(lane.Muzzle).GetComponent<ShotFxBehavior>();
            lane.Fire!.Play();
        }

        private void AddHit(Lane lane, Vector3 at) => _world.GetTable<ProjectileHitScanResult>().AddComponent(
            lane.Flying, new ProjectileHitScanResult { HitPoint = at, HitNormal = new Vector3(0, 0.5f, -0.87f), TargetType = Targets[lane.Shots % Targets.Length] });

        private sealed class Lane
        {
            public uint Id;
            public required Transform Muzzle;
            public float Speed;
            public int Shots;
            public int NextTick;
            public Entity Flying;
            public ShotFxBehavior? Fire;
        }
    }
}
