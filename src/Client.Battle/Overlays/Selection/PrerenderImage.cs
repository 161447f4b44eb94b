using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Shows a creature's photo so that it covers the whole frame, with the head in it.</summary>
public sealed class PrerenderImage : Component
{
    private Texture? _texture;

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

    /// <summary>Its own picture, for a photo maker to fill. <see cref="Show"/> it when that is done.</summary>
    public Texture Texture2D => _texture ??= new Texture { Name = "Photo" };

    public void Show(Texture? texture)
    {
        _image.Texture = texture;
        _image.Enabled = texture is { Width: > 0 };
        Frame();
    }

    protected override void OnCreated() => Show(_image.Texture);

    protected override void OnRectChanged() => Frame();

    private void Frame()
    {
        if (_image.Texture is not { Width: > 0 } texture || _image.Rect is not { Height: > 0 } rect) return;
        var aspect = rect.Width / rect.Height * texture.Height / texture.Width;
        var (width, height) = aspect < 1 ? (aspect / _zoom, 1 / _zoom) : (1 / _zoom, 1 / aspect / _zoom);
        _image.Part = new Vector4((1 - width) * _focus, (1 - height) * _height, width, height);
    }
}
