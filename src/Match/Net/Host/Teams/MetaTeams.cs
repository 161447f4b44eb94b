/*
 * Keeps the members that the backend assigned to this match and finds the team of a player who
 * connects. The constructor pairs the backend's teams with those of the world state by position;
 * Extend later adds members to a team that is already paired. Both go through Add, which enters a
 * new profile in the lists and the map and starts reading its creatures in the background.
 * Authenticate, IsFor and IsProfileReady look players up in that map.
 */
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>A team of the backend's line-up.</summary>
public sealed class MetaTeam(uint ecsId, TeamId metaId)
{
    private readonly List<PlayerProfile> _members = [];

    /// <summary>The team's entity in the world state.</summary>
    public uint EcsId => ecsId;

    public TeamId MetaId => metaId;

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<PlayerProfile> Members => _members;

    /// <summary>
    /// Checks nothing itself: MetaTeams.Add has turned away known ids before it calls this.
    /// </summary>
    internal void Add(PlayerProfile member) => _members.Add(member);
}

/// <summary>The line-up that the backend asked this server to host. Teams are taken as they come; members are only ever added.</summary>
public sealed class MetaTeams : IMetaTeams
{
    private readonly string _gameId;
    private readonly IPlayerDataReader _reader;
    private readonly Engine.ITime _time;
    private readonly List<MetaTeam> _teams = [];
    private readonly List<PlayerProfile> _members = [];
    private readonly List<PlayerProfile> _notYetConnected = [];
    /// <summary>
    /// By player id, across all teams and with the bots. Whether an id can be added here decides
    /// whether a member is new.
    /// </summary>
    private readonly Dictionary<string, PlayerProfile> _memberMap = [];

    public MetaTeams(string gameId, IPlayerDataReader reader, Engine.ITime time, IEnumerable<Team> teams, GameState gameState)
    {
        (_gameId, _reader, _time) = (gameId, reader, time);
        foreach (var team in teams)
        {
            // The count of teams taken so far is the index of the next: the first team gets
            // Ids[0], the second Ids[1]. The world state must therefore hold its team ids already,
            // and at least as many as the backend sends teams.
            var metaTeam = new MetaTeam(gameState.WorldState.TeamScore.Ids[_teams.Count], team.Id);
            _teams.Add(metaTeam);
            Add(team, metaTeam, isExtension: false);
        }
    }

    /// <summary>
    /// Grows in Add, for humans only. RemoveNotConnected leaves it alone, so it is no count of who
    /// is still awaited.
    /// </summary>
    public int ReservedPlayerCount { get; private set; }

    public IReadOnlyList<MetaTeam> Teams => _teams;

    public IReadOnlyList<IPlayerProfile> Profiles => _members;

    public IReadOnlyList<IPlayerProfile> NotConnectedPlayers => _notYetConnected;

    /// <summary>Takes in members that the backend found for a match that already runs.</summary>
    public void Extend(Team newPlayers)
    {
        // An unknown team is logged and its members are left out; no team is created after the
        // constructor has run.
        if (_teams.Find(team => team.MetaId == newPlayers.Id) is { } metaTeam) Add(newPlayers, metaTeam, isExtension: true);
        else Log.Error($"Failed to find team with id {newPlayers.Id} for extension (gameId={_gameId})");
    }

    /// <summary>
    /// An unknown player gets the default result, whose IsSuccess is false. Success does not mean
    /// that the creatures have been read; IsProfileReady tells that.
    /// </summary>
    public TeamAuthResult Authenticate(string playerId) =>
        FindProfile(playerId) is { } profile ? new TeamAuthResult(true, profile.Team.EcsId, profile.Name) : default;

    /// <summary>
    /// Compares only where the member carries a seat key. Without one, or for a player who is not
    /// in the line-up, the answer is true.
    /// </summary>
    public bool IsFor(string playerId, string deviceId) =>
        FindProfile(playerId)?.Member.Attributes.GetStringOptional(MatchmakingAttributes.SeatKey).GetOrElse(null) is not { } key
        || key == SeatKey.Of(deviceId);

    public PlayerProfile? FindProfile(string playerId) => _memberMap.GetValueOrDefault(playerId);

    /// <summary>
    /// False for an unknown player too, as the pattern does not match null.
    /// </summary>
    public bool IsProfileReady(string playerId) => FindProfile(playerId) is { IsInitialized: true };

    public void RemoveNotConnected(string playerId)
    {
        var index = _notYetConnected.FindIndex(profile => profile.PlayerId == playerId);
        if (index >= 0) _notYetConnected.RemoveAt(index);
    }

    private void Add(Team team, MetaTeam metaTeam, bool isExtension)
    {
        // Taken before the loop, so the log shows who was there before this team, without those
        // added in the same call.
        var existing = string.Join(',', _memberMap.Keys);
        var complaint = isExtension ? " from extension already exists! Ignoring..." : " already exists! Ignoring... ";
        foreach (var member in team.Members)
        {
            var profile = new PlayerProfile(member, metaTeam, _reader, _time.UnscaledTime);
            // The first profile of an id wins, even if the second comes with another team. The
            // duplicate is dropped before its creatures are read or it is counted.
            if (!_memberMap.TryAdd(profile.PlayerId, profile))
            {
                Log.Error($"Player {profile.PlayerId}{complaint} (existing=[{existing}],"
                    + $"extension=[{string.Join(',', team.Members.Select(other => other.Id))}],gameId={_gameId})");
                continue;
            }

            // Not awaited, so that the caller isn't held up. InitializeAsync logs the failures of
            // the read itself, and the outcome shows later in IsProfileReady.
            _ = profile.InitializeAsync();
            metaTeam.Add(profile);
            _members.Add(profile);
            // Bots are full members, but nobody waits for them to connect and they take no human's
            // place.
            if (profile.IsBotOrigin) continue;
            _notYetConnected.Add(profile);
            ReservedPlayerCount++;
        }
    }
}
