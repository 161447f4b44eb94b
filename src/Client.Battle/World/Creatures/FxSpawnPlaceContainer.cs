using Tharn.Common.Logger;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

public enum SpawnPlaceState
{
    NotFound = 0,

    /// <summary>The body or weapon is still being built.</summary>
    Loading = 1,
    Ready = 2,
}

/// <summary>Finds what an effect attaches to, by the entity of a creature or weapon.</summary>
public interface IFxSpawnPlaceCollection
{
    SpawnPlaceState TryGet(uint id, out IFxSpawnPlace? spawnPlace);
}

/// <summary>For whoever builds bodies and weapons: announce them first, then bring them.</summary>
public interface IFxSpawnPlaceContainer
{
    void RegisterSpawnPlaceLoading(uint id);

    void RemoveSpawnPlaceLoading(uint id);

    void AddSpawnPlace(uint id, IFxSpawnPlace spawnPlace);

    void RemoveSpawnPlace(uint id);
}

public sealed class FxSpawnPlaceContainer : IFxSpawnPlaceContainer, IFxSpawnPlaceCollection
{
    private readonly Dictionary<uint, IFxSpawnPlace> _spawnPlaces = new(64);
    private readonly HashSet<uint> _loadingPlaces = new(64);

    public void RegisterSpawnPlaceLoading(uint id)
    {
        if (!_loadingPlaces.Add(id)) Log.Error($"Loading spawn place with id {id} is already added");
    }

    public void RemoveSpawnPlaceLoading(uint id) => _loadingPlaces.Remove(id);

    public void AddSpawnPlace(uint id, IFxSpawnPlace spawnPlace)
    {
        if (_spawnPlaces.ContainsKey(id))
        {
            Log.Error($"{id} {spawnPlace.Root.Name} is already added");
            return;
        }

        if (!_loadingPlaces.Remove(id)) Log.Error($"Can't find loading spawn place {id}");
        _spawnPlaces.Add(id, spawnPlace);
    }

    public void RemoveSpawnPlace(uint id)
    {
        if (!_spawnPlaces.Remove(id) && !_loadingPlaces.Contains(id)) Log.Error($"Can't find IFxSpawnPlace by entity {id}.");
    }

    public SpawnPlaceState TryGet(uint id, out IFxSpawnPlace? spawnPlace)
    {
        if (_spawnPlaces.TryGetValue(id, out spawnPlace)) return SpawnPlaceState.Ready;
        if (_loadingPlaces.Contains(id)) return SpawnPlaceState.Loading;
        Log.Error($"Can't find IFxSpawnPlace by entity {id}.");
        return SpawnPlaceState.NotFound;
    }
}
