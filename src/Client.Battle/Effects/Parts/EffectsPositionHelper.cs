using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Tells a material where its object is.</summary>
public sealed class EffectsPositionHelper : Component
{
    private static readonly int CenterId = NameId.Of("_Center");

    private Material? _material;

    /// <summary>The object never turns with its parent.</summary>
    [Authored]
    private bool identityOrientation = true;

    protected override void OnStarted() => _material = SceneObject.GetComponentInChildren<Renderer>()?.Material;

    protected override void OnUpdate()
    {
        _material?.Properties.SetVector(CenterId, new Vector4(Transform.Position, 0));
        if (identityOrientation) Transform.Rotation = Quaternion.Identity;
    }
}
