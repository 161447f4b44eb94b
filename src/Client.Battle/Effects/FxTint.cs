using Client.Creatures;
using Engine;

namespace Client.Battle;

/// <summary>
/// Colours all that one renderer of an effect draws, also the particles that already fly. The first tint allocates: give one when the
/// effect is made.
/// </summary>
public static class FxTint
{
    private static readonly int ColorId = NameId.Of("_Color");

    /// <summary>The enemy's light would glow yellow over sand, so it is his darker paint.</summary>
    public static Color Of(bool isOwn) => isOwn ? SideColors.Light(true) : SideColors.Paint(false);

    public static void Tint(this Renderer renderer, Color color) =>
        (renderer.PropertyBlock ??= new PropertySet()).SetVector(ColorId, color.WithAlpha(1).ToVector() * color.A);
}
