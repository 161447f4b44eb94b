using Nexarch.Domain.Model;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>The line-up of a match without a backend: takes everybody while there is room, and deals them to the teams in turn.</summary>
/// <param name="maxPlayers">Each one that ever came makes the rule book longer, for good.</param>
/// <param name="bots">Come before everybody else.</param>
/// <param name="botName">By the bot's number, from 1.</param>
public sealed class DebugTeams(GameState gs, int maxPlayers = 24, int bots = 0, Func<int, string>? botName = null) : IMetaTeams
{
    private readonly uint[] _teamIds = gs.WorldState.TeamScore.Ids.ToArray();
    private int _nextTeamIndex;

    public int ReservedPlayerCount { get; private set; }

    public bool IsUsedUp => ReservedPlayerCount >= maxPlayers;

    public IReadOnlyList<IPlayerProfile> Profiles { get; } = [.. Enumerable.Range(1, bots)
        .Select(number => new BotProfile(number, botName))];

    public IReadOnlyList<IPlayerProfile> NotConnectedPlayers => [];

    public TeamAuthResult Authenticate(string playerId)
    {
        if (IsUsedUp) return default;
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

    private sealed class BotProfile(int number, Func<int, string>? name) : IPlayerProfile
    {
        public string PlayerId { get; } = "bot:" + number;

        public string Name { get; } = name?.Invoke(number) ?? "Bot " + number;

        public bool IsBotOrigin => true;

        public double CreationTimeS => 0;
    }
}
