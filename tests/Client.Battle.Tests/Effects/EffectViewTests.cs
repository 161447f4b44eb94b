using System.Numerics;
using Client.Sound;
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle.Tests;

public sealed class EffectViewTests : IDisposable
{
    private readonly Runtime _runtime = new();

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void ViewDataFollowsTheProjectilesOfWhicheverWorldIsShown()
    {
        var (view, state) = (new Recorder(), new GameState(new GameState.GameStatePools()) { Projectiles = new World() });
        var updater = new QueryUpdater<string, Projectile>(view, 2);
        var shots = Enumerable.Range(0, 4).Select(_ => Fire(state.Projectiles)).ToArray();
        Assert.Equal("+1 +2 +3 +4", view.Run(updater, state));

        state.Projectiles.DestroyEntity(shots[0]);
        state.Projectiles.DestroyEntity(shots[2]);
        state.Projectiles.CollectGarbage();
        Fire(state.Projectiles);
        var mixed = view.Run(updater, state);
        Assert.Equal(3, updater.Count);
        Assert.Contains("-1", mixed);
        Assert.Contains("-3", mixed);
        Assert.Contains("=2", mixed);
        Assert.Contains("=4", mixed);

        state.Projectiles = new World();
        Assert.Equal(3, view.Run(updater, state).Count(sign => sign == '-'));
        Assert.Equal(0, updater.Count);
    }

    [Fact]
    public void EveryWeaponCanBeSeenAndHeard()
    {
        var library = OpenContent();
        var engine = BattleEffects.CreateEngine(new DirectResourceProvider(library, _runtime),
            new SceneObject("Camera").AddComponent<Camera>());
        var sounds = library.Load<AudioDb>("audiodb.asset");
        var faults = new List<string>();
        foreach (var key in library.Keys.Where(
            key => key.StartsWith("weapon_", StringComparison.Ordinal) && key.EndsWith(".asset", StringComparison.Ordinal)))
        {
            var fx = library.Load<TharnWeaponSettings>(key).FxSettings;
            Assert.True(fx is { Shot.Length: > 0 } && fx.Bullet.Length + fx.Laser.Length > 0, $"{key} shows nothing");
            var hits = fx.Hits;
            string[] names = [fx.Shot, fx.Bullet, fx.Laser, hits.Geometry, hits.Tharn, hits.Tower, hits.Bounce, hits.Nothing];
            faults.AddRange(names.Where(name => name.Length > 0).SelectMany(Check));
        }

        Assert.Empty(faults);

        IEnumerable<string> Check(string name)
        {
            var template = library.Load<SceneObject>(name);
            if (template.GetComponent<FxParticleEffect>() is { EffectId: < 0 }) yield return $"the effect engine doesn't list {name}";
            if (template.GetComponent<ShotFxBehavior>() is { OneShotSound.Length: > 0 } shot && sounds.Find(shot.OneShotSound) is null)
                yield return $"{name} has no sound";
        }
    }

    [Fact]
    public void APlayersOwnRageLeavesHimMoreToSeeThanThatOfOthers()
    {
        var body = new SceneObject("Creature").AddComponent<TharnBody>();
        var rage = OpenContent().Load<SceneObject>("faction_rage.prefab").Instantiate();
        var flames = rage.GetComponentInChildren<BodyFit>()!.Transform;
        rage.GetComponent<WornFxBehavior>()!.PutOn(body, "");
        var others = flames.LocalScale.X;
        body.SetIsPlayer(true);
        rage.GetComponent<WornFxBehavior>()!.PutOn(body, "");
        Assert.InRange(flames.LocalScale.X, 0.01f, others * 0.9f);
    }

    [Theory]
    [InlineData(0.6f)]
    [InlineData(2.5f)]
    public void ABeamWithoutAChargeReachesFromAWeaponOfAnySizeToWhatItHits(float weaponSize)
    {
        var (view, state, end) = FireBeam();
        state.WorldState.CreateEntity(2).AddAvatar().TharnInited = true;
        var (weapon, places) = (new SceneObject("Muzzle").AddComponent<FxSpawnPlace>(), new FxSpawnPlaceContainer());
        weapon.Transform.LocalScale = new Vector3(weaponSize);
        places.RegisterSpawnPlaceLoading(7);
        places.AddSpawnPlace(7, weapon);

        for (var frame = 0; frame < 3; frame++)
        {
            view.Update(state, clientId: 1, default, places);
            _runtime.Step(0.02);
        }

        var line = _runtime.Tracked<Renderer>().ToArray().OfType<LineRenderer>().First();
        Assert.InRange(Vector3.Distance(line.Transform.TransformPoint(line.Points[^1]), end), 0, 0.01f);
    }

    /// <summary>After a lost line shots are ahead of what is shown, where their shooter may not have entered the fight.</summary>
    [Fact]
    public void ABeamWhoseShooterIsNotShownYetIsNoFault()
    {
        using var log = EngineLog.Record();
        var (view, state, _) = FireBeam();
        view.Update(state, clientId: 1, default, new FxSpawnPlaceContainer());
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void ALookGlidesAfterItsProjectileAndLeavesAnEvenWake()
    {
        _runtime.IsDrawn = true;
        var projectile = new SceneObject("Projectile").Transform;
        var look = new SceneObject("Look", projectile).AddComponent<GlidingLook>();
        var wake = new SceneObject("Wake", look.Transform).AddComponent<ParticleSystem>();
        (wake.UsesWorldSpace, wake.RateOverTime, wake.RateOverDistance, wake.StartSpeed, wake.Shape.Enabled) = (true, 0, 0.5f, 0, false);
        _runtime.Step(0.01);

        projectile.Position = new Vector3(0, 0, 9);
        _runtime.Step(GameState.TickDurationSec / 3);
        Assert.Equal(3, look.Transform.Position.Z, 0.01);

        for (var frame = 0; frame < 4; frame++) _runtime.Step(GameState.TickDurationSec / 3);
        Assert.Equal(9, look.Transform.Position.Z, 0.01);
        Assert.Equal([2, 4, 6, 8], wake.Particles.ToArray().Select(particle => MathF.Round(particle.Position.Z)));
    }

    /// <summary>Their frames don't divide a tick.</summary>
    [Theory]
    [InlineData(75)]
    [InlineData(144)]
    public void ALookGlidesEvenlyOnAnyScreen(int rate)
    {
        var projectile = new SceneObject("Projectile").Transform;
        var look = new SceneObject("Look", projectile).AddComponent<GlidingLook>();
        var places = new List<float>();
        for (var frame = 1; frame <= rate; frame++)
        {
            projectile.Position = new Vector3(0, 0, frame * GameState.Hz / rate);
            _runtime.Step(1.0 / rate);
            places.Add(look.Transform.Position.Z);
        }

        var steps = places.Zip(places.Skip(1), static (from, to) => to - from).Skip(rate / 2);
        Assert.All(steps, step => Assert.Equal((float)GameState.Hz / rate, step, 0.01f));
    }

    private static ContentLibrary OpenContent() =>
        new(new TypeCatalog(typeof(FxEngine).Assembly, typeof(AudioDb).Assembly, typeof(GameDb).Assembly),
            FolderSource.FindAbove("content"))
        { HasPictures = false };

    /// <summary>From weapon 7 of avatar 2.</summary>
    private (BeamView View, GameState State, Vector3 End) FireBeam()
    {
        var library = OpenContent();
        var resources = new DirectResourceProvider(library, _runtime);
        var db = new GameDb();
        db.Tharn_Db.Tharns.Add(new TharnSettings
        {
            Id = 1,
            TharnWeaponSettings = library.Load<TharnWeaponSettings>("weapon_lance_beam.asset")
        });
        var state = new GameState(new GameState.GameStatePools()) { Projectiles = new World() };
        state.RuleBook = new Tharn.Common.RuleBook.TableSet(state.Pools.RuleBook);
        state.RuleBook.CreateEntity(5).AddDropTeamMember().TharnDbId = 1;
        var (shot, end) = (state.Projectiles.CreateEntity(), new Vector3(12, 3, 20));
        state.Projectiles.GetTable<Projectile>()
            .AddComponent(shot, new Projectile { OwnerId = 2, DropTeamId = 5, WeaponId = 7, Position = end });
        state.Projectiles.GetTable<Laser>().AddDefaultComponent(shot);
        var engine = BattleEffects.CreateEngine(resources, new SceneObject("Camera").AddComponent<Camera>());
        var provider = new FxProvider(new ScriptableTharnDb(db, new GemsDb()), resources);
        return (new BeamView(engine, provider, null!, new FxPool(new SpeedUpTimeService())), state, end);
    }

    private static Entity Fire(World world)
    {
        var shot = world.CreateEntity();
        world.GetTable<Projectile>().AddComponent(shot, new Projectile { Position = Vector3.UnitZ });
        return shot;
    }

    private sealed class Recorder : IQueryView<string, Projectile>
    {
        private readonly List<string> _calls = [];

        public string Run(QueryUpdater<string, Projectile> updater, GameState state)
        {
            _calls.Clear();
            updater.Update(state);
            return string.Join(' ', _calls);
        }

        public void InitQuery(IEntityQuery query)
        {
        }

        public string Create(GameState gs, Entity entity, in Projectile component)
        {
            var name = (entity.Id & 0xFFFFFF).ToString();
            _calls.Add("+" + name);
            return name;
        }

        public void Update(GameState gs, Entity entity, in Projectile component, string? data) => _calls.Add("=" + data);

        public void Destroy(string? data) => _calls.Add("-" + data);
    }
}
