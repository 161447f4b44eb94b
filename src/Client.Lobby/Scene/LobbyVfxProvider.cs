using Client.Effects;
using Engine;

namespace Client.Lobby;

/// <summary>Has the effects that creatures can show on their skins outside a match.</summary>
public interface IVfxProvider : IDisposable
{
    /// <summary>Null where it can't be loaded.</summary>
    VfxDatabase? GetVfxDatabase();
}

/// <summary>Loads the effects when they are first asked for, and keeps them while it lives.</summary>
public sealed class LobbyVfxProvider : IVfxProvider
{
    private const string VfxDatabasePath = "vfxlobby_db.asset";

    private readonly IResourceProvider _resourceProvider;
    private readonly SceneObject _referrer = new("LobbyVfxProvider");
    private VfxDatabase? _database;

    public LobbyVfxProvider(IResourceProvider resourceProvider)
    {
        _resourceProvider = resourceProvider;
        _referrer.KeepAcrossScenes();
    }

    public VfxDatabase? GetVfxDatabase() =>
        _database.IsAlive() ? _database : _database = _resourceProvider.GetAsset<VfxDatabase>(VfxDatabasePath, _referrer);

    public void Dispose() => _referrer.DestroyNow();
}
