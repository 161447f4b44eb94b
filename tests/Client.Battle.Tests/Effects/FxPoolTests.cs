using System.Numerics;
using Client.Testing;
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;

namespace Client.Battle.Tests;

public sealed class FxPoolTests : IDisposable
{
    private readonly Runtime _runtime = new() { IsDrawn = true };
    private readonly FxPool _pool = new(new SpeedUpTimeService());
    private readonly ContentLibrary _library = BattleStage.OpenContent();

    public FxPoolTests() => _runtime.Content = _library;

    public void Dispose()
    {
        _pool.Dispose();
        _runtime.Dispose();
    }

    /// <summary>Two copies play, so that what the process does only once is over when the second has its first turn.</summary>
    [Fact]
    public void AReservedCopyOfAnyEffectPlaysOnARunningBodyWithoutAllocating()
    {
        var prefabs = PooledTemplates();
        Assert.True(prefabs.Count > 40);

        var wasteful = prefabs.Where(prefab =>
        {
            _pool.Reserve(prefab, 2);
            var (first, second) = (_pool.Get(prefab), _pool.Get(prefab));
            Play(first);
            return Play(second) > 0;
        });

        Assert.Empty(wasteful.Select(prefab => prefab.Name).ToList());
    }

    [Fact]
    public void AllThatAReservedCopyDrawsIsAnnouncedToTheGraphicsCard()
    {
        var renderers = PooledTemplates().SelectMany(prefab => _pool.Get(prefab).GetComponentsInChildren<Renderer>(true)).ToList();

        Assert.Empty(renderers.Except(_runtime.Graphics.NewRenderers).Select(renderer => renderer.GetType().Name).Distinct());
    }

    /// <summary>The body of a player who looks through the scope is switched off, and the flames on it are still shown.</summary>
    [Fact]
    public void AnEffectFollowsABodyThatIsSwitchedOff()
    {
        var body = new SceneObject("Body") { Active = false };
        var flames = _pool.Get(_library.Load<SceneObject>("status_burn.prefab").GetComponent<EffectFxBehavior>()!);
        flames.Spawn(body.AddComponent<FxSpawnPlace>(), "");
        flames.SetVisibility(true);

        body.Transform.Position = new Vector3(0, 0, -8);
        _runtime.Step(1 / 60.0);

        Assert.Equal(body.Transform.Position, flames.Transform.Position);
    }

    [Fact]
    public void ABladeThatEndedWhileItSpunIsHeardAgain()
    {
        var loudspeaker = new Loudspeaker();
        _runtime.Sound = loudspeaker;
        var state = new GameState(new GameState.GameStatePools()) { Projectiles = new World() };
        var shot = state.Projectiles.CreateEntity();
        state.Projectiles.GetTable<SawBlade>().AddComponent(shot, new SawBlade { IsActive = true });
        var blade = _pool.Get(_library.Load<SceneObject>("bullet_ripper.prefab").GetComponent<SawBladeBehavior>()!);

        for (var use = 0; use < 2; use++)
        {
            blade.InitProjectile(state, default, 0);
            blade.UpdateProjectile(state, default, shot, 0);
            Assert.True(Assert.Single(loudspeaker.Made).IsPlaying);
            blade.DestroyProjectile();
        }
    }

    /// <summary>Weapon and picture glide between two ticks, in which the blade itself jumps.</summary>
    [Fact]
    public void ABladeIsHeardWhereItIsSeenAndHangsOnItsWeapon()
    {
        var loudspeaker = new Loudspeaker();
        _runtime.Sound = loudspeaker;
        var state = new GameState(new GameState.GameStatePools()) { Projectiles = new World() };
        var shot = state.Projectiles.CreateEntity();
        state.Projectiles.GetTable<SawBlade>().AddComponent(shot, new SawBlade { IsActive = true });
        var blade = _pool.Get(_library.Load<SceneObject>("bullet_ripper.prefab").GetComponent<SawBladeBehavior>()!);
        blade.InitProjectile(state, default, 0);
        foreach (var place in (Vector3[])[default, default, new(0, 0, 9)])
        {
            state.Time++;
            blade.UpdateProjectile(state, new Projectile { Origin = place, Position = place }, shot, 0);
            _runtime.Step(GameState.TickDurationSec / 3);
        }

        Assert.Equal(3, blade.Tether!.Points[0].Z, 0.01f);
        _runtime.Step(GameState.TickDurationSec / 3);
        Assert.InRange(loudspeaker.Made[0].Position.Z, 2, 7);
    }

    private List<FxBehavior> PooledTemplates() =>
    [
        .. Directory.EnumerateFiles(
            Path.Combine(FolderSource.FindAbove("content").Folder, "effects"), "*.prefab", SearchOption.AllDirectories)
            .Select(file => _library.Load<SceneObject>(Path.GetFileName(file)))
            .Where(template => template.GetComponent<FxParticleEffect>() is null)
            .Select(template => template.GetComponent<FxBehavior>()).OfType<FxBehavior>(),
    ];

    private long Play(FxBehavior effect)
    {
        var bone = new SceneObject("Bone").Transform;
        var particles = effect.GetComponentsInChildren<ParticleSystem>(true);
        var before = GC.GetAllocatedBytesForCurrentThread();
        effect.SceneObject.SetFakeParent(bone);
        foreach (var system in particles) system.Play();
        for (var frame = 0; frame < 240; frame++)
        {
            bone.Position += new Vector3(0, 0, 1);
            _runtime.Step(1 / 60.0);
        }

        _pool.Return(effect);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
