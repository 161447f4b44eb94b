using Client.Texts;
using Engine;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Creatures;

/// <summary>The parts of one creature's look on their way. Apply it to a body once it is complete.</summary>
public sealed class TharnResourcesContainer : IPrefabResources
{
    private readonly ResourceContainer _resourceContainer;

    public TharnResourcesContainer(
        IAsyncResult<SceneObject> prefab, IAsyncResult<Model> fbx, IAsyncResult<Material> material, IAsyncResult<SceneObject> framePrefab,
        IAsyncResult<SceneObject> scope, IAsyncResult<SceneObject> ammo, IAsyncResult<SceneObject> barrel,
        params IAsyncResult<Model>[] pieces)
    {
        (Prefab, Fbx, Material, FramePrefab, Scope, Ammo, Barrel) = (prefab, fbx, material, framePrefab, scope, ammo, barrel);
        Pieces = pieces;
        _resourceContainer = new ResourceContainer([prefab, fbx, material, framePrefab, scope, ammo, barrel, .. pieces]);
    }

    public IAsyncResult<SceneObject> Prefab { get; }

    /// <summary>The armour's model: the creature's skin with its skeleton.</summary>
    public IAsyncResult<Model> Fbx { get; }

    public IAsyncResult<Material> Material { get; }

    public IAsyncResult<SceneObject> FramePrefab { get; }

    public IAsyncResult<SceneObject> Scope { get; }

    public IAsyncResult<SceneObject> Barrel { get; }

    public IAsyncResult<SceneObject> Ammo { get; }

    /// <summary>What is worn over the skin: armour, implant and reactor.</summary>
    public IReadOnlyList<IAsyncResult<Model>> Pieces { get; }

    public AsyncResultType AsyncResultType => _resourceContainer.AsyncResultType;

    public Exception? Exception => _resourceContainer.Exception;

    public void ApplyResources(ITharnResourcesApplicable applicable)
    {
        var body = (applicable as Component)?.GetComponent<ModelInstance>();
        for (var index = 0; index < Pieces.Count; index++) body?.Wear((ArmorDetailType)(index + 1), Pieces[index].Result);
        // Armour without a skin changes nothing, and must not cost the creature its weapon.
        var skin = Fbx.Result?.Meshes.GetValueOrDefault("Body0");
        applicable.ApplyResources(
            skin, Material.Result, skin is null ? null : Fbx.Result, FramePrefab.Result, Scope.Result, Ammo.Result, Barrel.Result);
    }
}
