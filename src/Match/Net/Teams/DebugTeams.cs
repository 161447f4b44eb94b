using Nexarch.Domain.Model;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>The line-up of a match without a backend: takes everybody while there is room, and deals them to the teams in turn.</summary>
/// <param name="maxPlayers">Each one that ever came makes the rule book longer, for good.</param>
public sealed class DebugTeams(GameState gs, int maxPlayers = 24) : IMetaTeams
{
    private readonly uint[] _teamIds = gs.WorldState.TeamScore.Ids.ToArray();
    private int _nextTeamIndex;

    public int ReservedPlayerCount { get; private set; }

    public IReadOnlyList<IPlayerProfile> Profiles => [];

    public IReadOnlyList<IPlayerProfile> NotConnectedPlayers => [];

    public TeamAuthResult Authenticate(string playerId)
    {
        if (ReservedPlayerCount >= maxPlayers) return default;
        ReservedPlayerCount++;
        var teamId = _teamIds[_nextTeamIndex];
        _nextTeamIndex = (_nextTeamIndex + 1) % _teamIds.Length;
        return new TeamAuthResult(true, teamId, null);
    }

    public bool IsProfileReady(string playerId) => true;

    public PlayerProfile? FindProfile(string playerId) => null;

    public void Extend(Team newPlayers)
    {
    }

    public void RemoveNotConnected(string playerId)
    {
    }
}
