using System.Numerics;

namespace Engine;

/// <summary>Tints whatever lies below its object, more with every metre, as water does.</summary>
public sealed class WaterLine : Component
{
    private static readonly int WaterLineSettingsShaderId = NameId.Of("_WaterLineSettings");
    private static readonly int WaterLineColorShaderId = NameId.Of("_WaterLineColor");

    /// <summary>Metres down to where the tint is whole.</summary>
    [Authored]
    private float _depth = 10;

    [Authored]
    private Color _color = new(0, 0, 1);

    protected override void OnUpdate()
    {
        var values = Runtime.Graphics.GlobalValues;
        values[WaterLineSettingsShaderId] = new Vector4(1 / MathF.Max(_depth, 0.001f), Transform.Position.Y, 0, 0);
        values[WaterLineColorShaderId] = _color.ToVector();
    }
}
