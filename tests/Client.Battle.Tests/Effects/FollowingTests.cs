using System.Numerics;
using Engine;

namespace Client.Battle.Tests;

/// <summary>Effects that go where a bone goes, and come back when they are over.</summary>
public sealed class FollowingTests : IDisposable
{
    private readonly Runtime _runtime = new();

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void AFollowedBoneTakesItsEffectsAlongAndLeavesThemWhenItEnds()
    {
        var (bone, effect) = (new SceneObject("Bone"),
            new SceneObject("Effect", new SceneObject("Pool").AddComponent<FakeParent>().Transform));
        effect.SetFakeParent(bone.Transform);
        bone.Transform.Position = new Vector3(1, 2, 3);
        _runtime.Step(0.1);
        Assert.Equal(new Vector3(1, 2, 3), effect.Transform.Position);

        bone.Active = false;
        _runtime.Step(0.1);
        Assert.False(effect.Active);
        bone.Active = true;
        _runtime.Step(0.1);
        Assert.True(effect.Active);

        bone.DestroyNow();
        _runtime.Step(0.1);
        Assert.Equal((false, false), (effect.IsDestroyed, effect.Active));
        // It can follow another one at once.
        var next = new SceneObject("Next");
        next.Transform.Position = Vector3.One;
        effect.Active = true;
        effect.SetFakeParent(next.Transform);
        Assert.Equal(Vector3.One, effect.Transform.Position);

        // What stands outside a pool is led by the bone itself.
        var lone = new SceneObject("Lone");
        lone.SetFakeParent(next.Transform);
        foreach (var isShown in new[] { false, true })
        {
            next.Active = isShown;
            _runtime.Step(0.1);
            Assert.Equal(isShown, lone.Active);
        }
    }

    /// <param name="delay">Seconds that it was given.</param>
    /// <param name="earliest">Seconds after which it may come back.</param>
    /// <param name="hung">So many took the frame in which it was handed over.</param>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(2.5, 2.5)]
    [InlineData(100, 4)]
    [InlineData(1, 1, 20)]
    public void ComesBackAfterItsDelayAndSoon(double delay, double earliest, double hung = 0)
    {
        var time = new SpeedUpTimeService();
        var back = -1.0;
        using var queue = new DelayedQueue<string>(time, _ => back = time.UnscaledTime - hung, 4, 1, 2);
        while (time.UnscaledTime < hung) time.UpdateCurrentTime();
        queue.Add("thing", delay);
        for (var frame = 0; frame < 200 && back < 0; frame++)
        {
            time.UpdateCurrentTime();
            queue.Update();
        }

        Assert.InRange(back, earliest, earliest + 1.1);
    }
}
