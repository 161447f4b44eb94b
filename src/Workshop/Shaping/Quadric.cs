/*
 * Keeps weighted squared distances to planes as the upper half of a symmetric four by four matrix,
 * so that merging two sets is mere addition. Thinner makes one value for each plane, adds them up
 * at the vertices, then reads the cheapest place from Minimum and the cost of a place from Error.
 */
namespace Workshop;

/// <summary>The sum of squared distances to a set of planes, as ten numbers.</summary>
internal struct Quadric
{
    private double _xx, _xy, _xz, _xw, _yy, _yz, _yw, _zz, _zw, _ww;

    /// <summary>
    /// The normal must have length 1, or the distances scale with it. Height 2, normal straight up
    /// and weight 3 give 3 * 3 * 3 = 27 as the error at height 5.
    /// </summary>
    public static Quadric Plane(Vector3 normal, Vector3 at, double weight)
    {
        double x = normal.X, y = normal.Y, z = normal.Z, w = -Vector3.Dot(normal, at);
        return new Quadric
        {
            _xx = x * x * weight, _xy = x * y * weight, _xz = x * z * weight, _xw = x * w * weight,
            _yy = y * y * weight, _yz = y * z * weight, _yw = y * w * weight,
            _zz = z * z * weight, _zw = z * w * weight, _ww = w * w * weight,
        };
    }

    public void Add(in Quadric other)
    {
        _xx += other._xx;
        _xy += other._xy;
        _xz += other._xz;
        _xw += other._xw;
        _yy += other._yy;
        _yz += other._yz;
        _yw += other._yw;
        _zz += other._zz;
        _zw += other._zw;
        _ww += other._ww;
    }

    public readonly double Error(Vector3 p) =>
        (_xx * p.X * p.X) + (_yy * p.Y * p.Y) + (_zz * p.Z * p.Z) + _ww
        + (2 * ((_xy * p.X * p.Y) + (_xz * p.X * p.Z) + (_yz * p.Y * p.Z) + (_xw * p.X) + (_yw * p.Y) + (_zw * p.Z)));

    /// <summary>The point nearest to all planes, unless they leave it undecided.</summary>
    public readonly bool Minimum(out Vector3 at)
    {
        // Cofactors of the symmetric matrix, to solve for the place where the error's slope is
        // zero.
        double a = (_yy * _zz) - (_yz * _yz), b = (_xz * _yz) - (_xy * _zz), c = (_xy * _yz) - (_xz * _yy);
        double d = (_xx * _zz) - (_xz * _xz), e = (_xy * _xz) - (_xx * _yz), f = (_xx * _yy) - (_xy * _xy);
        double determinant = (_xx * a) + (_xy * b) + (_xz * c), scale = _xx + _yy + _zz;
        at = default;
        // Both sides grow with the cube of the weights, so weight alone doesn't tip the test.
        // Planes that all run along one common line end here.
        if (Math.Abs(determinant) < 1e-4 * scale * scale * scale) return false;
        at = new Vector3(
            (float)(-((a * _xw) + (b * _yw) + (c * _zw)) / determinant),
            (float)(-((b * _xw) + (d * _yw) + (e * _zw)) / determinant),
            (float)(-((c * _xw) + (e * _yw) + (f * _zw)) / determinant));
        return true;
    }
}
