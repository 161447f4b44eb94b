using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Tharn.Sim.Physics;

/// <summary>The physics templates that the content databases name.</summary>
public sealed class PhysicsPrefabProvider(ITharnDb tharnDb, IMapDb mapDb, IPrefabsProvider prefabsProvider) : ITharnPrefabProvider
{
    /// <summary>While it lives the templates stay loaded.</summary>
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
        _referrer.DestroyNow();
        prefabsProvider.UnloadUnused();
        _referrer = null;
    }

    public SceneObject GetMapPrefab(int mapId) => Load(MapName(mapId));

    public SceneObject GetTharnPrefab(int tharnId) => Load(TharnName(tharnId));

    public SceneObject GetFramePrefab(int tharnDbId) => Load(FrameName(tharnDbId));

    public SceneObject GetSummonPrefab(int summonType) => Load(SummonName(summonType));

    public Task<SceneObject> GetTharnPrefabAsync(int tharnId) => LoadAsync(TharnName(tharnId));

    public Task<SceneObject> GetFramePrefabAsync(int tharnDbId) => LoadAsync(FrameName(tharnDbId));

    public Task<SceneObject> GetSummonPrefabAsync(int summonType) => LoadAsync(SummonName(summonType));

    private string MapName(int mapId) => mapDb.GetSettings(mapId)?.PhysicsPrefabName ?? throw Missing($"map {mapId}");

    private string TharnName(int tharnId) => tharnDb.GetLogic(tharnId)?.FormPrefabName ?? throw Missing($"body of creature {tharnId}");

    private string FrameName(int tharnId) =>
        tharnDb.GetWeaponSettings(tharnId)?.LogicSettings?.PhysicsPrefabName ?? throw Missing($"weapon frame of creature {tharnId}");

    private string SummonName(int type) => tharnDb.GetSummonSettings((SummonType)type)?.PhysicsPrefabName ?? throw Missing($"summon {type}");

    private SceneObject Load(string name) => prefabsProvider.GetPrefabSync(name, Referrer) ?? throw Missing($"template \"{name}\"");

    private async Task<SceneObject> LoadAsync(string name) =>
        await prefabsProvider.GetPrefabTask(name, Referrer) ?? throw Missing($"template \"{name}\"");

    private SceneObject Referrer => _referrer ?? throw new InvalidOperationException("InitResources comes first.");

    private static KeyNotFoundException Missing(string what) => new($"The content has no {what}.");
}
