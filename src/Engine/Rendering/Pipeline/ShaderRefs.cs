namespace Engine;

/// <summary>Names materials and shaders that nothing else does, so that they stay part of the content.</summary>
public sealed class ShaderRefs : Asset
{
    public Material[] MaterialRefs = [];

    public string[] shaderRefs = [];
}
