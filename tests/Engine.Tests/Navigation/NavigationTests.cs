using System.Numerics;
using Engine.Navigation;
using Engine.Physics;

namespace Engine.Tests.Navigation;

/// <summary>
/// A wall along x parts the arena. It has a narrow gap at x = 0, a wider one at 15 and a wide one at 30, so each size class has its
/// own shortest way to the other side. At x = -20 a ramp leads up to a bridge over the wall, 6 high.
/// </summary>
public class NavigationTests
{
    private const int Large = 1;
    private const int Small = 8;
    private const int Medium = 16;
    private const int Ground = 1 << 8;
    private static readonly Vector3 Offset = new(1000, 5, 0);
    private static readonly NavigationAgent[] Agents = [new(Small, Body(0.8f)), new(Medium, Body(1.5f)), new(Large, Body(3))];
    private static readonly StaticGeometry Map = Build();
    private static readonly NavigationGrid Grid = NavigationBaker.Bake(Map, Agents, Ground, 0.8f);

    private readonly NavigationWorld _navigation = new();
    private readonly NavigationPath _path = new();

    private string Corners => string.Join(' ', _path.Corners.Select(c => $"{c - Offset:F1}"));

    public NavigationTests() => _navigation.Add(Grid, Offset);

    [Theory]
    [InlineData(Small | Medium | Large, 0, 0)]
    [InlineData(Medium | Large, 1, 15)]
    [InlineData(Large, 2, 30)]
    public void EachSizeTakesTheNearestGapThatFitsAndArrives(int mask, int agent, float gap)
    {
        var start = new Vector3(-5, 0, -15) + Offset;
        var goal = new Vector3(-5, 0, 15) + Offset;
        Assert.True(_navigation.CalculatePath(start, goal, mask, _path));
        Assert.Equal(NavigationPathStatus.Complete, _path.Status);
        Assert.Equal(start, _path.Corners[0]);
        Assert.Equal(goal, _path.Corners[^1]);
        Assert.True(_path.Corners.Count is > 2 and < 9, Corners);

        var (arrived, crossing) = Walk(Agents[agent].Shape);
        Assert.True(Vector3.Distance(arrived, goal) < 0.6f, $"Stuck at {arrived - Offset}");
        Assert.InRange(crossing - Offset.X, gap - 5, gap + 5);
    }

    [Fact]
    public void BridgesAreWalkedAboveAndBelow()
    {
        var start = new Vector3(-25, 0, -8) + Offset;
        Assert.True(_navigation.CalculatePath(start, new Vector3(-25, 6, 0) + Offset, -1, _path));
        Assert.Equal(NavigationPathStatus.Complete, _path.Status);
        var (arrived, _) = Walk(Agents[0].Shape);
        Assert.True(MathF.Abs(6 + Offset.Y - arrived.Y) < 0.1f, arrived - Offset + " " + Corners);

        Assert.True(_navigation.CalculatePath(start, new Vector3(-25, 0, -2) + Offset, -1, _path));
        Assert.Equal(2, _path.Corners.Count);
    }

    [Fact]
    public void SnapsWithinTheDistanceAndToTheAllowedAreas()
    {
        // Inside the wall: the way out depends on the size.
        Assert.True(_navigation.SamplePosition(new Vector3(8, 0, 0.2f) + Offset, 20, -1, out var small));
        Assert.True(_navigation.SamplePosition(new Vector3(8, 0, 0.2f) + Offset, 20, Large, out var large));
        Assert.InRange(small.Z, 1f, 1.8f);
        Assert.InRange(large.Z, 3.2f, 4.4f);
        Assert.False(_navigation.SamplePosition(new Vector3(0, 30, -15) + Offset, 20, -1, out _));
        Assert.False(_navigation.SamplePosition(Vector3.Zero, 20, -1, out _));
        Assert.True(_navigation.SamplePosition(new Vector3(0, 10, -15) + Offset, 20, -1, out var down));
        Assert.Equal(Offset.Y, down.Y, 2);
    }

    [Theory]
    [InlineData(Small, 0, true)]
    [InlineData(Large, 0, false)]
    [InlineData(Large, 30, true)]
    [InlineData(Small, 8, false)]
    public void OnlyAGapThatFitsIsStraightAhead(int mask, float x, bool expected) =>
        Assert.Equal(expected,
            _navigation.IsStraight(new Vector3(x, 0, -10) + Offset, new Vector3(x, 0, 10) + Offset, mask | Medium | Large));

    [Fact]
    public void AGoalBehindWallsIsApproachedUntilALinkOpensTheWay()
    {
        // The closed yard in the corner.
        var start = new Vector3(30, 0, -10) + Offset;
        var goal = new Vector3(30, 0, -32) + Offset;
        Assert.True(_navigation.CalculatePath(start, goal, -1, _path));
        Assert.Equal(NavigationPathStatus.Partial, _path.Status);
        Assert.InRange(_path.Corners[^1].Z, -24f, -20f);

        Assert.True(_navigation.AddLink(new Vector3(30, 0, -22) + Offset, new Vector3(30, 0, -28) + Offset, false));
        Assert.True(_navigation.CalculatePath(start, goal, -1, _path));
        Assert.Equal(NavigationPathStatus.Complete, _path.Status);
        _navigation.CalculatePath(goal, start, -1, _path);
        Assert.Equal(NavigationPathStatus.Partial, _path.Status);

        Assert.False(_navigation.CalculatePath(start, Vector3.Zero, -1, _path));
        Assert.Equal(NavigationPathStatus.Invalid, _path.Status);
    }

    /// <summary>Behind the byte that says which creatures fit into a cell they hold anything.</summary>
    [Fact]
    public void WhatOlderProgramsHaveStoredIsReadAsWell()
    {
        const int starts = 24, cellSize = 16, cellEnd = 13;
        using var stored = new MemoryStream();
        NavigationFile.Write(stored, Grid);
        var file = stored.ToArray();
        var cells = starts + 4 + (4 * BitConverter.ToInt32(file, starts)) + 4;
        for (var cell = 0; cell < Grid.CellCount; cell++) file.AsSpan(cells + (cell * cellSize))[cellEnd..cellSize].Fill(0x7F);

        var read = NavigationFile.Read(new MemoryStream(file));
        Assert.All(Enumerable.Range(0, Grid.CellCount), cell => Assert.Equal(Grid.GetArea(cell), read.GetArea(cell)));
    }

    /// <summary>Walks the path with the creature's own movement and also answers where it went through the wall.</summary>
    private (Vector3 Arrived, float Crossing) Walk(CharacterShape shape)
    {
        var world = new PhysicsWorld();
        world.SetGeometry(Map);
        var position = _path.Corners[0] - Offset;
        var crossing = float.NaN;
        foreach (var corner in _path.Corners)
        {
            var goal = corner - Offset;
            for (var tick = 0; tick < 200 && Vectors.HorizontalDistanceSquared(position, goal) > 0.1f; tick++)
            {
                var way = Vectors.MoveTowards(position, goal with { Y = position.Y }, 0.4f) - position;
                var before = position;
                position = world.Move(shape, Ground, position, way with { Y = -0.49f }).Position;
                if (before.Z < 0 && position.Z >= 0) crossing = position.X;
            }
        }

        return (position + Offset, crossing + Offset.X);
    }

    private static CharacterShape Body(float radius) => new(new Vector3(0, radius * 1.5f, 0), radius, radius * 3, 0.4f, 45);

    private static StaticGeometry Build()
    {
        var map = new StaticGeometryBuilder();
        Box(0, -1, 0, 80, 2, 80);
        // Between the gaps: from the border to the bridge's pillar, and on to 40.
        Box(-20.5f, 3, 0, 39, 6, 1);
        Box(7f, 3, 0, 12, 6, 1);
        Box(20.5f, 3, 0, 7, 6, 1);
        Box(37f, 3, 0, 6, 6, 1);
        // The bridge lies on the wall; below its overhang small ones find room.
        Box(-25, 5.5f, 0, 10, 1, 10);
        var slope = MathF.Atan2(6, 12);
        var tilt = Rotations.Pitch(-slope * Vectors.DegreesPerRadian);
        map.Add(ColliderShape.Box(
            new Vector3(-25, 3, -11) - Vector3.Transform(Vector3.UnitY * 0.2f, tilt), tilt, new Vector3(2.5f, 0.2f, 6 / MathF.Cos(slope))),
            8);
        Box(30, 3, -25, 20, 6, 1);
        Box(20, 3, -32.5f, 1, 6, 15);
        return map.Build();

        void Box(float x, float y, float z, float width, float height, float depth) => map.Add(
            ColliderShape.Box(new Vector3(x, y, z), Quaternion.Identity, new Vector3(width, height, depth) / 2), 8);
    }
}
