using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Backend;
using Backend.Clients;
using Engine;
using Session.Models;
using Tharnfall.Commands;

namespace Tharnfall.Play;

/// <summary>The backend that a player's client belongs to: one of his own in this process, or somebody's on the network.</summary>
public sealed class PlayerBackend : IDisposable
{
    private readonly BackendHost? _own;
    private readonly PlayerFolder? _passing;

    /// <param name="options">Say whose backend it is.</param>
    /// <param name="accountKey">By which an own backend knows this machine's accounts again; null for none.</param>
    public PlayerBackend(PlayOptions options, ReadOnlyMemory<byte>? accountKey = null)
    {
        if (options.Backend is var (host, port))
        {
            Link = Reach(host, port, options.Authority) with
            {
                Watcher = MetaConnectionWatcher.Instance,
                CatalogStorage = new CatalogStorage(Device.PersistentFolder, $"{host}:{port}"),
            };
            return;
        }

        // Two processes can't keep one player, and a script neither finds nor leaves one.
        if (options.IsGuest) _passing = PlayerFolder.CreatePassing();
        _own = BackendHost.Start(new BackendSettings
        {
            Game = TharnGameModel.Create(ContentFiles.OpenRules()),
            // The store and the accounts of this machine are good here alone.
            AcceptsLocalReceipts = true,
            AccountKey = accountKey,
            BelongsToPlayer = true,
            Database = _passing?.Database ?? OwnDatabase,
        });
        Link = new EmbeddedBackend(_own.Connections);
    }

    public BackendLink Link { get; }

    private static string OwnDatabase => PlayerFolder.DatabaseIn(Device.PersistentFolder);

    /// <summary>The player has never played here, and nobody else knows him.</summary>
    public static bool MeetsNewcomer(PlayOptions options) => options.Backend is null && (options.IsGuest || !File.Exists(OwnDatabase));

    /// <param name="authority">The file of the authority that signed the backend's certificate, if it is no public one.</param>
    public static RemoteBackend Reach(string host, int port, string? authority) => new(host, port, FindAuthority(host, authority));

    /// <summary>Throws when an own backend can't start: without it there is no game.</summary>
    public void Check()
    {
        if (_own is { Ready: { IsFaulted: true } failed }) failed.GetAwaiter().GetResult();
    }

    /// <summary>A backend on this machine has made its certificate itself.</summary>
    private static X509Certificate2Collection? FindAuthority(string host, string? file) =>
        file is not null ? [ReadAuthority(file)]
        : host == "localhost" || (IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address))
            ? Certificates.FindAuthority(BackendCommand.Folder)
            : null;

    private static X509Certificate2 ReadAuthority(string file)
    {
        try
        {
            return X509CertificateLoader.LoadCertificateFromFile(file);
        }
        catch (CryptographicException mistake)
        {
            throw new UsageException($"--authority takes the backend's authority.pem, and \"{file}\" can't be used: {mistake.Message}");
        }
    }

    /// <summary>Everything that was answered is stored by then.</summary>
    public void Dispose()
    {
        _own?.DisposeAsync().AsTask().Wait();
        _passing?.Dispose();
    }
}
