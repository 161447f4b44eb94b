using Engine;

namespace Tharn.Sim.Physics;

/// <summary>
/// Where a physics world, or whoever shows one, gets its templates. Between <see cref="InitResources"/> and <see cref="ReleaseResources"/> they stay
/// loaded. One provider serves all worlds of a process.
/// </summary>
public interface ITharnPrefabProvider
{
    void InitResources();

    void ReleaseResources();

    /// <summary>All that a creature is seen with in a match. Only a provider of what is drawn has it.</summary>
    IPrefabResources GetGameplayTharnResources(int tharnId, int armorId, int scopeDbId, int ammoDbId, int barrelDbId) =>
        throw new NotImplementedException("A physics world has no looks.");

    SceneObject GetMapPrefab(int mapId);

    SceneObject GetTharnPrefab(int tharnId);

    SceneObject GetFramePrefab(int tharnDbId);

    SceneObject GetSummonPrefab(int summonType);

    /// <summary>This and the next two are for whoever can't stand still while a template loads.</summary>
    Task<SceneObject> GetTharnPrefabAsync(int tharnId);

    Task<SceneObject> GetFramePrefabAsync(int tharnDbId);

    Task<SceneObject> GetSummonPrefabAsync(int summonType);
}
