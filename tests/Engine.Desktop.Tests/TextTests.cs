using System.Numerics;
using System.Text;

namespace Engine.Desktop.Tests;

public sealed class TextTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly TextLayout _layout = new(new GlyphStore(new InterfaceAtlas()));
    private readonly Text _text;

    public TextTests()
    {
        var made = new SceneObject("Text");
        made.AddComponent<RectTransform>();
        _text = made.AddComponent<Text>();
        _text.FontSize = 20;
    }

    public void Dispose() => _runtime.Dispose();

    [Theory]
    [InlineData("one two three", 1000, new[] { "one two three" })]
    [InlineData("one two three", 90, new[] { "one two", "three" })]
    [InlineData("one\ntwo", 1000, new[] { "one", "two" })]
    [InlineData("a\n\nb", 1000, new[] { "a", "", "b" })]
    [InlineData("furrow\u00ADcannon", 90, new[] { "furrow-", "cannon" })]
    [InlineData("incomprehensibilities", 90, new[] { "incompre", "hensibilit", "ies" })]
    public void LinesBreakAtSpacesAndOnlyThenInsideWords(string value, float width, string[] expected)
    {
        _text.Value = value;
        _layout.Build(_text, width, 1000);

        Assert.Equal(expected, Lines());
        Assert.InRange(_layout.Size.X, 0, width);
        Assert.Equal(expected.Length * 20 * 1.21f, _layout.Size.Y, 0.2f);
    }

    [Fact]
    public void TagsChangeLettersAndUnknownOnesStayText()
    {
        _text.Sprites = [new Sprite(new Texture(20, 10, new byte[800]))];
        _text.Value = "a<color=#FF0000>b</color><size=40>c</size><sprite=0><alpha=#80>d <3 <x>";
        _layout.Build(_text, 1000, 1000);
        var letters = _layout.Letters.ToArray();

        Assert.Equal("abc", string.Concat(letters[..3].Select(letter => (char)letter.Character)));
        Assert.Equal([null, Color.Red, null], letters[..3].Select(letter => letter.Color));
        Assert.Equal([20, 20, 40], letters[..3].Select(letter => letter.Size));
        Assert.Equal((0, 40f), (letters[3].Sprite, letters[3].Advance));
        Assert.Equal(0.5f, letters[4].Alpha, 2);
        Assert.Equal("d <3 <x>", string.Concat(letters[4..].Select(letter => (char)letter.Character)));
    }

    [Fact]
    public void HalfAnEmojiIsAnUnknownLetterAndEndsNoFrame()
    {
        _text.Value = "a\uD83Eb 🦎 \uDD8E";
        _layout.Build(_text, 1000, 1000);

        Assert.Equal(['a', 0xFFFD, 'b', ' ', 0x1F98E, ' ', 0xFFFD], _layout.Letters.ToArray().Select(letter => letter.Character));
    }

    [Fact]
    public void ATextThatMayShrinkFitsItsRoom()
    {
        (_text.Value, _text.SmallestFontSize) = ("A long name for a small button", 8);
        _layout.Build(_text, 120, 30);

        Assert.True(_layout.Size is { X: <= 120.1f, Y: <= 30 });
        Assert.InRange(_layout.Letters[0].Size, 8, 19);
    }

    [Fact]
    public void ATextThatFitsAtNoSizeGetsTheSmallest()
    {
        (_text.Value, _text.FontSize, _text.SmallestFontSize, _text.Wraps) = ("A long name for a small button", 26, 14, false);
        _layout.Build(_text, 20, 20);

        Assert.Equal(14, _layout.Letters[0].Size, 0.01f);
    }

    [Theory]
    [InlineData(200, "A long name, typed")]
    [InlineData(80, "A long na…")]
    [InlineData(63, "A long…")]
    [InlineData(5, "…")]
    public void WhatSomebodyTypedEndsInAnEllipsisWhereItFitsAtNoSize(float width, string expected)
    {
        (_text.Value, _text.SmallestFontSize, _text.Wraps, _text.HasTags) = ("A long name, typed", 14, false, false);
        _layout.Build(_text, width, 30);

        Assert.Equal([expected], Lines());
        Assert.InRange(_layout.Size.X, 0, Math.Max(width, 14));
    }

    [Fact]
    public void ATextThatMayShrinkKeepsItsWordsWhole()
    {
        (_text.Value, _text.SmallestFontSize) = ("incomprehensibilities", 8);
        _layout.Build(_text, 120, 1000);

        Assert.Equal(["incomprehensibilities"], Lines());
    }

    [Theory]
    [InlineData("Done", 200, 40, 30, 1)]
    [InlineData("Done", 60, 40, 23, 1)] // A line grows no further than its room,
    [InlineData("Not now", 84, 100, 21, 1)] // and is not broken for it.
    [InlineData("one two three four", 120, 110, 30, 3)]
    [InlineData("one two three four", 120, 50, 22, 2)]
    public void LettersThatWereScaledDownGrowBackWhereThereIsRoom(string value, float width, float height, float size, int lines)
    {
        _text.Value = value;
        _layout.Build(_text, width, height, legible: 30);

        Assert.Equal(size, _layout.Letters[0].Size, 1f);
        Assert.Equal(lines, _layout.Lines.Length);
    }

    [Fact]
    public void WhatWaitsToBeDrawnStillHasItsLettersWhenTheAtlasIsFull()
    {
        var atlas = new InterfaceAtlas();
        var letter = new byte[200 * 200 * 4];
        letter.AsSpan().Fill(77);
        atlas.Add(200, 200, letter);
        var (generation, found) = (atlas.Generation, -1);
        atlas.Renewing += () => found = atlas.Texture.Pixels.Count(static part => part == 77);
        var count = 1;
        for (; atlas.Generation == generation; count++) atlas.Add(200, 200, letter);

        Assert.Equal((count - 1) * letter.Length, found);
    }

    /// <summary>In large windows many pictures are large. Each time that the atlas is full, a frame of the fight takes longer.</summary>
    [Fact]
    public void LettersBesideLargePicturesWasteNoRoom()
    {
        var (atlas, pixels) = (new InterfaceAtlas(), new byte[384 * 384 * 4]);
        var generation = atlas.Generation;
        for (var picture = 0; picture < 8; picture++)
        {
            atlas.Add(384, 384, pixels);
            for (var letter = 0; letter < 200; letter++) atlas.Add(20, 30, pixels);
        }

        Assert.Equal(generation, atlas.Generation);
    }

    [Fact]
    public void APictureThatIsShownMuchSmallerBlendsAllItsPixels()
    {
        var (atlas, stripes) = (new InterfaceAtlas(), new byte[16 * 16 * 4]);
        for (var pixel = 0; pixel < stripes.Length; pixel += 8) stripes.AsSpan(pixel, 4).Fill(200);
        atlas.Find(new Texture(16, 16, stripes) { HasMipmaps = false }, 4);

        Assert.Equal(4 * 4 * 4, atlas.Texture.Pixels.Count(static part => part == 100));
    }

    /// <summary>Else each icon on a screen would be a draw call of its own, without smaller copies.</summary>
    [Theory]
    [InlineData(48)]
    [InlineData(96)]
    public void TheAtlasTakesIconsAndShapesAsTheyAreRead(int dots)
    {
        var drawing = Encoding.UTF8.GetBytes($"""<svg viewBox="0 0 {dots} {dots}"><path d="M0 0H9V9Z"/></svg>""");

        Assert.NotNull(new InterfaceAtlas().Find(VectorPicture.Read(drawing), 1));
    }

    /// <summary>Where a picture ends within a pixel of the screen, some of what lies beside it in the atlas comes along.</summary>
    [Fact]
    public void NothingDarkLiesBesideAPicture()
    {
        var (atlas, white) = (new InterfaceAtlas(), new byte[8 * 8 * 4]);
        white.AsSpan().Fill(255);
        atlas.Add(8, 8, white);

        var colors = atlas.Texture.Pixels.Take(16 * 4 * atlas.Texture.Width).Where(static (_, part) => part % 4 < 3);
        Assert.DoesNotContain(colors, static part => part < 255);
    }

    [Theory]
    [InlineData(FillMethod.Radial360, 2, true, 0, 0.5f, 1)]
    [InlineData(FillMethod.Radial360, 2, true, 90, 1, 0.5f)]
    [InlineData(FillMethod.Radial360, 0, false, 45, 1, 0)]
    [InlineData(FillMethod.Radial180, 0, true, 0, 0, 0)]
    [InlineData(FillMethod.Radial180, 0, true, 90, 0.5f, 1)]
    [InlineData(FillMethod.Radial180, 0, true, 180, 1, 0)]
    [InlineData(FillMethod.Radial90, 0, true, 0, 0, 1)]
    [InlineData(FillMethod.Radial90, 0, true, 90, 1, 0)]
    [InlineData(FillMethod.Radial90, 2, false, 90, 1, 0)]
    public void ARadialFillSweepsFromItsOrigin(FillMethod method, int origin, bool isClockwise, float angle, float x, float y)
    {
        var edge = RadialFill.Of(method, origin, isClockwise).EdgeAt(angle);

        Assert.True(Vector2.Distance(edge, new Vector2(x, y)) < 0.001f, $"{edge}");
    }

    /// <summary>
    /// New letters at each size would take too long. Those that are there are stretched, or they would only drift apart, or run together.
    /// </summary>
    [Fact]
    public void LettersGrowWithATextThatFliesAtTheViewerAndNarrowWithOneThatUnfolds()
    {
        var canvas = new SceneObject("Canvas").AddComponent<RectTransform>();
        canvas.AddComponent<Canvas>();
        _text.Transform.SetParent(canvas, false);
        _text.Value = "M";
        var device = new RecordingDevice();
        var painter = new CanvasPainter(_runtime, device);
        var standing = Draw(Vector3.One);

        Assert.Equal(3 * standing, Draw(new(3)), 0.01f);
        Assert.Equal(standing / 2, Draw(new(0.5f, 1, 1)), 0.01f);

        float Draw(Vector3 scale)
        {
            _text.Transform.LocalScale = scale;
            _runtime.Step(0.02);
            painter.Draw(1);
            return device.Quads.Max(static corner => corner.Position.X) - device.Quads.Min(static corner => corner.Position.X);
        }
    }

    private string[] Lines()
    {
        var lines = new List<string>();
        foreach (var line in _layout.Lines)
            lines.Add(string.Concat(_layout.Letters.Slice(line.First, line.Count).ToArray().Select(letter => (char)letter.Character)));
        return [.. lines];
    }
}
