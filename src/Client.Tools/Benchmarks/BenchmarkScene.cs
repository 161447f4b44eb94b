using Engine;

namespace Client.Tools;

/// <summary>Puts a scene in the place of the game's, which waits unseen until it is closed again.</summary>
internal sealed class BenchmarkScene
{
    private readonly List<SceneObject> _hidden = [];
    private readonly List<Camera> _cameras = [];
    private Scene? _before;
    private LoadedScene? _shown;

    public void Open(string name)
    {
        Close();
        var scenes = Runtime.Current.Scenes;
        _before = scenes.Active;
        _cameras.AddRange(scenes.Persistent.Roots.SelectMany(static root => root.GetComponentsInChildren<Camera>())
            .Where(static camera => camera.Enabled));
        _hidden.AddRange(scenes.All.SelectMany(static scene => scene.Roots).Where(static root => root.Active));
        foreach (var camera in _cameras) camera.Enabled = false;
        foreach (var root in _hidden) root.Active = false;
        _shown = BenchmarkService.Resources.LoadSceneSync(name, SceneLoadMode.Additive);
        scenes.Active = _shown.Scene;
    }

    public void Close()
    {
        if (_shown is null) return;
        BenchmarkService.Resources.UnloadScene(_shown);
        _shown = null;
        foreach (var root in _hidden.Where(static root => !root.IsDestroyed)) root.Active = true;
        foreach (var camera in _cameras.Where(static camera => !camera.IsDestroyed)) camera.Enabled = true;
        _hidden.Clear();
        _cameras.Clear();
        var scenes = Runtime.Current.Scenes;
        if (_before is not null && scenes.All.Contains(_before)) scenes.Active = _before;
    }
}
