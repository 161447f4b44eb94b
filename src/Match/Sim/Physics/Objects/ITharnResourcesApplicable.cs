using Engine;

namespace Tharn.Sim.Physics.Objects;

/// <summary>Takes over the loaded parts of a creature's look.</summary>
public interface ITharnResourcesApplicable
{
    void ApplyResources(
        Mesh? mesh, Material? bodyMaterial, Model? avatar, SceneObject? frame, SceneObject? scope, SceneObject? ammo, SceneObject? barrel);

    void InstallDetail(SceneObject? template, WeaponDetailType detailType);
}
