using System.Numerics;

namespace Engine.Tests;

public sealed class AnimatorTests : IDisposable
{
    private readonly Runtime _runtime = new();

    public void Dispose() => _runtime.Dispose();

    public sealed class Door : Component
    {
        [NotAuthored] public int Creaks;

        public void Creak() => Creaks++;
    }

    [Fact]
    public void ParametersLeadFromStateToStateAndMoveObjects()
    {
        var files = new TextSource
        {
            ["door.prefab"] = """
                { "components": [ { "type": "Animator", "controller": "door.asset" }, { "type": "Door" } ], "children": [ { "name": "Leaf" } ] }
                """,
            ["door.asset"] = """
                { "type": "AnimatorController",
                  "parameters": [ { "name": "open", "kind": "Trigger" } ],
                  "states": [ { "name": "shut" }, { "name": "opening", "clip": { "length": 1, "events": [ { "time": 0.5, "method": "Creak" } ],
                    "tracks": [ { "path": "Leaf", "property": "Rotation", "y": [[0, 0], [1, 90]] } ] } } ],
                  "transitions": [ { "from": "shut", "to": "opening", "duration": 0, "conditions": [ { "parameter": "open" } ] } ] }
                """,
        };
        var door = new ContentLibrary(new TypeCatalog(typeof(AnimatorTests).Assembly), files).Load<SceneObject>("door.prefab")
            .Instantiate();
        var animator = door.GetComponent<Animator>()!;
        _runtime.Step(0.1);
        Assert.Equal(NameId.Of("shut"), animator.CurrentState);

        animator.SetTrigger(NameId.Of("open"));
        _runtime.Step(0.1);
        _runtime.Step(0.3);
        Assert.Equal(
            (NameId.Of("opening"), 0, false),
            (animator.CurrentState, door.GetComponent<Door>()!.Creaks, animator.GetBool(NameId.Of("open"))));
        Assert.Equal(27, door.Transform.Find("Leaf")!.LocalEulerAngles.Y, 0.1f);
        _runtime.Step(0.3);
        _runtime.Step(0.3);
        Assert.Equal(1, door.GetComponent<Door>()!.Creaks);
    }

    [Fact]
    public void ParticlesKeepToLimitsLiveTheirTimeAndCanBeRewritten()
    {
        var system = new SceneObject("sparks").AddComponent<ParticleSystem>();
        (system.Loops, system.Duration, system.RateOverTime, system.MaxParticles) = (false, 1, 20, 12);
        (system.StartLifetime, system.StartSpeed, system.UsesWorldSpace) = (1, 2, true);
        system.Bursts = [new ParticleBurst { Time = 0, Count = 3 }];
        system.Simulate(0.25f);
        Assert.Equal(8, system.ParticleCount);
        system.Simulate(0.5f);
        Assert.Equal(12, system.ParticleCount);

        var particles = new Particle[12];
        Assert.Equal(12, system.GetParticles(particles));
        for (var index = 0; index < 12; index++)
            particles[index] = particles[index] with { Velocity = Vector3.UnitX, Position = Vector3.Zero, RemainingLifetime = 1 };
        system.SetParticles(particles);
        system.Simulate(0.5f);
        Assert.All(system.Particles.ToArray(), particle => Assert.Equal(0.5f, particle.Position.X, 0.001f));
        system.Simulate(0.6f);
        Assert.Equal(0, system.ParticleCount);
    }
}
