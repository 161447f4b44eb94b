using Engine;
using Tharn.Content;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>The scene of a match's map, for whoever shows a battle without the game's own scene changes.</summary>
public sealed class MapView : IDisposable
{
    private readonly IResourceProvider _resources;
    private readonly LoadedScene _scene;

    public MapView(MapSettings map, IResourceProvider resources)
    {
        _resources = resources;
        _scene = resources.LoadSceneSync(map.RenderSceneName, SceneLoadMode.Additive);
        Map = _scene.Scene.Roots.Select(root => root.GetComponent<Map>()).FirstOrDefault(found => found is not null)
            ?? throw new InvalidOperationException($"The scene \"{map.RenderSceneName}\" has no map on a root.");
    }

    /// <summary>Its things stand in the same order as in the half that the rules know.</summary>
    public Map Map { get; }

    public void Dispose() => _resources.UnloadScene(_scene);
}
