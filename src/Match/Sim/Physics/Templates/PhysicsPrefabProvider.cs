using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Tharn.Sim.Physics;

/// <summary>The templates that physics worlds are made of, found by name in the content databases. Matches on any thread may ask.</summary>
public sealed class PhysicsPrefabProvider(ITharnDb tharnDb, IMapDb mapDb, IPrefabsProvider prefabsProvider) : ITharnPrefabProvider
{
    private readonly Dictionary<string, SceneObject> _templates = [];

    /// <summary>Keeps all templates loaded while it exists.</summary>
    private SceneObject? _referrer;

    public void InitResources()
    {
        if (_referrer is not null)
        {
            Log.Error("Provider is already initialized!");
            return;
        }

        _referrer = new SceneObject("PhysicsPrefabFactory");
        _referrer.KeepAcrossScenes();
    }

    public void ReleaseResources()
    {
        if (_referrer is null) return;

        lock (_templates)
        {
            _templates.Clear();
        }

        _referrer.DestroyNow();
        prefabsProvider.UnloadUnused();
        _referrer = null;
    }

    /// <summary>With the first request the map's links join its ways.</summary>
    public SceneObject GetMapPrefab(int mapId)
    {
        var settings = mapDb.GetSettings(mapId);
        lock (_templates)
        {
            var isNew = settings is not null && !_templates.ContainsKey(settings.PhysicsPrefabName);
            var map = Load(settings?.PhysicsPrefabName, "map", mapId);
            if (isNew && settings!.MeshLinkPrefab.Length > 0)
                MapNavigation.GetWorld(map).AddLinks(Load(settings.MeshLinkPrefab, "the links of map", mapId), Vector3.Zero);
            return map;
        }
    }

    public SceneObject GetTharnPrefab(int tharnId) => Load(GetTharnName(tharnId), "creature", tharnId);

    public SceneObject GetFramePrefab(int tharnDbId) => Load(GetFrameName(tharnDbId), "weapon frame", tharnDbId);

    public SceneObject GetSummonPrefab(int summonType) => Load(GetSummonName(summonType), "summon", summonType);

    public Task<SceneObject> GetTharnPrefabAsync(int tharnId) => LoadAsync(GetTharnName(tharnId), "creature", tharnId);

    public Task<SceneObject> GetFramePrefabAsync(int tharnDbId) => LoadAsync(GetFrameName(tharnDbId), "weapon frame", tharnDbId);

    public Task<SceneObject> GetSummonPrefabAsync(int summonType) => LoadAsync(GetSummonName(summonType), "summon", summonType);

    private string? GetTharnName(int tharnId) => tharnDb.GetLogic(tharnId)?.FormPrefabName;

    private string? GetFrameName(int tharnId) => tharnDb.GetWeaponSettings(tharnId)?.LogicSettings?.PhysicsPrefabName;

    private string? GetSummonName(int summonType) => tharnDb.GetSummonSettings((SummonType)summonType)?.PhysicsPrefabName;

    private SceneObject Load(string? name, string kind, int id)
    {
        lock (_templates)
        {
            if (name is null || !_templates.TryGetValue(name, out var template))
            {
                template = Check(name is null ? null : prefabsProvider.GetPrefabSync(name, GetReferrer()), name, kind, id);
                _templates.Add(name!, template);
            }

            return template;
        }
    }

    private async Task<SceneObject> LoadAsync(string? name, string kind, int id) =>
        Check(name is null ? null : await prefabsProvider.GetPrefabTask(name, GetReferrer()), name, kind, id);

    private SceneObject GetReferrer() => _referrer ?? throw new InvalidOperationException("The provider of templates is not initialized.");

    private static SceneObject Check(SceneObject? template, string? name, string kind, int id) =>
        template ?? throw new InvalidOperationException($"There is no physics template \"{name}\" for {kind} {id}.");
}
