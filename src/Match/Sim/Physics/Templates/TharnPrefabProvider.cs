/*
 * Turns ids into templates in two steps: a subclass gives the name for the id, then Load or
 * LoadAsync fetches the template by that name. InitResources must come first, since fetching needs
 * the referrer object, and ReleaseResources drops cache and referrer so that the provider can be
 * initialized anew. The synchronous getters share a cache under one lock; the asynchronous ones go
 * past it to the prefabs provider.
 */
using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Tharn.Sim.Physics;

/// <summary>Loads each template once, by the name that the content databases have for it. Any thread may ask.</summary>
public abstract class TharnPrefabProvider(IPrefabsProvider prefabsProvider, string referrerName) : ITharnPrefabProvider
{
    /// <summary>
    /// Keyed by name, not by id, so two ids with the same name share one template. Also serves as
    /// the lock.
    /// </summary>
    private readonly Dictionary<string, SceneObject> _templates = [];

    /// <summary>Keeps all templates loaded while it exists.</summary>
    private SceneObject? _referrer;

    protected SceneObject Referrer =>
        _referrer ?? throw new InvalidOperationException("The provider of templates is not initialized.");

    public void InitResources()
    {
        if (_referrer is not null)
        {
            Log.Error("Provider is already initialized!");
            return;
        }

        _referrer = new SceneObject(referrerName);
        _referrer.KeepAcrossScenes();
    }

    public void ReleaseResources()
    {
        if (_referrer is null) return;

        lock (_templates)
        {
            _templates.Clear();
        }

        // The referrer keeps the templates loaded, so it has to go before the unused ones are
        // unloaded.
        _referrer.DestroyNow();
        prefabsProvider.UnloadUnused();
        _referrer = null;
    }

    public SceneObject GetMapPrefab(int mapId)
    {
        var name = GetMapName(mapId);
        // Held until the map is complete, so no other thread can get it from the cache half done.
        // Load takes the same lock again, which C# allows within one thread.
        lock (_templates)
        {
            // Has to be asked before Load, which adds the name to the cache.
            var isNew = name is not null && !_templates.ContainsKey(name);
            var map = Load(name, "map", mapId);
            if (isNew) CompleteMap(map, mapId);
            return map;
        }
    }

    public SceneObject GetTharnPrefab(int tharnId) => Load(GetTharnName(tharnId), "creature", tharnId);

    public SceneObject GetFramePrefab(int tharnDbId) => Load(GetFrameName(tharnDbId), "weapon frame", tharnDbId);

    public SceneObject GetSummonPrefab(int summonType) => Load(GetSummonName(summonType), "summon", summonType);

    public Task<SceneObject> GetTharnPrefabAsync(int tharnId) => LoadAsync(GetTharnName(tharnId), "creature", tharnId);

    public Task<SceneObject> GetFramePrefabAsync(int tharnDbId) => LoadAsync(GetFrameName(tharnDbId), "weapon frame", tharnDbId);

    public Task<SceneObject> GetSummonPrefabAsync(int summonType) => LoadAsync(GetSummonName(summonType), "summon", summonType);

    protected abstract string? GetMapName(int mapId);

    protected abstract string? GetTharnName(int tharnId);

    protected abstract string? GetFrameName(int tharnId);

    protected abstract string? GetSummonName(int summonType);

    /// <summary>With the first request for a map, before anybody has it.</summary>
    protected virtual void CompleteMap(SceneObject map, int mapId)
    {
    }

    protected SceneObject Load(string? name, string kind, int id)
    {
        lock (_templates)
        {
            // A null name must skip the lookup, because a dictionary throws on a null key.
            if (name is null || !_templates.TryGetValue(name, out var template))
            {
                // Check throws for a null name or a missing template, so failures are not cached
                // and the name is never null in the next step.
                template = Check(name is null ? null : prefabsProvider.GetPrefabSync(name, Referrer), name, kind, id);
                _templates.Add(name!, template);
            }

            return template;
        }
    }

    /// <summary>
    /// Asks the prefabs provider on each call, without the cache, as a lock can't be held across an
    /// await.
    /// </summary>
    private async Task<SceneObject> LoadAsync(string? name, string kind, int id) =>
        Check(name is null ? null : await prefabsProvider.GetPrefabTask(name, Referrer), name, kind, id);

    private static SceneObject Check(SceneObject? template, string? name, string kind, int id) =>
        template ?? throw new InvalidOperationException($"There is no template \"{name}\" for {kind} {id}.");
}
