using Nexarch.Domain.Model.Catalogs;
using Nexarch.Sandbox;

namespace Backend;

/// <summary>What a game brings to its backend: its rules, and the catalog that they work on.</summary>
public sealed record GameModel
{
    /// <summary>Adds the game's models, handlers and hooks.</summary>
    public required Action<Engine> AddTo { get; init; }

    /// <summary>All parts of the catalog by their names. Those that changed since the last start are published, missing ones deleted.</summary>
    public required IReadOnlyDictionary<CatalogPartId, ICatalogData> Catalog { get; init; }
}

/// <summary>How a backend runs. Without further settings it serves the player of this process alone, and opens no port.</summary>
public sealed record BackendSettings
{
    public required GameModel Game { get; init; }

    /// <summary>The database's file; it is created if there is none.</summary>
    public required string Database { get; init; }

    /// <summary>Where tests run: cheats and made-up receipts are accepted.</summary>
    public bool IsTestEnvironment { get; init; }
}
