using Engine;
using Tharn.Net.Gameplay;

namespace Client.Creatures;

/// <summary>
/// The colours of the two sides as the player sees them: his own is always blue, the other orange. Shapes tell them apart too.
/// </summary>
public static class SideColors
{
    private static readonly Color TidePaint = Color.FromBytes(0x12, 0x4F, 0xC4);
    private static readonly Color TideLight = Color.FromBytes(0x3A, 0xA0, 0xFF);
    private static readonly Color EmberPaint = Color.FromBytes(0xE4, 0x56, 0x0C);
    private static readonly Color EmberLight = Color.FromBytes(0xFF, 0x7A, 0x1C);
    private static readonly Color NobodyPaint = Color.FromBytes(0x8E, 0x8E, 0x84);
    private static readonly Color NobodyLight = Color.FromBytes(0xD8, 0xDC, 0xD0);

    /// <summary>For surfaces under the sun.</summary>
    public static Color Paint(bool isOwn) => isOwn ? TidePaint : EmberPaint;

    public static Color Paint(TowerColorState owner) => owner switch
    {
        TowerColorState.Ally => TidePaint,
        TowerColorState.Enemy => EmberPaint,
        _ => NobodyPaint,
    };

    /// <summary>For what shines by itself.</summary>
    public static Color Light(bool isOwn) => isOwn ? TideLight : EmberLight;

    public static Color Light(TowerColorState owner) => owner switch
    {
        TowerColorState.Ally => TideLight,
        TowerColorState.Enemy => EmberLight,
        _ => NobodyLight,
    };
}
