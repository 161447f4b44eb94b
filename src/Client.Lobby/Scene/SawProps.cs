using Engine;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>Marks parts of a creature's template that are seen only once it is dressed.</summary>
public sealed class SawProps : Component
{
    internal static void Show(Component creature)
    {
        foreach (var part in creature.GetComponentsInChildren<SawProps>(true)) part.SceneObject.Active = true;
    }
}

/// <summary>For a creature with <see cref="SawProps"/> in the lobby.</summary>
public sealed class TriceratopsLobbyBehaviour : TharnLobbyBehaviour
{
    public override void ApplyResources(
        Mesh? mesh, Material? bodyMaterial, Model? avatar, SceneObject? frame, SceneObject? scope, SceneObject? ammo, SceneObject? barrel)
    {
        base.ApplyResources(mesh, bodyMaterial, avatar, frame, scope, ammo, barrel);
        SawProps.Show(this);
    }

    public override void InstallDetail(SceneObject? template, WeaponDetailType detailType)
    {
        base.InstallDetail(template, detailType);
        SawProps.Show(this);
    }
}

/// <summary>For a creature with <see cref="SawProps"/> on a photo.</summary>
public sealed class TriceratopsOfferBehaviour : TharnOfferBehaviour
{
    public override void ApplyResources(
        Mesh? mesh, Material? bodyMaterial, Model? avatar, SceneObject? frame, SceneObject? scope, SceneObject? ammo, SceneObject? barrel)
    {
        base.ApplyResources(mesh, bodyMaterial, avatar, frame, scope, ammo, barrel);
        SawProps.Show(this);
    }

    public override void InstallDetail(SceneObject? template, WeaponDetailType detailType)
    {
        base.InstallDetail(template, detailType);
        SawProps.Show(this);
    }
}
