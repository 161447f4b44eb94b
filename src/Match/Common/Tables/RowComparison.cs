namespace Common.ECS;

/// <summary>How rows compare what a plain == is too strict for: floats within 0.01, arrays by their elements.</summary>
public static class RowComparison
{
    private const float Tolerance = 0.01f;

    public static bool Equal(float a, float b) => !(MathF.Abs(a - b) > Tolerance);

    public static bool Equal(Vector2 a, Vector2 b) => Equal(a.X, b.X) && Equal(a.Y, b.Y);

    public static bool Equal(Vector3 a, Vector3 b) => Equal(a.X, b.X) && Equal(a.Y, b.Y) && Equal(a.Z, b.Z);

    public static bool Equal(Quaternion a, Quaternion b) =>
        Equal(a.X, b.X) && Equal(a.Y, b.Y) && Equal(a.Z, b.Z) && Equal(a.W, b.W);

    public static bool Equal(uint[]? a, uint[]? b) =>
        a is null || b is null ? a == b : a.AsSpan().SequenceEqual(b);
}
