using System.Numerics;

namespace Engine;

/// <summary>How vectors, colours, curves and the like are written in content files.</summary>
internal static class ValueForms
{
    /// <summary>False where the type has no form here. <paramref name="wanted"/> says what the text should have been.</summary>
    public static bool TryRead(Type type, ContentNode node, out object? value, out string? wanted)
    {
        value = null;
        (bool IsKnown, object? Value, string Wanted) read = default;
        if (type == typeof(Vector2)) read = (true, Numbers(node, 2) is { } v ? new Vector2(v[0], v[1]) : null, "[x, y]");
        else if (type == typeof(Vector3)) read = (true, Numbers(node, 3) is { } v ? new Vector3(v[0], v[1], v[2]) : null, "[x, y, z]");
        else if (type == typeof(Vector4))
            read = (true, Numbers(node, 4) is { } v ? new Vector4(v[0], v[1], v[2], v[3]) : null, "four numbers");
        else if (type == typeof(Quaternion))
            read = (true, Numbers(node, 3) is { } v ? Rotations.FromEuler(v[0], v[1], v[2]) : null, "[pitch, yaw, roll]");
        else if (type == typeof(Color)) read = (true, ReadColor(node), "\"#RRGGBB\" or [red, green, blue]");
        else if (type == typeof(FloatRange)) read = (true, ReadRange(node), "a number or [least, most]");
        else if (type == typeof(Curve)) read = (true, ReadCurve(node), "[[time, value], …]");
        else if (type == typeof(Gradient)) read = (true, ReadGradient(node), "[[share, \"#colour\"], …]");
        value = read.Value;
        wanted = read.IsKnown && read.Value is null ? read.Wanted : null;
        return read.IsKnown;
    }

    public static Color? ReadColor(ContentNode node)
    {
        if (node.Kind == ContentKind.Text) return Color.TryParse(node.Text, out var color) ? color : null;
        if (Numbers(node, 4) is { } four) return new Color(four[0], four[1], four[2], four[3]);
        return Numbers(node, 3) is { } three ? new Color(three[0], three[1], three[2]) : null;
    }

    public static float[]? Numbers(ContentNode node, int count)
    {
        if (node.Kind != ContentKind.List || node.Items.Count != count) return null;
        var numbers = new float[count];
        for (var index = 0; index < count; index++)
        {
            if (!node.Items[index].TryNumber(out var number)) return null;
            numbers[index] = (float)number;
        }

        return numbers;
    }

    private static object? ReadRange(ContentNode node)
    {
        if (node.TryNumber(out var number)) return new FloatRange((float)number, (float)number);
        return Numbers(node, 2) is { } two ? new FloatRange(two[0], two[1]) : null;
    }

    private static Curve? ReadCurve(ContentNode node)
    {
        if (node.TryNumber(out var constant)) return Curve.Constant((float)constant);
        if (node.Kind != ContentKind.List) return null;
        var points = node.Items.Select(item => Numbers(item, 2)).ToArray();
        if (!points.Contains(null)) return Curve.Straight([.. points.Select(point => (point![0], point[1]))]);
        var keys = node.Items.Select(item => Numbers(item, 4)).ToArray();
        return keys.Contains(null) ? null : new Curve([.. keys.Select(key => new CurveKey(key![0], key[1], key[2], key[3]))]);
    }

    private static Gradient? ReadGradient(ContentNode node)
    {
        if (node.Kind == ContentKind.Text) return ReadColor(node) is { } constant ? Gradient.Constant(constant) : null;
        if (node.Kind != ContentKind.List) return null;
        var keys = new List<(float, Color)>();
        foreach (var item in node.Items)
        {
            if (item.Items.Count != 2 || !item.Items[0].TryNumber(out var time) || ReadColor(item.Items[1]) is not { } color) return null;
            keys.Add(((float)time, color));
        }

        return new Gradient([.. keys]);
    }
}
