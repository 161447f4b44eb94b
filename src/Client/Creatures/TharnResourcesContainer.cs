using Engine;
using Tharn.Sim.Physics.Objects;

namespace Client.Creatures;

/// <summary>The parts of one creature's look on their way. Apply it to a body once it is complete.</summary>
public sealed class TharnResourcesContainer : IPrefabResources
{
    private readonly ResourceContainer _resourceContainer;

    public TharnResourcesContainer(
        IAsyncResult<SceneObject> prefab, IAsyncResult<Model> fbx, IAsyncResult<Material> material, IAsyncResult<SceneObject> framePrefab,
        IAsyncResult<SceneObject> scope, IAsyncResult<SceneObject> ammo, IAsyncResult<SceneObject> barrel)
    {
        (Prefab, Fbx, Material, FramePrefab, Scope, Ammo, Barrel) = (prefab, fbx, material, framePrefab, scope, ammo, barrel);
        _resourceContainer = new ResourceContainer(prefab, fbx, material, framePrefab, scope, ammo, barrel);
    }

    public IAsyncResult<SceneObject> Prefab { get; }

    /// <summary>The armour's model: the creature's skin with its skeleton.</summary>
    public IAsyncResult<Model> Fbx { get; }

    public IAsyncResult<Material> Material { get; }

    public IAsyncResult<SceneObject> FramePrefab { get; }

    public IAsyncResult<SceneObject> Scope { get; }

    public IAsyncResult<SceneObject> Barrel { get; }

    public IAsyncResult<SceneObject> Ammo { get; }

    public AsyncResultType AsyncResultType => _resourceContainer.AsyncResultType;

    public Exception? Exception => _resourceContainer.Exception;

    public void ApplyResources(ITharnResourcesApplicable applicable)
    {
        var model = Fbx.Result;
        var skin = model?.Meshes.GetValueOrDefault("Body0");
        if (model is not null && skin is null) return;
        applicable.ApplyResources(skin, Material.Result, model, FramePrefab.Result, Scope.Result, Ammo.Result, Barrel.Result);
    }
}
