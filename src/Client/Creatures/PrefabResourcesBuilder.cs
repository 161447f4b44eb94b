using Engine;
using Tharn.Content;

namespace Client.Creatures;

/// <summary>
/// Loads what one creature is shown with. Content leaves a name empty where the creature's own template brings that part already; it
/// counts as loaded.
/// </summary>
public sealed class PrefabResourcesBuilder(
    string? prefabName, string? fbxName, string? bodyMaterialName, string? framePrefabName, string? scope, string? ammo, string? barrel)
    : IPrefabResourcesBuilder<TharnResourcesContainer>
{
    private string[] _pieces = [];

    private interface IWay
    {
        IAsyncResult<T> Load<T>(string name) where T : class;
    }

    /// <summary>What it wears over its skin, by the ids of its armour, implant and reactor; 0 stands for none.</summary>
    public PrefabResourcesBuilder Wearing(ITharnDb db, int armor, int implant, int reactor)
    {
        _pieces = [.. new[] { armor, implant, reactor }.Select(id => db.FindArmorLook(id)?.Piece ?? "")];
        return this;
    }

    public TharnResourcesContainer GetResourcesAsync(SceneObject referrer, IResourceProvider resourceProvider) =>
        Load(new Later(referrer, resourceProvider));

    public TharnResourcesContainer GetResourcesSync(SceneObject referrer, IResourceProvider resourceProvider) =>
        Load(new Now(referrer, resourceProvider));

    private static IAsyncResult<T> Load<T>(IWay way, string? name) where T : class =>
        string.IsNullOrEmpty(name) ? new AsyncResult<T> { AsyncResultType = AsyncResultType.Complete } : way.Load<T>(name);

    private TharnResourcesContainer Load(IWay way) => new(
        Load<SceneObject>(way, prefabName), Load<Model>(way, fbxName), Load<Material>(way, bodyMaterialName),
        Load<SceneObject>(way, framePrefabName),
        Load<SceneObject>(way, scope), Load<SceneObject>(way, ammo), Load<SceneObject>(way, barrel),
        [.. _pieces.Select(piece => Load<Model>(way, piece))]);

    private sealed class Later(SceneObject referrer, IResourceProvider provider) : IWay
    {
        public IAsyncResult<T> Load<T>(string name) where T : class =>
            provider.GetAssetAsync<T>(name, referrer) ?? AsyncResult<T>.Failed(null);
    }

    private sealed class Now(SceneObject referrer, IResourceProvider provider) : IWay
    {
        public IAsyncResult<T> Load<T>(string name) where T : class =>
            new AsyncResult<T> { Result = provider.GetAsset<T>(name, referrer), AsyncResultType = AsyncResultType.Complete };
    }
}
