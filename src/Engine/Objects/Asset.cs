namespace Engine;

/// <summary>
/// Shared data that objects refer to: materials, meshes, pictures, databases. Clones of an object refer to the same asset.
/// A content file whose root names an asset class becomes such an object; its name is the asset key.
/// </summary>
public abstract class Asset : EngineObject
{
    internal void FinishLoading() => OnLoaded();

    /// <summary>All authored values are set.</summary>
    protected virtual void OnLoaded()
    {
    }
}
