using Engine;

namespace VX.Common.Utils;

/// <summary>
/// Gives materials the shaders that the running program has: those of content that was made for another one may write their names
/// differently, and would be drawn as plain surfaces.
/// </summary>
public static class ShaderUtils
{
    // Engine objects live on one thread; tests run several side by side.
    [ThreadStatic]
    private static Dictionary<string, string>? _shaders;

    private static Dictionary<string, string> ShadersCache => _shaders ??= [];

    /// <param name="target">A material, or a scene object with all that is drawn on it and below; anything else stays as it is.</param>
    public static void ReloadShaders(EngineObject? target)
    {
        if (target is Material single) Reload(single);
        if (target is not SceneObject sceneObject) return;
        foreach (var renderer in sceneObject.GetComponentsInChildren<Renderer>())
        {
            foreach (var material in renderer.SharedMaterials) Reload(material);
        }
    }

    public static void ClearCache() => ShadersCache.Clear();

    /// <summary>A shader that the program lacks stays named: another program may have it.</summary>
    private static void Reload(Material? material)
    {
        if (material is { Shader.Length: > 0 } && GetShaderByName(material.Shader) is { } shader) material.Shader = shader;
    }

    private static string? GetShaderByName(string name)
    {
        if (ShadersCache.TryGetValue(name, out var known)) return known;
        var found = Runtime.Current.Graphics.FindShader(name);
        if (found is not null) ShadersCache.Add(name, found);
        return found;
    }
}
