using System.Numerics;
using Engine;

namespace Client.Battle.Overlays;

/// <summary>Shows a creature's photo so that it covers the whole frame, with the head in it.</summary>
public sealed class CreaturePhoto : Component
{
    [Authored]
    private RawImage _image = null!;

    /// <summary>Which part of a photo that is too wide stays: 0 its left end, 1 its right.</summary>
    [Authored]
    private float _focus = 1;

    /// <summary>More than 1 comes nearer.</summary>
    [Authored]
    private float _zoom = 1;

    /// <summary>Where a near view looks: 0 down, 1 up.</summary>
    [Authored]
    private float _height = 1;

    public void Show(Texture? texture)
    {
        _image.Enabled = texture is not null;
        _image.Texture = texture;
        if (texture is null || _image.Rect is not { Height: > 0 } rect) return;
        var aspect = rect.Width / rect.Height * texture.Height / texture.Width;
        var (width, height) = aspect < 1 ? (aspect / _zoom, 1 / _zoom) : (1 / _zoom, 1 / aspect / _zoom);
        _image.Part = new Vector4((1 - width) * _focus, (1 - height) * _height, width, height);
    }
}
