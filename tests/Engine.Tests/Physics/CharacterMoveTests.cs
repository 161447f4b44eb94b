using System.Numerics;
using Engine.Physics;

namespace Engine.Tests.Physics;

/// <summary>
/// A creature of 1 unit radius in an arena that is built once from solid shapes and once from triangles. Along x: flat ground to
/// 10, a ramp of 30 degrees up to 20, a platform to 30 and there a ledge. Behind z = 10 stands a high wall, at x = -10 a low step,
/// at x = -23 a ramp too steep to walk.
/// </summary>
public class CharacterMoveTests
{
    private const float Gravity = -0.49f;
    private static readonly CharacterShape Creature = new(new Vector3(0, 1.75f, 0), 1, 3.5f, 0.5f, 45);
    private static readonly float RampHeight = 10 * MathF.Tan(MathF.PI / 6);

    private Vector3 _position;
    private bool _isGrounded;
    private float _fall;

    public static TheoryData<bool> BothArenas => [true, false];

    [Theory]
    [MemberData(nameof(BothArenas))]
    public void WalksUpARampAndFallsOffTheLedge(bool isMesh)
    {
        var world = Arena(isMesh);
        Walk(world, new Vector3(0, 0, 0), new Vector3(0.5f, 0, 0), 48);
        Assert.True(_isGrounded);
        Near(new Vector3(24, RampHeight, 0), 0.1f);

        Walk(world, _position, new Vector3(0.5f, 0, 0), 16);
        Assert.True(_position.X > 31);
        Assert.True(_position.Y < RampHeight - 1);

        Walk(world, _position, Vector3.Zero, 20);
        Assert.True(_isGrounded);
        Assert.Equal(0, _position.Y, 1);
    }

    [Theory]
    [MemberData(nameof(BothArenas))]
    public void StandsStillOnARamp(bool isMesh)
    {
        var world = Arena(isMesh);
        Walk(world, new Vector3(15, RampHeight / 2 + 1, 0), Vector3.Zero, 10);
        var landed = _position;
        Walk(world, _position, Vector3.Zero, 40);
        Assert.True(_isGrounded);
        Near(landed, 0.01f);
    }

    [Theory]
    [MemberData(nameof(BothArenas))]
    public void StopsAtAWallAndSlidesAlongIt(bool isMesh)
    {
        var world = Arena(isMesh);
        Walk(world, Vector3.Zero, new Vector3(0, 0, 0.5f), 40);
        Near(new Vector3(0, 0, 9), 0.05f);
        Walk(world, _position, new Vector3(0.3f, 0, 0.4f), 10);
        Near(new Vector3(3, 0, 9), 0.05f);
        // A blow of many times its size does not carry it through.
        Walk(world, Vector3.Zero, new Vector3(0, 0, 30), 1);
        Near(new Vector3(0, 0, 9), 0.05f);
    }

    [Theory]
    [MemberData(nameof(BothArenas))]
    public void ClimbsALowStepButNoSteepRamp(bool isMesh)
    {
        var world = Arena(isMesh);
        Walk(world, new Vector3(-7, 0, 0), new Vector3(-0.4f, 0, 0), 15);
        Near(new Vector3(-13, 0.4f, 0), 0.05f);
        Walk(world, _position, new Vector3(-0.4f, 0, 0), 40);
        Near(new Vector3(-22.35f, 0.4f, 0), 0.05f);
    }

    /// <summary>The walls meet 10 units ahead. Whoever is pressed in between them stands still.</summary>
    [Theory]
    [InlineData(40f, 0f, 0.06f)]
    [InlineData(40f, 1f, 0.06f)]
    [InlineData(120f, 1f, 0.15f)]
    public void WalksAllTheWayIntoACorner(float angle, float aside, float tolerance)
    {
        var map = new StaticGeometryBuilder();
        map.Add(ColliderShape.Box(new Vector3(0, -1, 0), Quaternion.Identity, new Vector3(30, 1, 30)), 8);
        foreach (var side in new[] { -1, 1 })
        {
            var turn = Rotations.Yaw(side * -angle / 2);
            var inner = Vector3.Transform(new Vector3(side, 0, -10), turn);
            map.Add(ColliderShape.Box(new Vector3(0, 5, 10) + inner, turn, new Vector3(1, 5, 10)), 8);
        }

        var world = new PhysicsWorld();
        world.SetGeometry(map.Build());
        Walk(world, new Vector3(aside, 0, 0), new Vector3(0, 0, 0.45f), 40);
        Near(new Vector3(0, 0, 10 - 1 / MathF.Sin(angle / 360 * MathF.PI)), tolerance);
        var stood = _position;
        Walk(world, _position, new Vector3(0, 0, 0.45f), 1);
        Near(stood, 0.001f);
    }

    /// <summary>Both lean and turn their edges to him, who is led aside and back before he comes past.</summary>
    [Fact]
    public void WalksBetweenALowRockAndAHighOne()
    {
        var map = new StaticGeometryBuilder();
        map.Add(ColliderShape.Box(new Vector3(0, -1, 0), Quaternion.Identity, new Vector3(30, 1, 30)), 8);
        map.Add(ColliderShape.Box(new Vector3(-1.5f, 0, 4), Rotations.FromEuler(40, 80, 0), new Vector3(1, 1, 3)), 8);
        map.Add(ColliderShape.Box(new Vector3(1.5f, 0, 4), Rotations.FromEuler(20, -60, 0), new Vector3(1, 3, 3)), 8);
        var world = new PhysicsWorld();
        world.SetGeometry(map.Build());
        Walk(world, new Vector3(0, 0, -3), new Vector3(0, 0, 0.45f), 60);
        Assert.True(_position.Z > 10, $"Stands at {_position}");
    }

    /// <summary>
    /// A slope leads it up, or a wall aside, to a sheet, as all land is. In one tick it would come out on the other side.
    /// </summary>
    [Theory]
    [InlineData(50f, 0f, 0f, 5f)]
    [InlineData(0f, 45f, 90f, 1.7f)]
    [InlineData(0f, -45f, -90f, 1.7f)]
    public void ADashEndsWhereAWalkDoes(float pitch, float yaw, float roll, float distance)
    {
        var map = new StaticGeometryBuilder();
        map.Add(ColliderShape.Box(new Vector3(0, -1, 0), Quaternion.Identity, new Vector3(30, 1, 30)), 8);
        map.Add(ColliderShape.Box(new Vector3(0, 0, 2), Rotations.FromEuler(pitch, yaw, 0), new Vector3(30, 30, 0.1f)), 8);
        var sheet = Matrix4x4.CreateFromQuaternion(Rotations.About(Vector3.UnitZ, roll));
        Vector3[] corners = [new(-9, distance, -9), new(9, distance, -9), new(-9, distance, 9), new(9, distance, 9)];
        map.AddMesh(corners, [0, 1, 2, 2, 1, 3], sheet, 8);
        var world = new PhysicsWorld();
        world.SetGeometry(map.Build());
        Walk(world, Vector3.Zero, new Vector3(0, 0, 0.25f), 80);
        var walked = _position;
        Walk(world, Vector3.Zero, new Vector3(0, 0, 6), 5);
        Near(walked, 0.5f);
    }

    /// <summary>Three faces of a rock with sharp edges: each pushes a large creature onto the next one.</summary>
    [Fact]
    public void NobodyIsPushedThroughTheRockThatHeRunsAgainst()
    {
        Vector3[] corners =
        [
            new(-0.4f, 0, -0.5f), new(-1.4f, 0.1f, -3.3f), new(-1.6f, 0.6f, -2.4f),
            new(-0.9f, 1.8f, -0.4f), new(-1.8f, 2, -2.2f), new(-0.2f, 2.4f, 0.1f),
            new(-0.9f, 1.8f, -0.4f), new(-0.7f, 0.3f, 1.8f), new(-0.4f, 0, -0.5f),
        ];
        var map = new StaticGeometryBuilder();
        map.AddMesh(corners, [0, 1, 2, 3, 4, 5, 6, 7, 8], Matrix4x4.Identity, 8);
        var world = new PhysicsWorld();
        world.SetGeometry(map.Build());
        var large = new CharacterShape(new Vector3(0, 1.88f, 0), 1.88f, 3.76f, 0.5f, 45);
        var (place, _) = world.Move(large, 1 << 8, Vector3.Zero, Rotations.Forward(Rotations.Yaw(250)) * 0.75f);
        Assert.InRange(place.Length(), 0, 1.88f);
    }

    /// <summary>Its lower side is the nearest to him, and the land below is a sheet.</summary>
    [Fact]
    public void WhoStandsWhereABarrierAppearsComesOutBesideIt()
    {
        var map = new StaticGeometryBuilder();
        map.AddMesh([new(-9, 0, -9), new(9, 0, -9), new(-9, 0, 9), new(9, 0, 9)], [0, 1, 2, 2, 1, 3], Matrix4x4.Identity, 8);
        map.Add(ColliderShape.Box(new Vector3(0, 1.3f, 0), Quaternion.Identity, new Vector3(3.6f, 1.4f, 1.2f)), 8);
        var world = new PhysicsWorld();
        world.SetGeometry(map.Build());
        Walk(world, Vector3.Zero, Vector3.Zero, 20);
        Near(new Vector3(0, 0, 2.2f), 0.05f);
    }

    [Fact]
    public void FallsFreelyAndLandsFromAnyHeight()
    {
        var world = Arena(true);
        Walk(world, new Vector3(0, 100, 0), Vector3.Zero, 1);
        Near(new Vector3(0, 100 + Gravity, 0), 0.001f);
        Assert.False(_isGrounded);
        Walk(world, _position, Vector3.Zero, 40);
        Near(Vector3.Zero, 0.01f);
        Assert.True(_isGrounded);
    }

    private void Walk(PhysicsWorld world, Vector3 start, Vector3 velocity, int ticks)
    {
        _position = start;
        for (var i = 0; i < ticks; i++)
        {
            _fall += Gravity;
            (_position, _isGrounded) = world.Move(Creature, 1 << 8, _position, velocity with { Y = _fall });
            _fall = _isGrounded ? 0 : _fall;
        }
    }

    private void Near(Vector3 expected, float tolerance) =>
        Assert.True(Vector3.Distance(expected, _position) <= tolerance, $"Expected {expected}, was {_position}");

    private static PhysicsWorld Arena(bool isMesh)
    {
        var map = new StaticGeometryBuilder();
        var slope = Rotations.About(Vector3.UnitZ, 30);
        var up = Vector3.Transform(Vector3.UnitY, slope);
        var length = 10 / MathF.Cos(MathF.PI / 6);
        Add(new Vector3(0, -1, 0), Quaternion.Identity, new Vector3(60, 1, 60));
        Add(new Vector3(15, RampHeight / 2, 0) - up, slope, new Vector3(length / 2, 1, 5));
        Add(new Vector3(25, RampHeight - 1, 0), Quaternion.Identity, new Vector3(5, 1, 5));
        Add(new Vector3(0, 5, 11), Quaternion.Identity, new Vector3(60, 5, 1));
        Add(new Vector3(-35, 0, 0), Quaternion.Identity, new Vector3(25, 0.4f, 5));
        Add(new Vector3(-25, 0, 0), Rotations.About(Vector3.UnitZ, -60), new Vector3(10, 2, 5));
        var world = new PhysicsWorld();
        world.SetGeometry(map.Build());
        return world;

        void Add(Vector3 center, Quaternion rotation, Vector3 half)
        {
            if (!isMesh)
            {
                map.Add(ColliderShape.Box(center, rotation, half), 8);
                return;
            }

            var corners = new Vector3[8];
            for (var i = 0; i < 8; i++) corners[i] = half * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1);

            int[] faces = [0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4, 2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5];
            map.AddMesh(corners, faces, Matrix4x4.CreateFromQuaternion(rotation) * Matrix4x4.CreateTranslation(center), 8);
        }
    }
}
