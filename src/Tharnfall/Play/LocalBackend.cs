using Backend;
using Engine;
using Nexarch.Gateways;

namespace Tharnfall.Play;

/// <summary>The backend of somebody who plays alone: in this process, with a file for its database, and without a port. It starts by itself.</summary>
internal sealed class LocalBackend : IDisposable
{
    private readonly BackendHost _host;

    /// <summary>Null for a backend that is to last.</summary>
    private readonly string? _temporaryFolder;

    /// <param name="isLasting">False for a player whom nobody should remember.</param>
    public LocalBackend(ContentLibrary content, bool isLasting)
    {
        var folder = isLasting ? Path.Combine(Device.PersistentFolder, "backend") : Directory.CreateTempSubdirectory("tharnfall-").FullName;
        if (!isLasting) _temporaryFolder = folder;
        Directory.CreateDirectory(folder);
        _host = BackendHost.Start(new BackendSettings { Game = TharnGameModel.Create(content), Database = Path.Combine(folder, "player.db") });
    }

    public IGatewayConnectionFactory Connections => _host.Connections;

    public void Dispose()
    {
        _host.DisposeAsync().AsTask().Wait();
        if (_temporaryFolder is not null) Directory.Delete(_temporaryFolder, recursive: true);
    }
}
