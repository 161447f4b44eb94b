using Engine;
using Match.Testing;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby.Tests;

/// <summary>Scenes as they are laid out, and bare creatures: each arrives when a test lets it.</summary>
internal sealed class SlowResources(Runtime runtime, ContentLibrary content) : IResourceProvider
{
    private readonly Dictionary<string, Action<bool>> _waiting = [];

    public bool IsInitialized => true;

    public void Finish(string name, bool succeeds)
    {
        if (_waiting.Remove(name, out var finish)) finish(succeeds);
    }

    public IAsyncResult<T>? GetAssetAsync<T>(string id, SceneObject referrer) where T : class
    {
        if (id == "frame") return AsyncResult<T>.Completed((Frame() as T)!);
        var result = new AsyncResult<T>();
        _waiting[id] = succeeds => (result.Result, result.AsyncResultType) =
            succeeds ? (Creature(id) as T, AsyncResultType.Complete) : (null, AsyncResultType.Error);
        return result;
    }

    public void LoadSceneAsync(string sceneName, SceneLoadMode loadSceneMode, Action<LoadedScene?, Exception?>? response) =>
        _waiting[sceneName] = succeeds => response!(succeeds ? LoadSceneSync(sceneName, loadSceneMode) : null, null);

    public LoadedScene LoadSceneSync(string sceneName, SceneLoadMode loadSceneMode)
    {
        var scene = runtime.Scenes.Create(sceneName);
        content.Load<SceneObject>(sceneName == "Lobby3D" ? "lobby_layout.prefab" : "profile_stage.prefab").Instantiate(scene);
        return new LoadedScene(sceneName, scene);
    }

    public T? GetAsset<T>(string id, SceneObject referrer) where T : class => content.Load<T>(id);

    public SceneObject? GetPrefabSync(string id, SceneObject referrer) => throw new NotSupportedException();

    public IAsyncResult<SceneObject>? GetPrefabAsync(string id, SceneObject referrer) => GetAssetAsync<SceneObject>(id, referrer);

    public void UnloadScene(LoadedScene loadedScene) => runtime.Scenes.Unload(loadedScene.Scene);

    public void UnloadUnused()
    {
    }

    public string DumpState() => "";

    public void Dispose()
    {
    }

    private static SceneObject Frame()
    {
        var frame = new TestArena().GetFramePrefab(1);
        var place = SceneObject.CreateTemplate("ScopeRoot").Transform;
        place.SetParent(frame.Transform, false);
        foreach (var point in frame.GetComponent<MountPointScript>()!.WeaponMountPoints) point.Lever = point.ScopeRoot = place;
        return frame;
    }

    private static SceneObject Creature(string name)
    {
        var template = SceneObject.CreateTemplate(name);
        var body = template.AddComponent<TharnBody>();
        (body.Animator, body.GunBones[0]) = (template.AddComponent<Animator>(), template.Transform);
        template.AddComponent<SkinnedMeshRenderer>();
        template.AddComponent<AnimationExecutor>().Animator = body.Animator;
        template.AddComponent<TharnLobbyBehaviour>().TharnBody = body;
        return template;
    }
}
