namespace Engine;

/// <summary>Hands the textures that many materials look up, such as grain and scales, to the drawing of all scenes.</summary>
public sealed class SharedTextures : Component
{
    /// <summary>Each of its textures goes by its name with a leading underscore.</summary>
    public Model? Source;

    protected override void OnCreated()
    {
        foreach (var (name, texture) in Source?.Textures ?? []) Runtime.Graphics.GlobalTextures[NameId.Of("_" + name)] = texture;
    }
}
