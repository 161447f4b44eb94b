using Client.Creatures;
using Engine;
using Session.Models;
using Tharn.Common.Logger;
using IAsyncResult = Engine.IAsyncResult;

namespace Client.Lobby;

/// <summary>
/// Stands for a creature that is still loading: what it is told waits for it and then happens in order. Its end is also the creature's.
/// </summary>
public sealed class ProxyGameObject : IDisposable
{
    private readonly CallbackExecutor _actions = new(waitForPreviousTasks: true);
    private readonly SceneObject _place;
    private SceneObject? _model;

    public ProxyGameObject(
        PrefabResourcesBuilder look, Transform parent, IResourceProvider provider,
        Action<SceneObject, TharnResourcesContainer> onInstantiated)
    {
        _place = new SceneObject(nameof(ProxyGameObject), parent);
        var resources = look.GetResourcesAsync(_place, provider);
        // Without some of its parts a creature is still worth to be seen.
        _actions.AddCallback(new CallbackContainer(resources, static () => { }, LogFailure));
        _actions.AddCallback(new CallbackContainer<SceneObject>(resources.Prefab, template =>
        {
            if (template is null) return;
            _model = template.Instantiate(_place.Transform);
            (_model.Transform.LocalPosition, _model.Transform.LocalRotation) = (default, System.Numerics.Quaternion.Identity);
            onInstantiated(_model, resources);
        }));
    }

    /// <summary>Keeps alive what is loaded for it.</summary>
    public SceneObject Referrer => _place;

    public void ScheduleAction(Action<SceneObject> action) => _actions.AddCallback(new CustomCallbackContainer(
        () => _model.IsAlive() ? AsyncResultType.Complete : AsyncResultType.InProgress, () => action(_model!)));

    /// <summary>Once something else has been loaded for it; if that fails, nothing happens.</summary>
    public void ScheduleAsyncAction(IAsyncResult result, Action<SceneObject> action) =>
        _actions.AddCallback(new CallbackContainer(result, () => action(_model!), LogFailure));

    /// <summary>Once a frame.</summary>
    public void Process()
    {
        if (!_place.IsDestroyed) _actions.Process();
    }

    public void Dispose()
    {
        _actions.CancelAll();
        if (!_place.IsDestroyed) _place.DestroyNow();
    }

    private static void LogFailure(Exception? exception)
    {
        if (exception is not null) Log.Exception(exception);
    }
}
