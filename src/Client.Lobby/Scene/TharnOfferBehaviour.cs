using Client.Creatures;
using Engine;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>On a creature's look that is only photographed: dresses and arms it, and fades what an offer does not sell.</summary>
public class TharnOfferBehaviour : Component, ITharnResourcesApplicable
{
    private static readonly int BaseColorId = NameId.Of("_BaseColor");

    private static readonly int[] ShadingIds =
        [NameId.Of("_DiffusePart"), NameId.Of("_DiffuseScale"), NameId.Of("_FresnelPart"), NameId.Of("_FresnelScale")];

    public TharnBody TharnBody = null!;

    /// <summary>From where its photos are taken; null for as near as all of it is in the picture.</summary>
    public CameraPositionSettings? CameraPosition;

    /// <summary>How faded parts look.</summary>
    [Authored]
    private Material? _offerMaterial = null;

    public void Fade(FadeFxType parts)
    {
        if (_offerMaterial is null) return;
        if (parts.HasFlag(FadeFxType.FadeWeapons))
        {
            foreach (var bone in TharnBody.GunBones) Fade(bone?.GetComponentsInChildren<Renderer>() ?? []);
        }

        if (parts.HasFlag(FadeFxType.FadeTharn) && GetComponentInChildren<TharnMaterialManager>(true)?.GetMainRenderer() is { } body)
            Fade([body]);
    }

    public virtual void ApplyResources(
        Mesh? mesh, Material? bodyMaterial, Model? avatar, SceneObject? frame, SceneObject? scope, SceneObject? ammo, SceneObject? barrel)
    {
        TharnBody.ApplyResources(mesh, bodyMaterial, avatar, frame, scope, ammo, barrel);
        TharnBody.SetAnimatorActive(true);
    }

    public virtual void InstallDetail(SceneObject? template, WeaponDetailType detailType) => TharnBody.InstallDetail(template, detailType);

    private void Fade(IEnumerable<Renderer> renderers)
    {
        foreach (var material in renderers.SelectMany(static renderer => renderer.Materials).OfType<Material>())
        {
            var look = _offerMaterial!.Properties;
            material.Shader = _offerMaterial.Shader;
            if (look.Has(BaseColorId)) material.Properties.SetColor(BaseColorId, look.GetColor(BaseColorId));
            foreach (var id in ShadingIds.Where(look.Has)) material.Properties.SetFloat(id, look.GetFloat(id));
        }
    }
}
