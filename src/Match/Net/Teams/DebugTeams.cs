using Tharn.Sim;

namespace Tharn.Net;

/// <summary>The line-up of a match without a backend: takes everybody, and deals them to the teams in turn.</summary>
public sealed class DebugTeams(GameState gs) : IMetaTeams
{
    private readonly uint[] _teamIds = gs.WorldState.TeamScore.Ids.ToArray();
    private int _nextTeamIndex;

    public int ReservedPlayerCount { get; private set; }

    public IReadOnlyList<IPlayerProfile> Profiles => [];

    public IReadOnlyList<IPlayerProfile> NotConnectedPlayers => [];

    public TeamAuthResult Authenticate(string playerId)
    {
        ReservedPlayerCount++;
        var teamId = _teamIds[_nextTeamIndex];
        _nextTeamIndex = (_nextTeamIndex + 1) % _teamIds.Length;
        return new TeamAuthResult(true, teamId, null);
    }

    public bool IsProfileReady(string playerId) => true;

    public void RemoveNotConnected(string playerId)
    {
    }
}
