using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Fills the picture, text or mesh beside it with a gradient of colours. Graphics with a shader of their own keep that.</summary>
public sealed class UIGradient : Component, IMaterialModifier, IMeshModifier
{
    public const int TextureWidth = 256;

    private const string PlainShader = "interface";

    private static readonly int GradientTexId = NameId.Of("_GradientTex");
    private static readonly int GradientPlaceId = NameId.Of("_GradientTex_ST");
    private static readonly int GradientAngleId = NameId.Of("_GradientAngle");
    private static readonly int[] MaskIds = Array.ConvertAll(
        ["_StencilComp", "_Stencil", "_StencilOp", "_StencilWriteMask", "_StencilReadMask", "_ColorMask"],
        (string name) => NameId.Of(name));

    private Vector2 _pivot = new(0.5f);
    private Graphic? _graphic;
    private Texture? _gradientTexture;
    private Material? _modifiedMaterial;

    [Authored]
    private Gradient _gradient = Gradient.Constant(Color.White);

    /// <summary>The gradient's middle is the pivot of the graphic.</summary>
    [Authored]
    private bool _bindToPivot = true;

    [Authored]
    private string _shader = "gradient";

    /// <summary>Degrees against the clock; at 0 it runs from left to right.</summary>
    [Authored]
    public float GradientAngle { get; set; }

    [Authored]
    public float GradientScale { get; set; } = 1;

    public Vector2 GradientPivot
    {
        get => _pivot;
        set => (_pivot, _bindToPivot) = (value, false);
    }

    public Graphic? Graphic => _graphic ??= SceneObject.GetComponentInParent<Graphic>();

    /// <summary>A place in a rectangle as one number, which travels to the shader as a corner's depth.</summary>
    public static float PackUV(float x, float y) => MathF.Floor(x * 100) + (y * 0.9f);

    public Material? GetMaterial(Material? material)
    {
        if (_modifiedMaterial is null && material is { Shader: not PlainShader }) return material;
        _modifiedMaterial ??= new Material(_shader);
        if (_bindToPivot && Graphic?.Rect is { } rect) _pivot = rect.Pivot;
        var properties = _modifiedMaterial.Properties;
        _modifiedMaterial.Color = material?.Color ?? Color.White;
        foreach (var id in MaskIds) properties.SetInt(id, material?.Properties.GetInt(id) ?? 0);
        properties.SetTexture(GradientTexId, _gradientTexture);
        properties.SetFloat(GradientAngleId, GradientAngle);
        properties.SetVector(GradientPlaceId, new Vector4(GradientScale, GradientScale, _pivot.X, _pivot.Y));
        return _modifiedMaterial;
    }

    public void Modify(List<UiVertex> vertices, List<int> triangles)
    {
        if (Graphic?.Rect is not { Width: > 0, Height: > 0 } rect) return;
        foreach (ref var vertex in CollectionsMarshal.AsSpan(vertices))
        {
            // What sticks out below would be read back as the top of the column before.
            var share = Vector2.Clamp((vertex.Position.AsVector2() - rect.Min) / rect.Size, Vector2.Zero, Vector2.One);
            vertex.Position = vertex.Position with { Z = PackUV(share.X, share.Y) };
        }
    }

    protected override void OnCreated()
    {
        var pixels = new uint[TextureWidth];
        for (var index = 0; index < TextureWidth; index++) pixels[index] = _gradient.Evaluate(index / (float)TextureWidth).ToBytes();
        _gradientTexture = new Texture(TextureWidth, 1, MemoryMarshal.AsBytes(pixels.AsSpan()).ToArray()) { HasMipmaps = false };
    }
}
