using System.Numerics;

namespace Engine.Tests;

public class GeometryHelperTests
{
    [Fact]
    public void DegenerateVectorsStayFinite()
    {
        Assert.Equal(Vector3.Zero, Vectors.Normalize(new Vector3(1e-5f, 0, 0)));
        Assert.Equal(0f, Vectors.Angle(Vector3.Zero, Vector3.UnitX));
        Assert.Equal(Quaternion.Identity, Rotations.Look(Vector3.Zero));
        Assert.Equal(Vector3.One, Vectors.MoveTowards(Vector3.One, Vector3.One, 0f));
        var half = Vectors.Slerp(Vector3.UnitX, -Vector3.UnitX, 0.5f);
        Assert.Equal(1f, half.Length(), 4);
        Assert.Equal(0f, half.X, 4);
    }

    [Theory]
    [InlineData(0, 90, 0, 1, 0, 0)]
    [InlineData(90, 0, 0, 0, -1, 0)]
    [InlineData(-30, 180, 0, 0, 0.5f, -0.8660254f)]
    [InlineData(30, 90, 45, 0.8660254f, -0.5f, 0)]
    public void EulerAnglesTurnForwardAndComeBack(float pitch, float yaw, float roll, float x, float y, float z)
    {
        var rotation = Rotations.FromEuler(pitch, yaw, roll);

        Near(new Vector3(x, y, z), Rotations.Forward(rotation));
        var back = Rotations.FromEuler(Rotations.ToEuler(rotation));
        Assert.True(Rotations.Angle(rotation, back) < 0.1f);
    }

    [Theory]
    [InlineData(1, 0, 0)]
    [InlineData(-3, 2, 5)]
    [InlineData(0, 1, 0)]
    [InlineData(0, -1, 0)]
    [InlineData(0, 0, -1)]
    public void LookFacesTheDirection(float x, float y, float z)
    {
        var direction = new Vector3(x, y, z);
        var rotation = Rotations.Look(direction);

        Near(Vector3.Normalize(direction), Rotations.Forward(rotation));
        if (x != 0 || z != 0)
        {
            Assert.Equal(0f, Vector3.Transform(Vector3.UnitX, rotation).Y, 4);
            Assert.True(Vector3.Transform(Vector3.UnitY, rotation).Y > 0f);
        }
    }

    [Fact]
    public void ASeedRepeatsItsSequence()
    {
        var random = new SeededRandom(7);
        var first = Enumerable.Range(0, 50).Select(_ => random.Next()).ToArray();
        random.Seed(7);

        Assert.Equal(first, Enumerable.Range(0, 50).Select(_ => random.Next()));
        // Shots in a row have seeds in a row, and must not share their spread.
        var neighbour = new SeededRandom(8);
        Assert.Empty(first.Intersect(Enumerable.Range(0, 50).Select(_ => neighbour.Next())));
        // Stored matches are replayed from their seed: these numbers never change.
        Assert.Equal([2415574588u, 2169094584u], first[..2]);
    }

    [Fact]
    public void RangesCoverTheirEndsAndNothingElse()
    {
        var random = new SeededRandom(-1);
        var counts = new int[3];
        for (var i = 0; i < 3000; i++)
        {
            counts[random.Range(-1, 2) + 1]++;
            Assert.InRange(random.Range(2f, 3f), 2f, 3f);
            Assert.True(random.InDisc().Length() <= 1.0001f);
            Assert.True(random.InBall().Length() <= 1.0001f);
        }

        Assert.All(counts, count => Assert.InRange(count, 850, 1150));
        Assert.Equal(5, random.Range(5, 5));
        Assert.InRange(random.Range(int.MinValue, int.MaxValue), int.MinValue, int.MaxValue - 1);
    }

    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-3f, $"{expected} != {actual}");
}
