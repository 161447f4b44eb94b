using Engine;

namespace Tharn.Content;

/// <summary>Loads templates by name, once the hub of common templates is there.</summary>
public interface IPrefabsProvider : IDisposable
{
    bool IsReady { get; }

    /// <summary>Null until <see cref="Initialize"/> ran.</summary>
    CommonPrefabHub? CommonPrefabHub { get; }

    /// <summary>Loads the hub at once. In editor mode its object does not survive scene changes.</summary>
    void Initialize(bool editorMode);

    SceneObject? GetPrefabSync(string id, SceneObject referrer);

    IAsyncResult<SceneObject>? GetPrefabAsync(string id, SceneObject referrer);

    /// <summary>Ends with null where the template can't be loaded.</summary>
    Task<SceneObject?> GetPrefabTask(string id, SceneObject referrer);

    void UnloadUnused();
}
