namespace Engine;

/// <summary>Keeps instanced drawing off for a ground, whatever its template says.</summary>
public sealed class DrawInstancedSwitcher : Component
{
    public Terrain? Terrain;

    protected override void OnEnabled() => SwitchOff();

    protected override void OnDisabled() => SwitchOff();

    private void SwitchOff() => Terrain?.DrawInstanced = false;
}
