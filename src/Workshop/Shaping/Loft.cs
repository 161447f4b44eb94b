namespace Workshop;

/// <summary>A bent, swelling tube with oval cross-sections: the only muscle that creatures are made of.</summary>
public sealed class Loft
{
    private readonly Ring[] _rings;
    private readonly int _ringsPerSpan;
    private readonly Axis _axis;
    private readonly Vector3 _middle;
    private readonly float _reach;
    private readonly Vector3 _box;
    private readonly Vector3 _half;
    private readonly float _thick;

    /// <param name="control">The cross-sections between which the tube runs smoothly.</param>
    /// <param name="ringsPerSpan">How finely it bends between two of them.</param>
    public Loft(Ring[] control, int ringsPerSpan)
    {
        _ringsPerSpan = ringsPerSpan;
        Spans = control.Length - 1;
        _rings = new Ring[(Spans * ringsPerSpan) + 1];
        Vector3 min = new(float.MaxValue), max = new(float.MinValue), first = min, last = max;
        for (var index = 0; index < _rings.Length; index++)
        {
            var span = Math.Min(index / ringsPerSpan, Spans - 1);
            var ring = _rings[index] = Ring.Between(
                control[Math.Max(span - 1, 0)], control[span], control[span + 1], control[Math.Min(span + 2, Spans)],
                (index / (float)ringsPerSpan) - span);
            min = Vector3.Min(min, ring.At - new Vector3(ring.Reach));
            max = Vector3.Max(max, ring.At + new Vector3(ring.Reach));
            (first, last) = (Vector3.Min(first, ring.At), Vector3.Max(last, ring.At));
            _thick = MathF.Max(_thick, ring.Reach);
        }

        _axis = new Axis(Array.ConvertAll(_rings, ring => ring.At));
        _middle = (min + max) / 2;
        _reach = (max - min).Length() / 2;
        (_box, _half) = ((first + last) / 2, (last - first) / 2);
    }

    /// <summary>Over 0 makes sections pear-shaped: broad below, narrow above.</summary>
    public float Pear { get; init; }

    public int Spans { get; }

    /// <summary>An oval piece of flesh.</summary>
    public static Loft Lump(Vector3 at, Vector3 size)
    {
        return new Loft([Section(-0.8f, 0.5f), Section(-0.4f, 0.88f), Section(0, 1), Section(0.4f, 0.88f), Section(0.8f, 0.5f)], 2);

        Ring Section(float along, float share) => new(
            at + new Vector3(0, 0, along * size.Z), Vector3.UnitX, Vector3.UnitY, size.X * share, size.Y * share, size.Y * share);
    }

    /// <summary>A round strand through three points.</summary>
    public static Loft Strand(Vector3 from, float girth, Vector3 middle, float middleGirth, Vector3 to, float endGirth)
    {
        var along = Vector3.Normalize(to - from);
        var side = Vector3.Normalize(Vector3.Cross(MathF.Abs(along.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitZ, along));
        var up = Vector3.Cross(along, side);
        return new Loft([Section(from, girth), Section(middle, middleGirth), Section(to, endGirth)], 4);

        Ring Section(Vector3 at, float radius) => new(at, side, up, radius, radius, radius);
    }

    public Ring At(float span)
    {
        var place = Math.Clamp(span, 0, Spans) * _ringsPerSpan;
        var index = Math.Min((int)place, _rings.Length - 2);
        return Ring.Mix(_rings[index], _rings[index + 1], place - index);
    }

    /// <summary>A lower bound that costs nothing; lets callers skip parts that cannot matter.</summary>
    public float AtLeast(Vector3 point) => (point - _middle).Length() - _reach;

    /// <summary>The box around its middle line, and how far its skin is from that line at most.</summary>
    public (Vector3 Middle, Vector3 Half, float Thick) Envelope => (_box, _half, _thick * (1 + Pear));

    public float Distance(Vector3 point) => Distance(point, out _, out _);

    /// <param name="point">Where to measure.</param>
    /// <param name="span">Where along the tube the nearest place is, counted in control rings.</param>
    /// <param name="height">-1 at the underside, 1 at the top of the section.</param>
    public float Distance(Vector3 point, out float span, out float height)
    {
        var (at, share) = _axis.Nearest(point);
        ref readonly var a = ref _rings[at];
        ref readonly var b = ref _rings[at + 1];
        var away = point - Vector3.Lerp(a.At, b.At, share);
        var x = Vector3.Dot(away, Vector3.Lerp(a.Side, b.Side, share));
        var y = Vector3.Dot(away, Vector3.Lerp(a.Up, b.Up, share));
        var tall = y > 0 ? Solids.Mix(a.High, b.High, share) : Solids.Mix(a.Low, b.Low, share);
        span = (at + share) / _ringsPerSpan;
        height = y / tall;
        var wide = Solids.Mix(a.Wide, b.Wide, share) * (1 - (Pear * Math.Clamp(height, -1, 1)));
        var end = MathF.Min(wide, tall);
        var beyond = MathF.Max(0, away.LengthSquared() - (x * x) - (y * y));
        var relative = MathF.Sqrt((x * x / (wide * wide)) + (y * y / (tall * tall)) + (beyond / (end * end)));
        var length = away.Length();
        return relative < 1e-3f ? -end : length - (length / relative);
    }

    /// <summary>A cross-section: half its width, and its extent above and below the middle.</summary>
    public readonly record struct Ring(Vector3 At, Vector3 Side, Vector3 Up, float Wide, float High, float Low)
    {
        public float Reach => MathF.Max(Wide, MathF.Max(High, Low));

        public static Ring Mix(in Ring a, in Ring b, float share) => new(
            Vector3.Lerp(a.At, b.At, share), Vector3.Normalize(Vector3.Lerp(a.Side, b.Side, share)),
            Vector3.Normalize(Vector3.Lerp(a.Up, b.Up, share)),
            Solids.Mix(a.Wide, b.Wide, share), Solids.Mix(a.High, b.High, share), Solids.Mix(a.Low, b.Low, share));

        /// <summary>Runs smoothly from b to c; a and d give the slopes.</summary>
        public static Ring Between(in Ring a, in Ring b, in Ring c, in Ring d, float t)
        {
            var (square, cube) = (t * t, t * t * t);
            Vector4 weights = new(
                ((2 * square) - cube - t) / 2, ((3 * cube) - (5 * square) + 2) / 2, ((4 * square) - (3 * cube) + t) / 2,
                (cube - square) / 2);
            return Mix(b, c, t) with
            {
                At = (a.At * weights.X) + (b.At * weights.Y) + (c.At * weights.Z) + (d.At * weights.W),
                Wide = Vector4.Dot(weights, new Vector4(a.Wide, b.Wide, c.Wide, d.Wide)),
                High = Vector4.Dot(weights, new Vector4(a.High, b.High, c.High, d.High)),
                Low = Vector4.Dot(weights, new Vector4(a.Low, b.Low, c.Low, d.Low)),
            };
        }
    }
}
