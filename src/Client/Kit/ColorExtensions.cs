using Engine;

namespace Client.Kit;

/// <summary>
/// For code that sets the alpha of colours and of pictures in one way; the game itself uses <see cref="Color.WithAlpha"/> and
/// <see cref="Graphic.Alpha"/>.
/// </summary>
public static class ColorExtensions
{
    public static Color SetAlpha(this Color color, float alpha) => color.WithAlpha(alpha);

    public static void SetAlpha(this Graphic image, float alpha) => image.Alpha = alpha;
}
