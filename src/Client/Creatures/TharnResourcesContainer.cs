using Engine;
using Tharn.Sim.Physics.Objects;
using IAsyncResult = Engine.IAsyncResult;

namespace Client.Creatures;

/// <summary>The parts of one creature's look on their way. Apply it to a body once it is complete.</summary>
public sealed class TharnResourcesContainer : IAsyncResult
{
    private readonly IAsyncResult[] _all;

    public TharnResourcesContainer(
        IAsyncResult<SceneObject> prefab, IAsyncResult<Model> fbx, IAsyncResult<Material> material, IAsyncResult<SceneObject> framePrefab,
        IAsyncResult<SceneObject> scope, IAsyncResult<SceneObject> ammo, IAsyncResult<SceneObject> barrel)
    {
        (Prefab, Fbx, Material, FramePrefab, Scope, Ammo, Barrel) = (prefab, fbx, material, framePrefab, scope, ammo, barrel);
        _all = [prefab, fbx, material, framePrefab, scope, barrel, ammo];
    }

    public IAsyncResult<SceneObject> Prefab { get; }

    /// <summary>The armour's model: the creature's skin with its skeleton.</summary>
    public IAsyncResult<Model> Fbx { get; }

    public IAsyncResult<Material> Material { get; }

    public IAsyncResult<SceneObject> FramePrefab { get; }

    public IAsyncResult<SceneObject> Scope { get; }

    public IAsyncResult<SceneObject> Barrel { get; }

    public IAsyncResult<SceneObject> Ammo { get; }

    /// <summary>One failure makes the whole a failure, even while others still load.</summary>
    public AsyncResultType AsyncResultType
    {
        get
        {
            var isComplete = true;
            foreach (var part in _all)
            {
                if (part.AsyncResultType == AsyncResultType.Error) return AsyncResultType.Error;
                isComplete &= part.AsyncResultType == AsyncResultType.Complete;
            }

            return isComplete ? AsyncResultType.Complete : AsyncResultType.InProgress;
        }
    }

    public Exception? Exception => Array.Find(_all, part => part.Exception is not null)?.Exception;

    public void ApplyResources(ITharnResourcesApplicable applicable)
    {
        var model = Fbx.Result;
        var skin = model?.Meshes.GetValueOrDefault("Body0");
        if (model is not null && skin is null) return;
        applicable.ApplyResources(skin, Material.Result, model, FramePrefab.Result, Scope.Result, Ammo.Result, Barrel.Result);
    }
}
