using Engine;

namespace Client.Battle.Tests;

public sealed class GraphicsTests : IDisposable
{
    private readonly Runtime _runtime = new();

    public void Dispose() => _runtime.Dispose();

    /// <summary>A mark for each 10 000 points, but none at the very end.</summary>
    [Theory]
    [InlineData(0, 10, new int[0])]
    [InlineData(10000, 10, new int[0])]
    [InlineData(14300, 512, new[] { 358 })]
    [InlineData(20000, 512, new[] { 255 })]
    [InlineData(30001, 384, new[] { 127, 255, 383 })]
    public void MarksStandWhereTheirPointsAre(int health, int width, int[] columns)
    {
        var bar = new SceneObject("Bar");
        bar.AddComponent<RectTransform>();
        bar.Rect!.SizeDelta = new System.Numerics.Vector2(width, 26);
        var image = bar.AddComponent<Image>();
        var marks = bar.AddComponent<RisksTextureGenerator>();
        // Nothing may stay of the creature that had the bar before.
        marks.SetHealth(71_000);
        marks.SetHealth(health);
        var picture = image.Sprite!.Texture!;
        var top = picture.Pixels.AsSpan((picture.Height - 1) * picture.Width * 4).ToArray();
        Assert.Equal(width, image.Sprite.Size.X);
        // The last column stays free, whatever the rounding says.
        Assert.Equal(columns.Where(column => column < width - 1), Enumerable.Range(0, width).Where(column => top[(column * 4) + 3] > 0));
        Assert.Equal(0, picture.Pixels[3]);
    }

    [Fact]
    public void AnArcRunsClockwiseFromTheTop()
    {
        var ring = new SceneObject("Arc");
        ring.AddComponent<RectTransform>();
        var arc = ring.AddComponent<UIRadialFillElement>();
        (arc.StartAngle, arc.EndAngle, arc.Sections, arc.Width, arc.Clockwise) = (0, 90, 2, 0.2f, true);
        arc.Refresh();
        Assert.Equal((8, 12), (arc.Vertices.Length, arc.Triangles.Length));
        var (first, last) = (arc.Vertices[0].Uv0, arc.Vertices[^1].Uv0);
        Assert.Equal((0, 0.5f, 0.4f, 0), (first.X, first.Y, MathF.Round(last.X, 3), MathF.Round(last.Y, 3)));
        arc.SetValue(0.3f);
        Assert.Equal(0.7f, arc.Value);
    }
}
