using System.Globalization;
using System.Numerics;
using System.Text;
using System.Xml;

namespace Engine;

/// <summary>
/// Draws simple SVG files (filled paths, one colour) as white pictures whose alpha is their shape, to be tinted where they are shown.
/// <c>filter="blur(9px)"</c> on the root makes the whole drawing soft.
/// </summary>
public static class VectorPicture
{
    /// <summary>Sub-rows for each row of pixels; along a row the cover is exact.</summary>
    private const int SubRows = 5;

    /// <summary>Width and height of the largest icons and shapes, in dots.</summary>
    private const int SmallDrawing = 96;

    /// <param name="density">Pixels for each dot of the drawing. Without it small drawings get more: they are also shown large.</param>
    /// <exception cref="FormatException">The file holds something that this reader does not draw.</exception>
    public static Texture Read(ReadOnlySpan<byte> data, float? density = null)
    {
        var document = new XmlDocument();
        document.LoadXml(Encoding.UTF8.GetString(data));
        var root = document.DocumentElement!;
        var box = Array.ConvertAll(root.GetAttribute("viewBox").Split(' ', StringSplitOptions.RemoveEmptyEntries), Number);
        if (box.Length != 4) throw new FormatException("A drawing needs a viewBox of four numbers.");
        var filter = root.GetAttribute("filter");
        // A blurred one can be stretched.
        var fineness = density ?? (MathF.Max(box[2], box[3]) <= SmallDrawing && filter.Length == 0 ? 4 : 2);
        var (width, height) = ((int)MathF.Ceiling(box[2] * fineness), (int)MathF.Ceiling(box[3] * fineness));
        var cover = new float[width * height];
        foreach (XmlElement path in document.GetElementsByTagName("path"))
        {
            var outline = new Outline(new Vector2(box[0], box[1]), fineness);
            outline.Read(path.GetAttribute("d"));
            Fill(outline.Edges, cover, width, height);
        }

        if (filter.Length > 0)
        {
            if (filter.Split("blur(") is not ["", var rest] || rest.Split("px)") is not [var dots, ""])
                throw new FormatException($"The filter \"{filter}\" is no blur.");
            var spread = Number(dots) * fineness;
            cover = BlurAndTranspose(BlurAndTranspose(cover, width, height, spread), height, width, spread);
        }

        var pixels = new byte[width * height * 4];
        for (var index = 0; index < cover.Length; index++)
        {
            // Drawings count rows from above.
            var at = ((((height - 1 - (index / width)) * width) + (index % width)) * 4) + 3;
            pixels[at - 3] = pixels[at - 2] = pixels[at - 1] = 255;
            pixels[at] = (byte)(Math.Clamp(cover[index], 0, 1) * 255);
        }

        return new Texture(width, height, pixels) { HasMipmaps = false, Density = fineness, IsOnlyDrawn = true };
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>Blurs along the rows; beyond its border a row goes on as it ends.</summary>
    /// <param name="spread">The standard deviation, in pixels.</param>
    private static float[] BlurAndTranspose(float[] cover, int width, int height, float spread)
    {
        var reach = (int)(3 * spread);
        var weights = new float[(2 * reach) + 1];
        for (var away = -reach; away <= reach; away++)
            weights[reach + away] = away == 0 ? 1 : MathF.Exp(-away * away / (2 * spread * spread));
        var (blurred, total) = (new float[cover.Length], weights.Sum());
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var sum = 0f;
                for (var away = -reach; away <= reach; away++)
                    sum += weights[reach + away] * cover[(y * width) + Math.Clamp(x + away, 0, width - 1)];
                blurred[(x * height) + y] = sum / total;
            }
        }

        return blurred;
    }

    /// <summary>By the even-odd rule: what lies between the first and second crossing is inside, and so on.</summary>
    private static void Fill(List<(Vector2 From, Vector2 To)> edges, float[] cover, int width, int height)
    {
        var crossings = new List<float>();
        for (var subRow = 0; subRow < height * SubRows; subRow++)
        {
            var y = (subRow + 0.5f) / SubRows;
            crossings.Clear();
            foreach (var (from, to) in edges)
            {
                if (from.Y <= y == to.Y <= y) continue;
                crossings.Add(from.X + ((to.X - from.X) * (y - from.Y) / (to.Y - from.Y)));
            }

            crossings.Sort();
            var row = cover.AsSpan(subRow / SubRows * width, width);
            for (var pair = 0; pair + 1 < crossings.Count; pair += 2) Cover(row, crossings[pair], crossings[pair + 1]);
        }
    }

    private static void Cover(Span<float> row, float from, float to)
    {
        (from, to) = (Math.Clamp(from, 0, row.Length), Math.Clamp(to, 0, row.Length));
        for (var x = (int)from; x < to; x++) row[x] += (MathF.Min(to, x + 1) - MathF.Max(from, x)) / SubRows;
    }

    /// <summary>A path as straight edges.</summary>
    private sealed class Outline(Vector2 origin, float scale)
    {
        private const int CurveParts = 8;

        private Vector2 _start;
        private Vector2 _at;

        public List<(Vector2 From, Vector2 To)> Edges { get; } = [];

        public void Read(string path)
        {
            var place = 0;
            var command = ' ';
            while (TrySkip(path, ref place))
            {
                if (char.IsAsciiLetter(path[place])) command = path[place++];
                var isRelative = char.IsLower(command);
                var from = isRelative ? _at : Vector2.Zero;
                switch (char.ToUpperInvariant(command))
                {
                    case 'M':
                        Close();
                        _start = _at = from + Point(path, ref place);
                        // Further pairs are lines.
                        command = isRelative ? 'l' : 'L';
                        break;
                    case 'L': LineTo(from + Point(path, ref place)); break;
                    case 'H': LineTo(_at with { X = from.X + Next(path, ref place) }); break;
                    case 'V': LineTo(_at with { Y = from.Y + Next(path, ref place) }); break;
                    case 'Q':
                        var bend = from + Point(path, ref place);
                        CurveTo(bend, bend, from + Point(path, ref place), isQuadratic: true);
                        break;
                    case 'C':
                        var first = from + Point(path, ref place);
                        CurveTo(first, from + Point(path, ref place), from + Point(path, ref place), isQuadratic: false);
                        break;
                    case 'A':
                        var (radius, _, isLarge, isClockwise) = (Point(path, ref place), Next(path, ref place), Next(path, ref place) != 0,
                            Next(path, ref place) != 0);
                        ArcTo(radius.X, isLarge, isClockwise, from + Point(path, ref place));
                        break;
                    case 'Z': Close(); break;
                    default: throw new FormatException($"A path has the unknown command '{command}'.");
                }
            }

            Close();
        }

        private static bool TrySkip(string path, ref int place)
        {
            while (place < path.Length && (char.IsWhiteSpace(path[place]) || path[place] == ',')) place++;
            return place < path.Length;
        }

        private static Vector2 Point(string path, ref int place)
        {
            var x = Next(path, ref place);
            return new Vector2(x, Next(path, ref place));
        }

        private static float Next(string path, ref int place)
        {
            TrySkip(path, ref place);
            var (start, hasDot) = (place, false);
            for (; place < path.Length; place++)
            {
                var character = path[place];
                var isSign = character is '-' or '+' && (place == start || path[place - 1] is 'e' or 'E');
                if (!char.IsAsciiDigit(character) && !isSign && character is not ('e' or 'E') && (character != '.' || hasDot)) break;
                hasDot |= character == '.';
            }

            return Number(path[start..place]);
        }

        private void LineTo(Vector2 to)
        {
            Edges.Add(((_at - origin) * scale, (to - origin) * scale));
            _at = to;
        }

        private void Close()
        {
            if (_at != _start) LineTo(_start);
        }

        private void CurveTo(Vector2 first, Vector2 second, Vector2 to, bool isQuadratic)
        {
            var from = _at;
            for (var part = 1; part <= CurveParts; part++)
            {
                var t = part / (float)CurveParts;
                var (a, b, c) = (Vector2.Lerp(from, first, t), Vector2.Lerp(first, second, t), Vector2.Lerp(second, to, t));
                LineTo(isQuadratic ? Vector2.Lerp(a, c, t) : Vector2.Lerp(Vector2.Lerp(a, b, t), Vector2.Lerp(b, c, t), t));
            }
        }

        private void ArcTo(float radius, bool isLarge, bool isClockwise, Vector2 to)
        {
            var (from, half) = (_at, (to - _at) / 2);
            radius = MathF.Max(radius, half.Length());
            var away = MathF.Sqrt(MathF.Max(0, (radius * radius) - half.LengthSquared()));
            var side = Vector2.Normalize(new Vector2(-half.Y, half.X)) * (isLarge == isClockwise ? -away : away);
            var centre = from + half + side;
            var start = MathF.Atan2(from.Y - centre.Y, from.X - centre.X);
            var sweep = MathF.Atan2(to.Y - centre.Y, to.X - centre.X) - start;
            if (isClockwise && sweep < 0) sweep += MathF.Tau;
            if (!isClockwise && sweep > 0) sweep -= MathF.Tau;
            // Nowhere further from the arc than an eighth of a pixel.
            var parts = 1 + (int)(MathF.Abs(sweep) * MathF.Sqrt(radius * scale));
            for (var part = 1; part < parts; part++)
            {
                var (sine, cosine) = MathF.SinCos(start + (sweep * part / parts));
                LineTo(centre + (new Vector2(cosine, sine) * radius));
            }

            LineTo(to);
        }
    }
}
