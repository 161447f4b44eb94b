using System.Net;
using System.Security.Cryptography.X509Certificates;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Infrastructure.Analytics;
using Nexarch.Matchmaking.Model.Squads;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;

namespace Backend;

/// <summary>What a game brings to its backend: its rules, and the catalog that they work on.</summary>
public sealed record GameModel
{
    /// <summary>Adds the game's models, handlers and hooks.</summary>
    public required Action<Engine> AddTo { get; init; }

    /// <summary>Null for a game without matches.</summary>
    public IMatchmaker? Matchmaker { get; init; }

    /// <summary>Null for the usual rules.</summary>
    public ISquadSettingsProvider? Squads { get; init; }

    /// <summary>Whether no other player gets to see this of a player's profile.</summary>
    public Func<BundlePath, bool> IsPrivate { get; init; } = static _ => false;

    /// <summary>All parts of the catalog by their names. Those that changed are published, missing ones deleted.</summary>
    public required IReadOnlyDictionary<CatalogPartId, ICatalogData> Catalog { get; init; }

    /// <summary>
    /// Asked before many get a new catalog, and given the one that they have. Throws what its author has to mend, also what only some
    /// players would meet, and tells what else he should know.
    /// </summary>
    public Func<ICatalog, IEnumerable<string>> CheckCatalog { get; init; } = static _ => [];

    /// <summary>Tells what players may have of one catalog that the next one takes away. An operator hears of it.</summary>
    public Func<ICatalog, ICatalog, IEnumerable<string>> FindLosses { get; init; } = static (_, _) => [];
}

/// <summary>Where clients come in from the network.</summary>
/// <param name="FindCertificate">
/// Gives the one that is valid for the name by which clients know this machine. It is asked once the port is taken, and may make one.
/// </param>
public sealed record ClientLink(IPAddress Address, int Port, Func<X509Certificate2> FindCertificate)
{
    /// <summary>How many connections there may be.</summary>
    public int MaxConnections { get; init; } = int.MaxValue;

    /// <summary>Load balancers: everybody comes from their addresses, so those have no share.</summary>
    public IReadOnlySet<IPAddress> Balancers { get; init; } = new HashSet<IPAddress>();

    /// <summary>Somebody may have to choose first between two accounts.</summary>
    public TimeSpan TimeToSignIn { get; init; } = TimeSpan.FromMinutes(2);

    /// <summary>What leads from the certificate to an authority that clients trust.</summary>
    public X509Certificate2Collection Intermediates { get; init; } = [];
}

/// <summary>Where match servers come in: a private address, since their link has no password.</summary>
public sealed record MatchLink(IPAddress Address, int Port)
{
    /// <summary>Who may come besides this machine.</summary>
    public IReadOnlySet<IPAddress> AllowedHosts { get; init; } = new HashSet<IPAddress>();
}

/// <summary>How a backend runs. Without further settings it serves the player of this process alone, and opens no port.</summary>
public sealed record BackendSettings
{
    public required GameModel Game { get; init; }

    /// <summary>The whole path of a database file, which is created if there is none, or PostgreSQL's connection string.</summary>
    public required string Database { get; init; }

    /// <summary>Null where the database is a PostgreSQL server's.</summary>
    public string? DatabaseFile => SqlStorage.FindFile(Database);

    /// <summary>Null where nobody comes from outside this process.</summary>
    public ClientLink? Clients { get; init; }

    /// <summary>Null where players run their matches in their own process.</summary>
    public MatchLink? Matches { get; init; }

    /// <summary>
    /// This machine's private address, where several processes share a PostgreSQL database. Null where this process is the whole backend.
    /// </summary>
    public IPAddress? Address { get; init; }

    /// <summary>By which players wait for their friends and their match.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>The socket at which operators of this machine give their orders; null where there are none.</summary>
    public string? OperatorSocket { get; init; }

    /// <summary>Hears what players earn, spend and do.</summary>
    public IAnalyticsService Analytics { get; init; } = new DummyAnalyticsService();

    /// <summary>Players get this backend's catalog even in the place of a newer one.</summary>
    public bool PublishesOlderCatalog { get; init; }

    /// <summary>
    /// A file of this machine's own, in which it notes the last catalog that it had in common with everybody. Null where it need not know.
    /// </summary>
    public string? CatalogNote { get; init; }

    /// <summary>Where tests run: cheats are accepted.</summary>
    public bool IsTestEnvironment { get; init; }

    /// <summary>Whoever has the store that takes no money may buy there.</summary>
    public bool AcceptsLocalReceipts { get; init; }

    /// <summary>
    /// The database lies on the player's own machine, and who can read it may play on: whoever has lost his token is who played last.
    /// </summary>
    public bool BelongsToPlayer { get; init; }

    /// <summary>
    /// Proves who signs in with an account of his device: the public half of the P-256 key that signs such accounts, as
    /// SubjectPublicKeyInfo. Null where nobody can.
    /// </summary>
    public ReadOnlyMemory<byte>? AccountKey { get; init; }
}
