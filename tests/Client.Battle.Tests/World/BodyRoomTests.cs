using System.Numerics;
using Engine;
using Engine.Physics;
using Engine.Tests;
using Match.Testing;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle.Tests;

public sealed class BodyRoomTests : IDisposable
{
    private const float Frame = 1 / 60f;

    private readonly Runtime _runtime = new();
    private readonly TharnWorld _world;
    private readonly BodyRoom _room;

    public BodyRoomTests()
    {
        var arena = new TestArena();
        _world = new TharnWorld(arena, "Room");
        _world.InitMap(TestArena.MapId);
        var body = arena.GetTharnPrefab(1).GetComponent<TharnBody>()!;
        AddHead(body);
        _room = new BodyRoom(_world, body);
    }

    [Fact]
    public void StandsBackFromARockAndIsNotDrawnIntoItWhenItTurnsAway()
    {
        // Before a high block, whose side is at z = 26.5.
        var position = new Vector3(18, 0, 28);
        for (var frame = 0; frame < 60; frame++) _room.Place(position, Rotations.Yaw(180), Frame);
        Assert.InRange(_room.Place(position, Rotations.Yaw(180), Frame).Z, 29.5f, 30);
        for (var yaw = 180; yaw >= 0; yaw -= 12) Assert.InRange(_room.Place(position, Rotations.Yaw(yaw), Frame).Z, position.Z, 30);
    }

    /// <summary>Else its whole body, and the camera behind it, would draw back in the open as far as it strikes forward.</summary>
    [Fact]
    public void WhoStretchesHisNeckOutInTheOpenStaysWhereHeIs()
    {
        var animal = Biped.Grow();
        var (gait, body) = (animal.AddComponent<Gait>(), animal.AddComponent<TharnBody>());
        body.Height = 3.5f;
        AddHead(body);
        var room = new BodyRoom(_world, body);
        gait.Bite = 1;
        var farthest = 0f;
        for (var frame = 0; frame < 60; frame++)
        {
            _runtime.Step(Frame);
            farthest = MathF.Max(farthest, gait.HeadShift);
            Assert.Equal(BattleStage.Open, room.Place(BattleStage.Open, Quaternion.Identity, Frame));
        }

        Assert.True(farthest > 0.1f, $"{farthest} m");
    }

    public void Dispose()
    {
        _world.Dispose();
        _runtime.Dispose();
    }

    /// <summary>It reaches far ahead of its middle.</summary>
    private static void AddHead(TharnBody body)
    {
        var head = new SceneObject("Head", body.Transform);
        head.Transform.LocalPosition = new Vector3(0, 2, 2.5f);
        head.AddComponent<SphereCollider>().Radius = 0.5f;
        body.BodyParts = [.. body.BodyParts, head.AddComponent<TharnBodyPart>()];
    }
}
