using Engine;

namespace Client.Battle;

/// <summary>Shows only a share of the image on its object, from the left, without stretching the corners of a sliced one.</summary>
public sealed class SlicedImageFiller : Component
{
    private Image? _graphics;

    public void Fill(float value)
    {
        _graphics ??= GetComponent<Image>();
        if (_graphics is not null) _graphics.FillAmount = value;
    }
}
