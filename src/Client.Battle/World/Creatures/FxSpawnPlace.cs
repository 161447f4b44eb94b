using Engine;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Any place in a scene that effects attach to.</summary>
public sealed class FxSpawnPlace : Component, IFxSpawnPlace
{
    public Transform Root => Transform;

    public Transform CenterTransform => Transform;

    public Transform GetByBone(string boneName) => Transform.FindActive(boneName) ?? Transform;
}
