using Engine;

namespace Client.Effects;

public enum VfxState
{
    Disabled = 0,
    FadeIn = 1,
    Enabled = 2,
    FadeOut = 3,
}

/// <summary>
/// A named change of a model's look, such as a fade or an outline, as authored. Derived classes do more than drive one value.
/// </summary>
public class VfxScriptableSettings : Asset
{
    public string Id = "";

    /// <summary>Seconds.</summary>
    public float FadeInTime;

    /// <summary>Seconds.</summary>
    public float FadeOutTime;

    /// <summary>A pass of the shader that is on while the effect is.</summary>
    public string ShaderPass = "";

    /// <summary>A version of the shader that is on while the effect is.</summary>
    public string ShaderKeyword = "";

    /// <summary>Gets the progress, from 0 to 1.</summary>
    public string ShaderProperty = "";

    /// <summary>Lends its values when the effect sets in.</summary>
    public Material? OverrideMaterial;
    public VfxMaterialProperty[] OverrideMaterialProps = [];

    /// <summary>Effects that do whatever this one does.</summary>
    public VfxScriptableSettings[] Instances = [];

    public virtual VfxInstance CreateInstance() => new(this);
}

/// <summary>A group: its work is done by its instances.</summary>
public sealed class VfxComplexEffect : VfxScriptableSettings;

/// <summary>Plays curves over the model's material values.</summary>
public sealed class VfxAnimation : VfxScriptableSettings
{
    public VfxAnimationClip? FadeInAnim;
    public VfxAnimationClip? FadeOutAnim;
    public VfxAnimationClip? PlayAnim;

    public override VfxInstance CreateInstance() => new VfxAnimationInstance(this);
}

/// <summary>Changes how the model covers what lies behind it.</summary>
public sealed class VfxBlendSettings : VfxScriptableSettings
{
    public MaterialBlendMode Mode;
    public MaterialBlendMode DefaultMode;

    /// <summary>Does not hide what is drawn after it.</summary>
    public bool NoDepth;

    /// <summary>The progress from which on that holds.</summary>
    public float NoDepthPoint;

    public override VfxInstance CreateInstance() => new VfxBlendInstance(this);

    public enum MaterialBlendMode
    {
        Opaque = 0,
        Alpha = 1,
        Premultiply = 2,
        Additive = 3,
        Multiply = 4,
    }
}

/// <summary>Shows objects below the model that carry a <see cref="VfxChildMarker"/>.</summary>
public sealed class VfxChildMarkerEnableScriptableSettings : VfxScriptableSettings
{
    public string MarkerId = "";

    public override VfxInstance CreateInstance() => new VfxMarkerEnableInstance(this);
}

/// <summary>Puts copies of templates on the model, which end by themselves.</summary>
public sealed class VfxPrefabsScriptableSettings : VfxScriptableSettings
{
    public SceneObject? SpawnOnEnable;
    public SceneObject? SpawnOnDisable;

    public override VfxInstance CreateInstance() => new VfxPrefabInstance(this);
}

/// <summary>The effects that one kind of model can show.</summary>
public sealed class VfxDatabase : Asset
{
    [Authored]
    internal VfxScriptableSettings[] _effects = [];
}

/// <summary>An object that effects switch on and off by this name.</summary>
public sealed class VfxChildMarker : Component
{
    public string MarkerId = "";
}

public enum VfxPropertyType
{
    Float = 0,
    Color = 1,
    Vector = 2,
    Texture = 3,
}

/// <summary>A material value that an effect takes over from another material.</summary>
public sealed class VfxMaterialProperty
{
    private static readonly HashSet<string> SpecialNames =
    [
        "_SrcBlend", "_DstBlend", "_ZTest", "_ZWrite", "_CullMode", "_Cull",
        "_LobbySrcBlend", "_LobbyDstBlend", "_LobbyZTest", "_LobbyZWrite", "_LobbyCullMode", "_LobbyCull",
    ];

    [Authored]
    private string _name = "";

    [Authored]
    private VfxPropertyType _type = VfxPropertyType.Float;

    private int? _id;

    public VfxPropertyType Type => _type;

    /// <summary>-1 without a name.</summary>
    public int ShaderPropertyId => _id ??= _name.Length == 0 ? -1 : NameId.Of(_name);

    /// <summary>Says how to draw, not what: it belongs into the materials themselves.</summary>
    public bool IsSpecial => SpecialNames.Contains(_name);
}
