using Engine;

namespace Client.Battle;

/// <summary>Colours all that one renderer of an effect draws, also the particles that already fly.</summary>
public static class FxTint
{
    private static readonly int ColorId = NameId.Of("_Color");

    public static void Tint(this Renderer renderer, Color color) =>
        (renderer.PropertyBlock ??= new PropertySet()).SetVector(ColorId, color.WithAlpha(1).ToVector() * color.A);
}
