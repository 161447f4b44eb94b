using Engine;

namespace Tharn.Sim.Physics.Objects;

/// <summary>A body that effects attach to.</summary>
public interface IFxSpawnPlace
{
    Transform Root { get; }

    Transform? CenterTransform { get; }

    Transform GetByBone(string boneName);
}
