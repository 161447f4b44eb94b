using Engine;
using Tharn.Content;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>The shown half of a match's map: its things stand in the same order as in the half that the rules know.</summary>
public sealed class MapView : IDisposable
{
    private readonly SceneObject _root;

    /// <param name="map">Which map.</param>
    /// <param name="resources">Where its template comes from.</param>
    /// <param name="physics">Holds the map already; its ground carries what is placed by code.</param>
    public MapView(MapSettings map, IResourceProvider resources, ITharnWorld physics)
    {
        var referrer = new SceneObject("MapView");
        var template = resources.GetPrefabSync(map.RenderPrefabName, referrer);
        referrer.DestroyNow();
        _root = template?.Instantiate() ?? throw new InvalidOperationException($"The map \"{map.MetaId}\" has no look: \"{map.RenderPrefabName}\" can't be loaded.");
        Map = _root.GetComponent<Map>() ?? throw new InvalidOperationException($"The template \"{map.RenderPrefabName}\" has no map on its root.");
        _root.GetComponent<MapLook>()?.Dress(Map, physics);
    }

    public Map Map { get; }

    public void Dispose()
    {
        if (!_root.IsDestroyed) _root.DestroyNow();
    }
}
