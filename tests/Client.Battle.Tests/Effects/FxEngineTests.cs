using System.Numerics;
using Client.Testing;
using Client.View;
using Engine;

namespace Client.Battle.Tests;

public sealed class FxEngineTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly Loudspeaker _device = new();

    public FxEngineTests() => _runtime.Sound = _device;

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void ParticlesFollowTheirInstanceAndEndWithIt()
    {
        var engine = Create("""{ "type": "FxParticleEffect", "_maxCount": 8, "_killTimeout": 0 }""",
            """{ "type": "FxParticleSystem", "_killTimeout": 0.3 }""");
        var (first, second) = (engine.SpawnEffect(0, Vector3.Zero, Vector3.Zero), engine.SpawnEffect(0, Vector3.One, Vector3.Zero));
        Assert.Equal((0, 1 << 8), (first, second));

        engine.SetTransform(second, new Vector3(5, 0, 0), Vector3.Zero);
        engine.UpdateEffects();
        Assert.Equal([Vector3.Zero, new Vector3(5, 0, 0)], Particles().Select(particle => particle.Position));

        engine.KillEffect(first);
        _runtime.Step(0.05);
        engine.UpdateEffects();
        Assert.Equal((0.3f, uint.MaxValue), (Particles()[0].RemainingLifetime, Particles()[0].Seed));
        engine.KillEffect(first);
        // Its slot serves the next one, however often it was killed, whose particles are told apart from the old ones.
        Assert.Equal(first, engine.SpawnEffect(0, new Vector3(9, 0, 0), Vector3.Zero));
        engine.SetTransform(first, new Vector3(7, 0, 0), Vector3.Zero);
        engine.UpdateEffects();
        Assert.Equal([0, 5, 7], Particles().Select(particle => particle.Position.X));
    }

    [Fact]
    public void TracersFlyByThemselvesAndEndWhereTheirProjectileDid()
    {
        var engine = Create(
            """{ "type": "FxParticleEffect", "_maxCount": 8 }""",
            """{ "type": "FxParticleSystem", "_killTimeout": 0.5, "_velocityOriented": true, "_velocityDriven": true, "_velocityScale": 40 }""");
        var tracer = engine.SpawnBullet(0, Vector3.Zero, Vector3.UnitZ, 0);
        engine.TransformAndKill(tracer, new Vector3(0, 0, 10), Vector3.UnitZ);
        engine.UpdateEffects();
        _runtime.Step(0.01);
        engine.UpdateEffects();
        Assert.Equal((new Vector3(0, 0, 40), 0.25f), (Particles()[0].Velocity, Particles()[0].RemainingLifetime));

        engine.SpawnBullet(0, Vector3.Zero, Vector3.UnitZ, 10);
        Assert.Equal(0.25f, Particles()[^1].RemainingLifetime);
    }

    [Fact]
    public void InstancesFollowObjectsUntilTheseAreGone()
    {
        var engine = Create(
            """{ "type": "FxParticleEffect", "_maxCount": 4, "_canAttach": true }""",
            """{ "type": "FxParticleSystem", "_supportsTransform": true }""");
        var (left, right) = (new SceneObject("Left"), new SceneObject("Right"));
        Assert.True(engine.LinkTransform(engine.SpawnEffect(0, Vector3.Zero, Vector3.Zero), left.Transform));
        Assert.True(engine.LinkTransform(engine.SpawnEffect(0, Vector3.Zero, Vector3.Zero), right.Transform));
        left.Transform.Position += Vector3.UnitX;
        engine.UpdateEffects();
        left.DestroyNow();
        right.Transform.Position += Vector3.UnitY;
        engine.UpdateEffects();
        right.Transform.Position += Vector3.UnitY;
        engine.UpdateEffects();

        Assert.Equal(new Vector3(0, 2, 0), Particles()[1].Position);
    }

    [Fact]
    public void AHailOfHitsSoundsOnceAFrameAndWaitsNowhere()
    {
        var engine = Create("""{ "type": "FxParticleEffect", "_maxCount": 2, "_emitSound": "event:/Hits/Flesh" }""",
            """{ "type": "FxParticleSystem" }""");
        Assert.Equal([0, 256, -1], Enumerable.Range(1, 3).Select(at => engine.SpawnEffect(0, new Vector3(at, 0, 0), Vector3.Zero)));
        engine.SpawnEffect(0, new Vector3(0.5f, 0, 0), Vector3.Zero);
        engine.SoundManager.EmitSound("event:/Creatures/Death", Vector3.UnitZ, 1);
        engine.UpdateEffects();
        engine.UpdateEffects();
        Assert.Equal([("event:/Hits/Flesh", new Vector3(0.5f, 0, 0)), ("event:/Creatures/Death", Vector3.UnitZ)], _device.Played);

        Assert.Equal(100, Enumerable.Range(0, 102).Count(_ => engine.TransformAndKill(0, default, default)));
        engine.UpdateEffects();
        Assert.True(engine.TransformAndKill(0, default, default));
    }

    private Particle[] Particles() => _runtime.Tracked<Renderer>().ToArray().OfType<ParticleSystem>().Single().Particles.ToArray();

    private FxEngine Create(string effect, string system)
    {
        var files = new TextSource
        {
            ["fxengine.prefab"] = """{ "components": [ { "type": "FxEngine", "_effects": ["one.prefab"] } ] }""",
            ["one.prefab"] = $$"""
                { "components": [ {{effect}} ], "children": [ { "components": [
                  { "type": "ParticleSystem", "Loops": false, "StartLifetime": 5, "Shape": { "Enabled": false } }, {{system}} ] } ] }
                """,
        };
        var types = new TypeCatalog(typeof(FxEngine).Assembly, typeof(WindowFactory).Assembly, typeof(Runtime).Assembly);
        return BattleEffects.CreateEngine(new DirectResourceProvider(new ContentLibrary(types, files), _runtime),
            new SceneObject("Camera").AddComponent<Camera>());
    }
}
