using Nexarch.Common.Logging;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;

namespace Nexarch.GameGateway.Client.Domain.Model;

/// <summary>The name under which a game server offers itself; new with each start.</summary>
public sealed class GameHostId(string id) : StringId<GameHostId>(id), ILoggable
{
    public LogPair ToLogPair() => new("game_host_id", Value);
}

/// <summary>What a game server says of itself when it offers itself, and a backend goes by.</summary>
public static class HostAttributes
{
    /// <summary>So many more matches can be given to it at once. One, if it doesn't say.</summary>
    public static readonly BundlePath Room = "room";

    /// <summary>So many seconds ago somebody was in one of its matches; -1 where nobody ever was.</summary>
    public static readonly BundlePath Unvisited = "unvisited";
}

/// <summary>A match that the backend wants this game server to host.</summary>
public sealed class Game(GameId id, LobbyId lobbyId, CatalogVersion catalogVersion, IReadonlyBundle attributes, IEnumerable<Team> teams)
    : ILoggable
{
    public GameId Id { get; } = id;

    public LobbyId LobbyId { get; } = lobbyId;

    /// <summary>The catalog by which the match is to be played.</summary>
    public CatalogVersion CatalogVersion { get; } = catalogVersion;

    public IReadonlyBundle Attributes { get; } = attributes;

    public IReadOnlyList<Team> Teams { get; } = teams.ToArray();

    public override string ToString() =>
        $"Id={Id},LobbyId={LobbyId},CatalogVersion={CatalogVersion},Attributes={Attributes},Teams={string.Join(",", Teams)}";

    public LogPair ToLogPair() => new("game", ToString());
}

/// <summary>All matches that the backend has for this game server at the moment.</summary>
public sealed class HostGamesResult(TimeSpan timeTillExpiration, IEnumerable<Game> games)
{
    public TimeSpan TimeTillExpiration { get; } = timeTillExpiration;

    public IReadOnlyList<Game> Games { get; } = games.ToArray();

    public override string ToString() => $"TimeTillExpiration={TimeTillExpiration},Games={string.Join(",", Games)}";
}
