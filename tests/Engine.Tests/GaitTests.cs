using System.Numerics;

namespace Engine.Tests;

public class GaitTests
{
    [Theory]
    [InlineData(0, 2, 0)]
    [InlineData(0, -2, 0)]
    [InlineData(0, 13, 0)]
    [InlineData(3, 0, 0)]
    [InlineData(0, 0, 200)]
    [InlineData(0, 6, 90)]
    public void FeetStandStillWhileTheAnimalMovesOverThem(float sideways, float forwards, float degrees)
    {
        using var runtime = new Runtime();
        var animal = Biped.Grow();
        animal.AddComponent<Gait>();
        var foot = animal.FindBone("LeftToes")!;
        var (standing, slipped, steps) = (0, 0f, 0);
        var last = foot.Position;

        for (var frame = 0; frame < 600; frame++)
        {
            animal.Transform.Rotation *= Rotations.Yaw(degrees / 60);
            animal.Transform.Position += animal.Transform.TransformDirection(new Vector3(sideways, 0, forwards)) / 60;
            runtime.Step(1 / 60.0);
            var now = foot.Position;
            Assert.True(float.IsFinite(now.Length()));
            if (frame > 120 && now.Y < 0.13f && last.Y < 0.13f)
            {
                standing++;
                slipped += Vector3.Distance(now with { Y = 0 }, last with { Y = 0 });
            }
            else if (now.Y > 0.2f && last.Y <= 0.2f)
            {
                steps++;
            }

            last = now;
        }

        Assert.InRange(steps, 5, 32);
        Assert.InRange(standing, 50, 450);
        Assert.InRange(slipped / standing, 0, 0.01f);
    }

    /// <summary>Shots meet it there, on whatever ground, and whatever happens to it.</summary>
    [Fact]
    public void ALivingAnimalsTrunkStaysWhereItBelongs()
    {
        using var runtime = new Runtime();
        var animal = Biped.Grow();
        var (gait, hips) = (animal.AddComponent<Gait>(), animal.FindBone("Hips")!);
        var rest = hips.Position;
        gait.Ground = (x, z) => MathF.Floor(z) % 3 * 0.8f;
        for (var frame = 0; frame < 600; frame++)
        {
            if (frame % 100 == 0) gait.Bite = gait.Brace = gait.Recoil = 1;
            if (frame % 70 == 0) gait.Push(new Vector3(1, 0, -1), 1);
            var z = MathF.Abs(300 - frame) / 8f;
            animal.Transform.Position = new Vector3(0, gait.Ground(0, z), z);
            runtime.Step(1 / 60.0);
            Assert.InRange(Vector3.Distance(animal.Transform.Position + rest, hips.Position), 0, 0.301f);
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void ADeadAnimalLiesStillOnTheGround(float side)
    {
        using var runtime = new Runtime();
        var animal = Biped.Grow();
        var gait = animal.AddComponent<Gait>();
        (gait.Death, gait.FallSide) = (1, side);
        for (var frame = 0; frame < 200; frame++) runtime.Step(1 / 60.0);
        var places = Array.ConvertAll(animal.Bones, bone => bone.Position);

        for (var frame = 0; frame < 40; frame++) runtime.Step(1 / 60.0);

        Assert.All(places, place => Assert.InRange(place.Y, -0.1f, 0.7f));
        Assert.All(animal.Bones, (bone, index) => Assert.InRange(Vector3.Distance(bone.Position, places[index]), 0, 0.001f));
    }

    /// <summary>Somebody leaves the lobby open and comes back.</summary>
    [Fact]
    public void AnAnimalThatStoodForAWeekIsNoStatue()
    {
        using var runtime = new Runtime();
        var animal = Biped.Grow();
        animal.AddComponent<Gait>();
        var hips = animal.FindBone("Hips")!;
        runtime.Step(TimeSpan.FromDays(7).TotalSeconds);
        var before = hips.Position;

        for (var frame = 0; frame < 60; frame++) runtime.Step(1 / 60.0);

        Assert.InRange(Vector3.Distance(before, hips.Position), 0.001f, 0.1f);
    }

    /// <summary>Before its first frame: whoever brings it back measures how high its weapons sit.</summary>
    [Fact]
    public void ARevivedAnimalStandsAtOnce()
    {
        using var runtime = new Runtime();
        var animal = Biped.Grow();
        var (gait, mount) = (animal.AddComponent<Gait>(), animal.FindBone("Mount")!);
        var standing = mount.Position;
        gait.Death = 1;
        for (var frame = 0; frame < 20; frame++) runtime.Step(1 / 60.0);

        gait.Revive();

        Assert.InRange(Vector3.Distance(standing, mount.Position), 0, 0.001f);
    }
}
