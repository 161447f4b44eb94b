namespace Engine;

/// <summary>Marks the ground of a map and holds its wishes for drawing. The ground itself is a mesh like any other.</summary>
public sealed class Terrain : Component
{
    /// <summary>Its patches may be drawn as copies of one; no renderer does that so far.</summary>
    public bool DrawInstanced;

    [NotAuthored]
    public LightmapPlace Lightmap;
}

/// <summary>Keeps instanced drawing off for a ground, whatever its template says.</summary>
public sealed class DrawInstancedSwitcher : Component
{
    public Terrain? Terrain;

    protected override void OnEnabled() => SwitchOff();

    protected override void OnDisabled() => SwitchOff();

    private void SwitchOff() => Terrain?.DrawInstanced = false;
}
