using Nexarch.Common.Logging;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Gateways;

namespace Nexarch.GameGateway.Client.Domain.Model;

/// <summary>A running match that has room for more players.</summary>
public sealed class ExtendableGame(
    GameId id,
    LobbyId lobbyId,
    CatalogVersion catalogVersion,
    IReadonlyBundle attributes,
    IEnumerable<ExtendableGame.Team> teams,
    HostAndPort clientEndpoint)
{
    public GameId Id { get; } = id;

    public LobbyId LobbyId { get; } = lobbyId;

    public CatalogVersion CatalogVersion { get; } = catalogVersion;

    public IReadonlyBundle Attributes { get; } = attributes;

    public IReadOnlyList<Team> Teams { get; } = teams.ToArray();

    public HostAndPort ClientEndpoint { get; } = clientEndpoint;

    public override string ToString() =>
        $"Id={Id},LobbyId={LobbyId},CatalogVersion={CatalogVersion},Attributes={Attributes},Teams={string.Join(",", Teams)},"
        + $"ClientEndpoint={ClientEndpoint}";

    /// <summary>Who plays on one side now.</summary>
    public sealed class Team(TeamId id, IEnumerable<IMember> members)
    {
        public TeamId Id { get; } = id;

        public IReadOnlyList<IMember> Members { get; } = members.ToArray();

        public override string ToString() => $"Id={Id},Members={string.Join(",", Members)}";
    }

    /// <summary>A player or a bot. The backend knows their data.</summary>
    public interface IMember;

    public sealed record PlayerMember(IReadonlyBundle Attributes, PlayerId PlayerId) : IMember
    {
        public override string ToString() => $"PlayerMember:Attributes={Attributes},PlayerId={PlayerId}";
    }

    public sealed record BotMember(IReadonlyBundle Attributes) : IMember
    {
        public override string ToString() => $"BotMember:Attributes={Attributes}";
    }
}

/// <summary>One answer of the backend to a match that has room.</summary>
public sealed class GameExtensionId(string id) : StringId<GameExtensionId>(id), ILoggable
{
    public LogPair ToLogPair() => new("game_extension_id", Value);
}

/// <summary>The players who may join a running match.</summary>
public sealed class GameExtension(GameExtensionId id, IEnumerable<Team> teams) : ILoggable
{
    public GameExtensionId Id { get; } = id;

    public IReadOnlyList<Team> Teams { get; } = teams.ToArray();

    public override string ToString() => $"Id={Id},Teams={string.Join(",", Teams)}";

    public LogPair ToLogPair() => new("game_extension", ToString());
}

/// <summary>Whether the backend has found more players: one of the records of <see cref="ExtendGameResult"/>.</summary>
public interface IExtendGameResult;

public static class ExtendGameResult
{
    /// <summary>The backend is still looking for players.</summary>
    public sealed record InProgress(TimeSpan TimeTillExpiration) : IExtendGameResult
    {
        public override string ToString() => $"TimeTillExpiration={TimeTillExpiration}";
    }

    public sealed record Extension(GameExtension GameExtension) : IExtendGameResult
    {
        public override string ToString() => $"GameExtension={GameExtension}";
    }
}
