using Engine;

namespace Client.Battle;

/// <summary>Tells at the weapon whether it can shoot.</summary>
public sealed class GunLight : Component
{
    public SceneObject? GreenLight;
    public SceneObject? RedLight;
}
