using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>
/// One texture with all letters and small pictures of the interface, so that most of it is drawn at once. Things come in when first
/// needed; when it is full, it starts anew.
/// </summary>
internal sealed class InterfaceAtlas
{
    private const int Side = 2048;
    private const int Gap = 2;
    private const int MostHalvings = 5;

    /// <summary>Width and height, in pixels: a shape of 96 dots, fine enough for the largest place that shows it.</summary>
    private const int LargestPicture = 384;

    private readonly byte[] _pixels = new byte[Side * Side * 4];

    /// <summary>Room for half of the largest picture, so that one that is seen for the first time in a fight allocates nothing.</summary>
    private readonly byte[] _half = new byte[LargestPicture / 2 * (LargestPicture / 2) * 4];
    private readonly Dictionary<(Texture Picture, int Halvings), Entry> _pictures = new(1024);

    /// <summary>
    /// Where the next thing goes, for heights of up to 3, 6, 12 … 3072: in one row, letters beside a large picture would waste its room.
    /// Most pictures are 96, 192 or 384 high and fill such a row.
    /// </summary>
    private readonly (int X, int Y)[] _rows = new (int, int)[BitOperations.Log2(Side)];
    private int _top;
    private int _firstChanged = Side;
    private int _endChanged;

    public InterfaceAtlas()
    {
        Texture = new Texture(Side, Side, _pixels) { Name = "Interface", HasMipmaps = false };
        StartAnew();
    }

    /// <summary>It is full and about to lose all it has: draw what still needs that.</summary>
    public event Action? Renewing;

    public Texture Texture { get; }

    /// <summary>Counts how often it started anew; places found before are gone then.</summary>
    public int Generation { get; private set; }

    /// <summary>A point of full white, for plain colours.</summary>
    public Vector2 White { get; private set; }

    /// <summary>False for a picture that is too large to share a texture, or that is shown at many sizes.</summary>
    public static bool Takes(Texture picture) =>
        picture is not RenderTexture && !picture.Repeats && !picture.HasMipmaps && HasRoomFor(picture);

    public static bool HasRoomFor(Texture picture) => Math.Max(picture.Width, picture.Height) <= LargestPicture;

    /// <summary>The place of a whole picture, or null for one that it does not take.</summary>
    /// <param name="shrink">
    /// How many pixels of the picture lie side by side on one of the screen. Some would be left out, and edges be steps, if there were
    /// no smaller copies.
    /// </param>
    public AtlasPlace? Find(Texture picture, float shrink)
    {
        if (!Takes(picture)) return null;
        // A button that grows a little under the pointer keeps its copy.
        var halvings = Math.Clamp((int)(MathF.Log2(shrink) + 0.1f), 0, MostHalvings);
        if (_pictures.TryGetValue((picture, halvings), out var known) && known.Version == picture.Version) return known.Place;
        var (width, height) = (picture.Width, picture.Height);
        ReadOnlySpan<byte> pixels = picture.Pixels;
        for (var done = 0; done < halvings && width % 2 == 0 && height % 2 == 0; done++)
        {
            var half = _half.AsSpan(0, pixels.Length / 4);
            Halve(pixels, width, half);
            (width, height) = (width / 2, height / 2);
            pixels = half;
        }

        var place = Add(width, height, pixels);
        _pictures[(picture, halvings)] = new Entry(place, picture.Version);
        return place;
    }

    /// <summary>Copies pixels (bottom row first) into a free place.</summary>
    public AtlasPlace Add(int width, int height, ReadOnlySpan<byte> pixels)
    {
        var doublings = BitOperations.Log2(BitOperations.RoundUpToPowerOf2((uint)(height + 2) / 3));
        var rowHeight = 3 << doublings;
        ref var next = ref _rows[doublings];
        if (next.X + width + Gap > Side)
        {
            if (_top + rowHeight + Gap > Side) StartAnew();
            next = (Gap, _top);
            _top += rowHeight + Gap;
        }

        var (x, y) = next;
        next.X += width + Gap;
        for (var row = 0; row < height; row++)
            pixels.Slice(row * width * 4, width * 4).CopyTo(_pixels.AsSpan((((y + row) * Side) + x) * 4));
        _firstChanged = Math.Min(_firstChanged, y);
        _endChanged = Math.Max(_endChanged, y + height);
        return new AtlasPlace(new Vector2(x, y) / Side, new Vector2(x + width, y + height) / Side);
    }

    /// <summary>Call before drawing: hands over the rows into which something came.</summary>
    public void Refresh(IGraphicsDevice device)
    {
        if (_firstChanged >= _endChanged) return;
        device.UpdateRows(Texture, _firstChanged, _endChanged);
        (_firstChanged, _endChanged) = (Side, 0);
    }

    /// <param name="half">May be the beginning of the same pixels.</param>
    private static void Halve(ReadOnlySpan<byte> pixels, int width, Span<byte> half)
    {
        var (row, to) = (width * 4, 0);
        for (var upper = 0; to < half.Length; upper += 2 * row)
        {
            for (var dot = upper; dot < upper + row; dot += 8)
            {
                for (var from = dot; from < dot + 4; from++)
                    half[to++] = (byte)((pixels[from] + pixels[from + 4] + pixels[from + row] + pixels[from + row + 4] + 2) / 4);
            }
        }
    }

    private void StartAnew()
    {
        Renewing?.Invoke();
        Generation++;
        _pictures.Clear();
        // Pictures and letters are white: between black ones they would have dark edges.
        MemoryMarshal.Cast<byte, uint>(_pixels.AsSpan()).Fill(0x00FFFFFF);
        (_firstChanged, _endChanged) = (0, Side);
        Array.Fill(_rows, (Side, 0));
        _top = Gap;
        Span<byte> white = stackalloc byte[4 * 4 * 4];
        white.Fill(255);
        var place = Add(4, 4, white);
        White = (place.Min + place.Max) / 2;
    }

    private readonly record struct Entry(AtlasPlace Place, int Version);
}

/// <summary>Corners in texture coordinates.</summary>
internal readonly record struct AtlasPlace(Vector2 Min, Vector2 Max);
