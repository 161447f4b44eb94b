using System.Numerics;

namespace Engine;

/// <summary>Lets the shadows of clouds wander over everything that the sun lights.</summary>
public sealed class CloudShadowsController : Component
{
    public const string ShaderFeatureKeyword = "_CLOUDSHADOWS_OFF";

    private static readonly int KeywordId = NameId.Of(ShaderFeatureKeyword);
    private static readonly int TextureShaderId = NameId.Of("_CloudOcclusion");
    private static readonly int OffsetShaderId = NameId.Of("_CloudOcclusionUV");
    private static readonly int SettingsShaderId = NameId.Of("_CloudOcclusionSettings");

    /// <summary>In widths of the picture, without the whole ones: a sum that only grew would stand still after days.</summary>
    private Vector2 _moved;

    [Authored]
    private Texture? _cloudShadowsTexture = null;

    /// <summary>Seconds in which the picture moves by its own width.</summary>
    [Authored]
    private float _speed = 60;

    /// <summary>Metres that the picture covers.</summary>
    [Authored]
    private float _scale = 200;

    [Authored]
    private Vector2 _direction = Vector2.One;

    /// <summary>The share of the sun where the picture is white.</summary>
    [Authored]
    private float _maxValue = 1;

    /// <summary>The share of the sun where the picture is black.</summary>
    [Authored]
    private float _minValue = 0.9f;

    /// <summary>The picture lies there once and is not repeated.</summary>
    [Authored]
    private bool _projectorMode = false;

    protected override void OnEnabled()
    {
        Runtime.Graphics.GlobalKeywords[KeywordId] = MathF.Abs(_minValue - 1) < 0.001f && MathF.Abs(_maxValue - 1) < 0.001f;
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        if (_speed > 0.001f && _direction.Length() > 0.00001f) _moved += Vector2.Normalize(_direction) * (Clock.DeltaTime / _speed);
        _moved -= new Vector2(MathF.Floor(_moved.X), MathF.Floor(_moved.Y));
        var worldOffset = -new Vector2(Transform.Position.X, Transform.Position.Z) / _scale;
        var offset = _moved + worldOffset + new Vector2(0.5f);
        var graphics = Runtime.Graphics;
        graphics.GlobalTextures[TextureShaderId] = _cloudShadowsTexture;
        graphics.GlobalValues[OffsetShaderId] = new Vector4(1 / _scale, 1 / _scale, offset.X, offset.Y);
        graphics.GlobalValues[SettingsShaderId] = new Vector4(_minValue, _maxValue, 0, 0);
        _cloudShadowsTexture?.Repeats = !_projectorMode;
    }

    protected override void OnDisabled()
    {
        var graphics = Runtime.Graphics;
        graphics.GlobalKeywords[KeywordId] = true;
        graphics.GlobalTextures[TextureShaderId] = null;
        graphics.GlobalValues[SettingsShaderId] = new Vector4(1, 1, 0, 0);
    }
}
