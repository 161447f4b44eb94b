using Engine;

namespace Workshop;

/// <summary>
/// Draws meshes into a picture without any graphics card: for icons, photos and minimaps that are made when the content is built.
/// Every pixel is the mean of several.
/// </summary>
internal sealed class Easel
{
    private readonly int _fineness;
    private readonly int _width;
    private readonly int _height;
    private readonly Matrix4x4 _view;
    private readonly float[] _depths;
    private readonly Sample[] _colors;

    /// <param name="width">Of the finished picture.</param>
    /// <param name="height">Of the finished picture.</param>
    /// <param name="view">From the world to the picture: x and y from -1 to 1, z growing with the distance.</param>
    /// <param name="fineness">Each pixel is the mean of so many in both directions.</param>
    public Easel(int width, int height, Matrix4x4 view, int fineness = 3)
    {
        (_fineness, _width, _height, _view) = (fineness, width * fineness, height * fineness, view);
        _depths = new float[_width * _height];
        Array.Fill(_depths, float.MaxValue);
        _colors = new Sample[_depths.Length];
    }

    /// <summary>A view from a point to another, as wide as the given angle in degrees.</summary>
    public static Matrix4x4 Camera(Vector3 from, Vector3 to, float angle, float aspect) =>
        Matrix4x4.CreateLookAtLeftHanded(from, to, Vector3.UnitY)
        * Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(angle * MathF.PI / 180, aspect, 0.1f, 500);

    /// <summary>Paints the background: a linear colour for each place of the picture, from -1 to 1.</summary>
    public void Fill(Func<Vector2, Vector3> paint) => Parallel.For(0, _height, row =>
    {
        for (var column = 0; column < _width; column++)
        {
            var place = new Vector2((column + 0.5f) / _width, (row + 0.5f) / _height);
            _colors[(row * _width) + column] = Sample.Of(new Vector4(paint((place * 2) - Vector2.One), 1));
        }
    });

    /// <param name="mesh">What to draw.</param>
    /// <param name="place">Where it stands.</param>
    /// <param name="shade">The linear colour of a spot, with its coverage; spots without any are left out.</param>
    public void Draw(Mesh mesh, Matrix4x4 place, Func<Spot, Vector4> shade)
    {
        var corners = new Vector4[mesh.Positions.Length];
        var toPicture = place * _view;
        for (var index = 0; index < corners.Length; index++)
            corners[index] = Vector4.Transform(new Vector4(mesh.Positions[index], 1), toPicture);
        // Each worker owns some rows, so that nobody waits for another.
        var bands = Environment.ProcessorCount * 2;
        Parallel.For(0, bands, band =>
        {
            var (low, high) = (_height * band / bands, _height * (band + 1) / bands);
            for (var corner = 0; corner + 2 < mesh.Triangles.Length; corner += 3)
                Fill(mesh, place, corners, mesh.Triangles.AsSpan(corner, 3), low, high, shade);
        });
    }

    /// <param name="finish">From linear light to the picture's colours.</param>
    public Texture Finish(Func<Vector3, Vector3> finish)
    {
        var (width, height) = (_width / _fineness, _height / _fineness);
        var pixels = new byte[width * height * 4];
        Parallel.For(0, height, row =>
        {
            for (var column = 0; column < width; column++)
            {
                var (color, cover) = (Vector3.Zero, 0f);
                for (var part = 0; part < _fineness * _fineness; part++)
                {
                    var at = _colors[(((row * _fineness) + (part / _fineness)) * _width) + (column * _fineness) + (part % _fineness)].Color;
                    color += finish(new Vector3(at.X, at.Y, at.Z)) * at.W;
                    cover += at.W;
                }

                if (cover > 0) Pixels.Set(pixels, (row * width) + column, color / cover, cover / (_fineness * _fineness));
            }
        });

        return new Texture(width, height, pixels) { HasMipmaps = false };
    }

    private void Fill(
        Mesh mesh, Matrix4x4 place, Vector4[] corners, ReadOnlySpan<int> triangle, int low, int high, Func<Spot, Vector4> shade)
    {
        var (a, b, c) = (corners[triangle[0]], corners[triangle[1]], corners[triangle[2]]);
        if (a.W <= 0.01f || b.W <= 0.01f || c.W <= 0.01f) return;
        var (p, q, r) = (ToPixel(a), ToPixel(b), ToPixel(c));
        var area = ((q.X - p.X) * (r.Y - p.Y)) - ((q.Y - p.Y) * (r.X - p.X));
        // Seen from outside, corners run clockwise; the picture's rows grow upwards.
        if (area >= 0) return;
        var (min, max) = (Vector2.Min(p, Vector2.Min(q, r)), Vector2.Max(p, Vector2.Max(q, r)));
        var (fromX, toX) = ((int)MathF.Max(0, min.X), (int)MathF.Min(_width - 1, max.X + 1));
        var (fromY, toY) = ((int)MathF.Max(low, min.Y), (int)MathF.Min(high - 1, max.Y + 1));
        for (var y = fromY; y <= toY; y++)
        {
            for (var x = fromX; x <= toX; x++)
            {
                var (toP, toQ) = (p - new Vector2(x + 0.5f, y + 0.5f), q - new Vector2(x + 0.5f, y + 0.5f));
                var toR = r - new Vector2(x + 0.5f, y + 0.5f);
                var shareP = ((toQ.X * toR.Y) - (toQ.Y * toR.X)) / area;
                var shareQ = ((toR.X * toP.Y) - (toR.Y * toP.X)) / area;
                var shareR = 1 - shareP - shareQ;
                if (shareP < 0 || shareQ < 0 || shareR < 0) continue;
                // Far corners count less than the picture's measures say.
                var shares = new Vector3(shareP / a.W, shareQ / b.W, shareR / c.W);
                shares /= shares.X + shares.Y + shares.Z;
                var depth = (a.Z / a.W * shareP) + (b.Z / b.W * shareQ) + (c.Z / c.W * shareR);
                var pixel = (y * _width) + x;
                if (depth >= _depths[pixel]) continue;
                var color = shade(new Spot(mesh, place, triangle[0], triangle[1], triangle[2], shares));
                if (color.W <= 0) continue;
                var below = _colors[pixel].Color;
                _colors[pixel] = Sample.Of(
                    color.W >= 1 || below.W <= 0 ? color : Vector4.Lerp(below, color, color.W) with { W = MathF.Max(below.W, color.W) });
                _depths[pixel] = depth;
            }
        }
    }

    private Vector2 ToPixel(Vector4 corner) => new(((corner.X / corner.W) + 1) / 2 * _width, ((corner.Y / corner.W) + 1) / 2 * _height);

    /// <summary>A linear colour at half precision: a minimap has nine million of them.</summary>
    private readonly record struct Sample(Half Red, Half Green, Half Blue, Half Cover)
    {
        public Vector4 Color => new((float)Red, (float)Green, (float)Blue, (float)Cover);

        public static Sample Of(Vector4 color) => new((Half)color.X, (Half)color.Y, (Half)color.Z, (Half)color.W);
    }
}

/// <summary>A place on a drawn triangle.</summary>
internal readonly record struct Spot(Mesh Mesh, Matrix4x4 Place, int A, int B, int C, Vector3 Shares)
{
    /// <summary>In the mesh's own space.</summary>
    public Vector3 Rest => Mix(Mesh.Positions);

    public Vector3 World => Vector3.Transform(Rest, Place);

    public Vector3 Normal => Vector3.Normalize(Vector3.TransformNormal(Mix(Mesh.Normals), Place));

    public Vector4 Color => Mix(Mesh.Colors);

    /// <summary>Hide, gloss, glow, openness to the sky.</summary>
    public Vector4 Surface => Mix(Mesh.Surfaces);

    private Vector3 Mix(Vector3[] channel) => (channel[A] * Shares.X) + (channel[B] * Shares.Y) + (channel[C] * Shares.Z);

    private Vector4 Mix(uint[] channel) => (Split(channel[A]) * Shares.X) + (Split(channel[B]) * Shares.Y) + (Split(channel[C]) * Shares.Z);

    private static Vector4 Split(uint packed) => new Vector4(packed & 255, packed >> 8 & 255, packed >> 16 & 255, packed >> 24) / 255;
}
