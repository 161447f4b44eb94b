/*
 * Checks how battle effects follow the simulation and whether the weapon content can be shown. One
 * test runs a query updater over a world of projectiles and reads which calls reached its view.
 * Recorder writes those calls as signs, + for created, = for updated and - for destroyed, followed
 * by the entity's number. The other test walks the weapon assets in the content folder and gathers
 * faults by name.
 */
using System.Numerics;
using Client.Battle;
using Client.Sound;
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Content;
using Tharn.Sim;

namespace Client.Tests.Effects;

public sealed class EffectViewTests : IDisposable
{
    private readonly Runtime _runtime = new();

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void ViewDataFollowsTheProjectilesOfWhicheverWorldIsShown()
    {
        var (view, state) = (new Recorder(), new GameState(new GameState.GameStatePools()) { Projectiles = new World() });
        var updater = new QueryUpdater<string, Projectile>(view, 2);
        // ToArray fires the four shots now and once; a lazy sequence would fire new ones each time
        // it was read.
        var shots = Enumerable.Range(0, 4).Select(_ => Fire(state.Projectiles)).ToArray();
        Assert.Equal("+1 +2 +3 +4", view.Run(updater, state));

        state.Projectiles.DestroyEntity(shots[0]);
        state.Projectiles.DestroyEntity(shots[2]);
        state.Projectiles.CollectGarbage();
        Fire(state.Projectiles);
        var mixed = view.Run(updater, state);
        // Two of the four shots are left and one is new, hence three.
        Assert.Equal(3, updater.Count);
        Assert.Contains("-1", mixed);
        Assert.Contains("-3", mixed);
        Assert.Contains("=2", mixed);
        Assert.Contains("=4", mixed);

        // Another world has none of the known entities, so the updater must destroy the data of
        // all three. Names are made of digits, so each minus sign counts one destroyed entry.
        state.Projectiles = new World();
        Assert.Equal(3, view.Run(updater, state).Count(sign => sign == '-'));
        Assert.Equal(0, updater.Count);
    }

    [Fact]
    public void EveryWeaponCanBeSeenAndHeard()
    {
        var library = new ContentLibrary(new TypeCatalog(typeof(AudioDb).Assembly, typeof(GameDb).Assembly), FolderSource.FindAbove("content")) { HasPictures = false };
        var engine = BattleEffects.CreateEngine(new DirectResourceProvider(library, _runtime), new SceneObject("Camera").AddComponent<Camera>());
        var sounds = library.Load<AudioDb>("audiodb.asset");
        // Faults are gathered and checked at the end, so one run names every weapon that fails.
        var faults = new List<string>();
        foreach (var key in library.Keys.Where(key => key.StartsWith("weapon_", StringComparison.Ordinal) && key.EndsWith(".asset", StringComparison.Ordinal)))
        {
            var fx = library.Load<TharnWeaponSettings>(key).FxSettings;
            // A weapon needs a shot effect and at least one of bullet and laser. Hit effects may
            // be left empty, and empty names are skipped before the check.
            if (fx is null || fx.Shot.Length == 0 || fx.Bullet.Length + fx.Laser.Length == 0) faults.Add($"{key} shows nothing");
            else faults.AddRange(new[] { fx.Shot, fx.Bullet, fx.Laser, fx.Hits.Geometry, fx.Hits.Tharn, fx.Hits.Tower, fx.Hits.Bounce, fx.Hits.Nothing }.Where(name => name.Length > 0).SelectMany(Check));
        }

        Assert.Empty(faults);

        // A template with neither component passes. An empty sound name is no fault, but a name
        // that the audio content doesn't know is one.
        IEnumerable<string> Check(string name)
        {
            var template = library.Load<SceneObject>(name);
            if (template.GetComponent<FxParticleEffect>() is { EffectId: < 0 }) yield return $"the effect engine doesn't list {name}";
            if (template.GetComponent<ShotFxBehavior>() is { OneShotSound.Length: > 0 } shot && sounds.Find(shot.OneShotSound) is null) yield return $"{name} has no sound";
        }
    }

    /// <summary>
    /// The entity gets a Projectile component, since that is what the updater's query looks for.
    /// </summary>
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
            // Cleared first, so that the result tells of this update alone.
            _calls.Clear();
            updater.Update(state);
            return string.Join(' ', _calls);
        }

        public void InitQuery(IEntityQuery query)
        {
        }

        public string Create(GameState gs, Entity entity, in Projectile component)
        {
            // Only the low 24 bits of the id make the name, so an id of 0x02000001 is written as
            // "1".
            var name = (entity.Id & 0xFFFFFF).ToString();
            _calls.Add("+" + name);
            return name;
        }

        public void Update(GameState gs, Entity entity, in Projectile component, string? data) => _calls.Add("=" + data);

        public void Destroy(string? data) => _calls.Add("-" + data);
    }
}
