using Engine;

namespace Tharn.Sim.Physics;

/// <summary>
/// Where a physics world gets its templates. Between <see cref="InitResources"/> and <see cref="ReleaseResources"/> they stay
/// loaded. One provider serves all worlds of a process.
/// </summary>
public interface ITharnPrefabProvider
{
    void InitResources();

    void ReleaseResources();

    SceneObject GetMapPrefab(int mapId);

    SceneObject GetTharnPrefab(int tharnId);

    SceneObject GetFramePrefab(int tharnDbId);

    SceneObject GetSummonPrefab(int summonType);

    Task<SceneObject> GetTharnPrefabAsync(int tharnId);

    Task<SceneObject> GetFramePrefabAsync(int tharnDbId);

    Task<SceneObject> GetSummonPrefabAsync(int summonType);
}
