using Client.Texts;
using Engine;
using Tharn.Common.Logger;

namespace Client.View;

public sealed class ColorStyleComponent : BaseStyleComponent<Color, ColorStyle>
{
    [Authored]
    private Graphic? _graphic;

    private Graphic Target => _graphic ??= GetComponent<Graphic>()!;

    public override void ApplyStyle(Color value) => Target.Color = value;

    public override Sequence To(int subStyleId, float duration) => To(Sequence.New(), subStyleId, duration);

    /// <summary>The same way as a step of the given sequence.</summary>
    public Sequence To(Sequence sequence, int subStyleId, float duration) => sequence.Color(Target, Style!.Values[subStyleId], duration);
}

/// <summary>Colours the mesh on its object; the material becomes the object's own.</summary>
public sealed class Color3DStyleComponent : BaseStyleComponent<Color, ColorStyle>
{
    private static readonly int BaseColor = NameId.Of("_BaseColor");

    private Material? OwnMaterial => GetComponent<Renderer>()?.Material;

    public override void ApplyStyle(Color value) => SetMaterialColor(value);

    public override Sequence? To(int subStyleId, float duration) =>
        OwnMaterial is { } material ? Sequence.New().Color(material, ColorOf(material), Style!.Values[subStyleId], duration) : null;

    private static int ColorOf(Material material) => material.Properties.Has(BaseColor) ? BaseColor : Material.ColorId;

    private void SetMaterialColor(Color color)
    {
        if (OwnMaterial is { } material) material.Properties.SetColor(ColorOf(material), color);
    }
}

/// <summary>Colours those parts of a grown model that take their owner's colour.</summary>
public sealed class ModelColorStyleComponent : BaseStyleComponent<Color, ColorStyle>
{
    public override void ApplyStyle(Color value) => GetComponent<ModelInstance>()?.SetTeam(value);
}

public sealed class ParticleColorStyleComponent : BaseStyleComponent<Color, ColorStyle>
{
    [Authored]
    private ParticleSystem? _particleSystem;

    public override void ApplyStyle(Color value) => _particleSystem!.StartColor = value;
}

public sealed class ButtonStyleComponent : BaseStyleComponent<ControlColors, ButtonStyle>
{
    [Authored]
    private Control? _button;

    public override void ApplyStyle(ControlColors value) => (_button ??= GetComponent<Control>()!).Colors = value;
}

public sealed class LocalizationStyleComponent : BaseStyleComponent<LocalKey, LocalizationStyle>
{
    [Authored]
    private Text? _text;

    public override void ApplyStyle(LocalKey value)
    {
        try
        {
            (_text ??= GetComponent<Text>()).Localize(value.Key);
        }
        catch (Exception)
        {
            Log.Error($"Can't apply localization style {value}");
        }
    }
}

public sealed class SpriteStyleComponent : BaseStyleComponent<SpriteSettings, SpriteStyle>
{
    [Authored]
    private Image? _graphic;

    public override void ApplyStyle(SpriteSettings value) => (_graphic ??= GetComponent<Image>()!).Sprite = value.Sprite;
}

/// <summary>A sign in its own colour: both have the same name.</summary>
public sealed class SignStyleComponent : BaseStyleComponent
{
    [Authored]
    private SpriteStyleComponent _sign = null!;

    [Authored]
    private ColorStyleComponent _color = null!;

    public override IReadOnlyList<string> Names => _sign.Names;

    public override void ApplyStyle(string subStyleName)
    {
        _sign.ApplyStyle(subStyleName);
        _color.ApplyStyle(subStyleName);
    }

    public override void ApplyStyle(int subStyleId) => ApplyStyle(Names[subStyleId]);
}

public sealed class TextStyleComponent : BaseStyleComponent<TextSetting, TextStyle>
{
    [Authored]
    private Text? _text;

    public override void ApplyStyle(TextSetting value)
    {
        var text = _text ??= GetComponent<Text>()!;
        (text.Font, text.Material, text.FontSize, text.LineSpacing) = (value.Font, value.FontMaterial, value.FontSize, value.LineSpacing);
    }
}
