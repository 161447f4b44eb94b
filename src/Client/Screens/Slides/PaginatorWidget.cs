/*
 * Draws a dot in one of two looks, colour and size together, which Look picks for both the
 * immediate change and the gradual one.
 */
using System.Numerics;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>The dot of one slide.</summary>
public sealed class PaginatorWidget : PoolObject
{
    public const string Template = "paginator.prefab";

    [Authored]
    private Image _image = null!;

    [Authored]
    private Color _onColor = Color.White;

    [Authored]
    private Color _offColor = Color.White;

    [Authored]
    private Vector2 _onSize = new(42);

    [Authored]
    private Vector2 _offSize = new(28);

    public void SetSelected(bool selected) => (_image.Color, _image.Rect!.SizeDelta) = Look(selected);

    /// <summary>Adds the change to a sequence.</summary>
    public void Fade(Sequence sequence, bool selected, float seconds)
    {
        // Only the end values are given here. SlideRow settles the dots with SetSelected before it
        // fades, so the change starts from a full look.
        var (color, size) = Look(selected);
        sequence.Color(_image, color, seconds).With.Size(_image.Rect!, size, seconds);
    }

    private (Color, Vector2) Look(bool selected) => selected ? (_onColor, _onSize) : (_offColor, _offSize);
}
