using System.Numerics;
using Engine;
using Tharn.Common.Logger;

namespace Client.Effects;

/// <summary>
/// The one place where effects write how a model looks. Values that change all the time go into a block that all its renderers share;
/// how things are drawn goes into the materials, which become the model's own for that.
/// </summary>
public sealed class VfxRenderer : Component
{
    private static readonly int QueueOffsetId = NameId.Of("_QueueOffset");
    private static readonly int SkyLightId = NameId.Of("_SkyLight");
    private static readonly int GroundLightId = NameId.Of("_GroundLight");

    private static readonly string[] DefaultShaderPasses = ["LightweightForward", "ForwardLit", "ShadowCaster", "DepthOnly", "Meta"];

    private readonly List<Material> _materials = new(16);
    private readonly Dictionary<Renderer, Material?[]> _replacedMaterials = new(16);
    private PropertySet? _propertyBlock;
    private bool _propertiesChanged;

    [Authored]
    private bool _instantiateMaterials = true;

    [Authored]
    private Renderer[]? _renderers = null;

    public ReadOnlySpan<Renderer> Renderers => _renderers;

    public bool IsInitialized => _propertyBlock is not null;

    public void Initialize() => Initialize(_renderers, _instantiateMaterials);

    /// <summary>Before a second call with other renderers, clean up.</summary>
    public void Initialize(Renderer[]? renderers, bool instantiateMaterials)
    {
        _renderers = renderers ?? _renderers;
        if (_renderers is null)
        {
            Log.Warning("_renderers == null on tharn " + (Transform.Parent?.Name ?? Name));
            return;
        }

        _instantiateMaterials = instantiateMaterials;
        var before = _propertyBlock;
        _propertyBlock = new PropertySet();
        _propertyBlock.Reserve(16);
        // What was written does not get lost when a weapon comes or goes.
        if (before is not null) _propertyBlock.CopyFrom(before);
        foreach (var renderer in _renderers)
        {
            if (instantiateMaterials) _replacedMaterials.TryAdd(renderer, renderer.SharedMaterials);
            foreach (var material in instantiateMaterials ? renderer.Materials : renderer.SharedMaterials)
            {
                if (material is not null) _materials.Add(material);
            }

            renderer.PropertyBlock = _propertyBlock;
        }
    }

    public void Cleanup(bool restoreMaterials)
    {
        foreach (var (renderer, materials) in _replacedMaterials)
        {
            if (!restoreMaterials || renderer.IsGone()) continue;
            renderer.SharedMaterials = materials;
            // Tells the renderer that they are not its own.
            renderer.SharedMaterial = materials.Length > 0 ? materials[0] : null;
        }

        _replacedMaterials.Clear();
        _materials.Clear();
    }

    public void SetFloat(int id, float value)
    {
        _propertyBlock?.SetFloat(id, value);
        _propertiesChanged = true;
    }

    public void SetInt(int id, int value)
    {
        _propertyBlock?.SetInt(id, value);
        _propertiesChanged = true;
    }

    public void SetColor(int id, Color value) => SetVector(id, value.ToVector());

    public void SetVector(int id, Vector4 value)
    {
        _propertyBlock?.SetVector(id, value);
        _propertiesChanged = true;
    }

    public void SetTexture(int id, Texture? value)
    {
        _propertyBlock?.SetTexture(id, value);
        _propertiesChanged = true;
    }

    /// <summary>Lights the model by a probe in place of the scene's air. Shaders ask only what comes from above and from below.</summary>
    /// <param name="coefficients">Nine colours, for 1, y, z, x, xy, yz, 3z² - 1, xz and x² - y² of a direction.</param>
    public void OverrideAmbient(ReadOnlySpan<Vector3> coefficients)
    {
        var level = coefficients[0] - coefficients[6] - coefficients[8];
        SetVector(SkyLightId, new Vector4(level + coefficients[1], 0));
        SetVector(GroundLightId, new Vector4(level - coefficients[1], 0));
    }

    /// <summary>Once a frame, after everybody has written.</summary>
    public void SubmitMaterialChanges()
    {
        if (!_propertiesChanged || _propertyBlock is null) return;
        _propertiesChanged = false;
        foreach (var renderer in _renderers!)
        {
            if (renderer.IsAlive()) renderer.PropertyBlock = _propertyBlock;
        }
    }

    /// <summary>Whether a pass draws without an effect that asks for it. For tools: here each shader says so itself.</summary>
    public static bool IsDefaultPass(string name) => DefaultShaderPasses.Contains(name);

    public void EnableKeyword(string keyword) => SetKeyword(keyword, true);

    public void DisableKeyword(string keyword) => SetKeyword(keyword, false);

    /// <summary>Passes of effects are off until then: their shaders say so.</summary>
    public void EnableShaderPass(string pass) => SetShaderPass(pass, true);

    public void DisableShaderPass(string pass) => SetShaderPass(pass, false);

    public void SetMaterialProperty(int id, int value)
    {
        foreach (var material in _materials) material.Properties.SetInt(id, value);
    }

    public void SetRenderQueue(int queue)
    {
        foreach (var material in _materials)
            material.Queue = queue + 50 - (material.Properties.Has(QueueOffsetId) ? (int)material.Properties.GetFloat(QueueOffsetId) : 0);
    }

    public void CopyMaterialProperties(Material lender, VfxMaterialProperty[] properties)
    {
        foreach (var property in properties)
        {
            var id = property.ShaderPropertyId;
            if (property.IsSpecial) SetMaterialProperty(id, lender.Properties.GetInt(id));
            else if (property.Type == VfxPropertyType.Texture) SetTexture(id, lender.Properties.GetTexture(id));
            else if (property.Type == VfxPropertyType.Float) SetFloat(id, lender.Properties.GetFloat(id));
            else SetVector(id, lender.Properties.GetVector(id));
        }
    }

    /// <summary>What clips ask for by name; other names mean nothing here.</summary>
    public void OnVfxEvent(VfxAnimationEvent happening)
    {
        var name = happening.StringValue;
        if (happening.FunctionName == nameof(EnableKeyword)) EnableKeyword(name);
        else if (happening.FunctionName == nameof(DisableKeyword)) DisableKeyword(name);
        else if (happening.FunctionName == nameof(EnableShaderPass)) EnableShaderPass(name);
        else if (happening.FunctionName == nameof(DisableShaderPass)) DisableShaderPass(name);
    }

    internal void SetKeyword(string keyword, bool isOn)
    {
        var id = NameId.Of(keyword);
        foreach (var material in _materials) material.SetKeyword(id, isOn);
    }

    internal void SetShaderPass(string pass, bool isOn)
    {
        var id = NameId.Of(pass);
        foreach (var material in _materials) material.SetPassEnabled(id, isOn);
    }
}
