using Engine;

namespace Tharn.Sim.Physics.Objects;

/// <summary>The skin of a creature: the client's component on or below the body.</summary>
public interface ITharnMaterials
{
    bool IsVisibleInCamera { get; }

    /// <summary>All weapons of the creature in one mesh.</summary>
    SkinnedMeshRenderer? BakedWeapons { get; }

    void SetIsPlayer(bool isPlayer);

    void SetIsAlly(bool isAlly);

    void SetTharnInvisible(bool isInvisible);

    void ChangeBodyRenderer(Mesh? mesh, Material? material);
}
