using System.Numerics;
using Engine.Physics;

namespace Engine.Tests.Physics;

public class PhysicsWorldTests
{
    private const int Ground = 8;
    private const int Wall = 10;
    private const int All = -1;

    private readonly PhysicsWorld _world = new();
    private readonly object _box = "box";
    private readonly object _ball = "ball";
    private readonly object _pillar = "pillar";
    private readonly object _mesh = "mesh";
    private readonly object _body = "body";
    private readonly object _weakSpot = "weak spot";

    /// <summary>
    /// Along x from 0: a body at 5, a box at 10 (turned by 45 degrees), a ball at 20, a pillar at 30, a mesh wall of two triangles
    /// at 40.
    /// </summary>
    public PhysicsWorldTests()
    {
        var map = new StaticGeometryBuilder();
        map.Add(ColliderShape.Box(new Vector3(10, 0, 0), Rotations.Yaw(45), Vector3.One), Ground);
        map.Add(ColliderShape.Sphere(new Vector3(20, 0, 0), 1), Wall);
        map.Add(ColliderShape.Capsule(new Vector3(30, 0, 0), Quaternion.Identity, 1, 6), Ground);
        Vector3[] corners = [new(0, -5, -5), new(0, 5, -5), new(0, 5, 5), new(0, -5, 5)];
        map.AddMesh(corners, [0, 1, 2, 0, 2, 3], Matrix4x4.CreateTranslation(40, 0, 0), Ground);
        _world.SetGeometry(map.Build(), [_box, _ball, _pillar, _mesh]);

        var body = new PhysicsBody(
            new BodyCollider(ColliderShape.Capsule(new Vector3(0, 0, 1), Quaternion.Identity, 0.5f, 2), 16, owner: _body),
            new BodyCollider(ColliderShape.Sphere(new Vector3(0, 0, 0.4f), 0.2f), 0, isTrigger: true, owner: _weakSpot));
        // Turned by 90 degrees the body's forward is x: its collider comes to stand at 5.
        body.Place(new Vector3(4, 0, 0), Rotations.Yaw(90));
        _world.SetBodies([body]);
    }

    [Fact]
    public void ARayMeetsEveryColliderOnceNearestFirst()
    {
        var hits = new RayHit[20];
        var count = _world.RaycastAll(Vector3.Zero, Vector3.UnitX * 7, 100, All, false, hits);

        Assert.Equal([_body, _box, _ball, _pillar, _mesh], hits[..count].Select(hit => hit.Owner));
        var distances = hits[..count].Select(hit => hit.Distance).ToArray();
        float[] expected = [4.5f, 10 - MathF.Sqrt(2), 19, 29, 40];
        Assert.All(expected.Zip(distances), pair => Assert.Equal(pair.First, pair.Second, 3));
        Assert.All(hits[..count], hit => Assert.True(hit.Normal.X < -0.5f && MathF.Abs(hit.Point.Y) < 0.001f));

        Assert.Equal(2, _world.RaycastAll(new Vector3(50, 0, 0), -Vector3.UnitX, 100, All, false, hits.AsSpan(0, 2)));
        Assert.Equal([_mesh, _pillar], hits[..2].Select(hit => hit.Owner));
    }

    [Theory]
    [InlineData(0, 1 << Wall, 100, "ball")]
    [InlineData(0, 1 << Wall, 18.9f, null)]
    [InlineData(20, 1 << Wall, 100, null)] // Starts inside the ball.
    [InlineData(0, 1 << 3, 100, null)]
    [InlineData(31.5f, All, 100, "mesh")]
    public void LayersAndLengthChoose(float start, int mask, float length, string? expected)
    {
        Assert.Equal(expected is not null, _world.Raycast(new Vector3(start, 0, 0), Vector3.UnitX, length, mask, false, out var hit));
        Assert.Equal(expected, hit.Owner);
    }

    [Fact]
    public void TriggersAnswerOnlyWhoAsksForThem()
    {
        Assert.True(_world.Raycast(Vector3.Zero, Vector3.UnitX, 100, All, true, out var hit));
        Assert.Equal(_weakSpot, hit.Owner);
        Assert.Equal(4.2f, hit.Distance, 3);
    }

    [Fact]
    public void RaysWithoutSenseHitNothing()
    {
        Assert.False(_world.Raycast(Vector3.Zero, Vector3.Zero, 100, All, false, out _));
        Assert.False(_world.Raycast(new Vector3(float.NaN), Vector3.UnitX, 100, All, false, out _));
        Assert.False(_world.Raycast(Vector3.Zero, new Vector3(float.PositiveInfinity, 0, 0), 100, All, false, out _));
        Assert.False(_world.Raycast(Vector3.Zero, Vector3.UnitX, float.NaN, All, false, out _));
        Assert.Equal(0, _world.OverlapSphere(new Vector3(float.NaN), 1, All, false, new object[4]));
    }

    [Fact]
    public void TheMapChangesForOneWorldOnly()
    {
        var other = new PhysicsWorld();
        other.SetGeometry(_world.Geometry);
        _world.SetActive(1, false);

        Assert.False(_world.Raycast(Vector3.Zero, Vector3.UnitX, 100, 1 << Wall, false, out _));
        Assert.True(other.Raycast(Vector3.Zero, Vector3.UnitX, 100, 1 << Wall, false, out _));
        _world.SetActive(1, true);
        Assert.True(_world.Raycast(Vector3.Zero, Vector3.UnitX, 100, 1 << Wall, false, out _));
    }

    public static TheoryData<string, float, float, string> Overlaps => new()
    {
        { "ball", 7, 1.55f, "body" },
        { "ball", 7, 1.45f, "" },
        { "ball", 20, 50, "body box ball pillar mesh" },
        { "ball", 41, 0.9f, "" },
        { "ball", 41, 1.1f, "mesh" },
        { "capsule", 12, 0.5f, "" },
        { "capsule", 12, 0.6f, "box" },
        { "capsule", 32, 0.9f, "" },
        { "capsule", 32, 1.1f, "pillar" },
        { "capsule", 40, 0.1f, "mesh" },
        { "box", 7, 1.55f, "body" },
        { "box", 12, 0.5f, "" },
        { "box", 12, 0.6f, "box" },
        { "box", 22, 0.9f, "" },
        { "box", 22, 1.1f, "ball" },
        { "box", 32, 1.1f, "pillar" },
        { "box", 39, 0.9f, "" },
        { "box", 39, 1.1f, "mesh" },
    };

    [Theory]
    [MemberData(nameof(Overlaps))]
    public void OverlapsListBodiesBeforeTheMap(string probe, float x, float size, string expected)
    {
        var owners = new object[10];
        var center = new Vector3(x, 0, 0);
        var count = probe switch
        {
            "ball" => _world.OverlapSphere(center, size, All, false, owners),
            "capsule" => _world.OverlapCapsule(center - Vector3.UnitY * 2, center + Vector3.UnitY * 2, size, All, false, owners),
            _ => _world.OverlapBox(center, new Vector3(size), Quaternion.Identity, All, false, owners),
        };

        Assert.Equal(expected, string.Join(' ', owners[..count]));
    }

    [Theory]
    [InlineData(0, 0.5f, "body", 4)]
    [InlineData(12, 1, "ball", 18)]
    [InlineData(22, 0.5f, "pillar", 28.5f)]
    [InlineData(32, 2, "mesh", 38)]
    public void AThrownBallStopsAtItsRadius(float start, float radius, string expected, float end)
    {
        Assert.True(_world.SphereCast(new Vector3(start, 0, 0), radius, Vector3.UnitX, 100, All, out var hit));
        Assert.Equal(expected, hit.Owner);
        Assert.Equal(end, start + hit.Distance, 2);
    }

    [Fact]
    public void ClosestPointIsThePointItselfInside()
    {
        var collider = _world.Bodies[0].Colliders[0];
        Assert.Equal(new Vector3(5.1f, 0.2f, 0), collider.ClosestPoint(new Vector3(5.1f, 0.2f, 0)));
        Assert.True(Vector3.Distance(new Vector3(5, 1, 0), collider.ClosestPoint(new Vector3(5, 9, 0))) < 1e-4f);
    }

    /// <summary>The tree has to find what a plain search over all triangles finds.</summary>
    [Fact]
    public void TheTreeMissesNothing()
    {
        var random = new SeededRandom(1);
        var triangles = new List<Triangle>();
        var vertices = new List<Vector3>();
        for (var i = 0; i < 600; i++)
        {
            var at = random.InBall() * 50;
            Vector3[] corners = [at + random.InBall() * 5, at + random.InBall() * 5, at + random.InBall() * 5];
            vertices.AddRange(corners);
            triangles.Add(new Triangle(corners[0], corners[1], corners[2]));
        }

        var map = new StaticGeometryBuilder();
        map.AddMesh([.. vertices], [.. Enumerable.Range(0, vertices.Count)], Matrix4x4.Identity, Ground);
        _world.SetGeometry(map.Build(), [_mesh]);
        _world.SetBodies([]);
        var owners = new object[2];
        for (var i = 0; i < 500; i++)
        {
            var origin = random.InBall() * 60;
            var direction = Vectors.Normalize(random.InBall());
            var nearest = triangles.Min(face => face.Raycast(origin, direction, 80, out var distance, out _) ? distance : float.MaxValue);
            var isHit = _world.Raycast(origin, direction, 80, All, false, out var hit);
            Assert.Equal(nearest < float.MaxValue, isHit);
            Assert.True(!isHit || MathF.Abs(hit.Distance - nearest) < 1e-3f);

            var touches = triangles.Any(face => Vector3.Distance(origin, Distances.OnTriangle(origin, face)) <= 2);
            Assert.Equal(touches ? 1 : 0, _world.OverlapSphere(origin, 2, All, false, owners));
        }
    }
}
