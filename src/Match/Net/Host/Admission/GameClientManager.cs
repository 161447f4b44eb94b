using Engine;
using Tharn.Common.Logger;
using Tharn.Net.Bots;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net;

public interface IGameClientManager
{
    ConnectionStats Stats { get; }

    /// <summary>Whether anybody but bots ever came.</summary>
    bool HadPeople { get; }

    /// <summary>How long only bots have been left; 0 where nobody else ever came.</summary>
    double AbandonedForS { get; }

    IReadOnlyList<IConnectedClient> NewClients { get; }
    IReadOnlyList<IConnectedClient> UnauthorizedClients { get; }
    IReadOnlyList<IConnectedClient> PendingClients { get; }
    IReadOnlyList<IConnectedClient> ConnectedClients { get; }

    /// <summary>The player who has begun to play in this frame, for the first time or again. There is one at most.</summary>
    IConnectedClient? Newcomer { get; }

    void Connect(IConnectedClient client);
    void ConnectBot(string id, string name);

    /// <summary>The player's line ends. He keeps the seat for as long as somebody who has lost it.</summary>
    void Disconnect(string playerId);

    /// <summary>
    /// Whether all people who came have said goodbye while they still fought. Whoever lost the line may come back, and whoever has no life
    /// left has earned what his team makes of it.
    /// </summary>
    bool HaveAllGivenUp(GameState gs);

    /// <summary>
    /// Whether the player has no life left; null for whoever has no seat here. To have asked for one, or to know its owner's id, is not
    /// enough.
    /// </summary>
    bool? IsOut(GameState gs, IConnectedClient client);
    void Update(float simTime);
    void PreTick(GameState gs);
    void PostTick(GameState gs);

    /// <summary>The match is over for everybody.</summary>
    void DisconnectAll();
}

/// <summary>Seconds after which a bot takes a place.</summary>
/// <param name="ReplaceNotYetConnectedPlayerByBotAfterS">Since the match knows of a player who never came.</param>
/// <param name="ReplaceDisconnectedPlayerByBotAfterS">Since the last message of a player who was there.</param>
public readonly record struct BotReplacement(float ReplaceNotYetConnectedPlayerByBotAfterS, float ReplaceDisconnectedPlayerByBotAfterS);

/// <summary>
/// Takes everybody who plays in a match from the first contact into the game: new, then unauthorized, then pending (their creatures are in
/// the rule book), then connected. Somebody enters the world only when all who play already know the rule book that the newcomer is in.
/// </summary>
public sealed partial class GameClientManager : IGameClientManager
{
    private const double RulebookAckTimeoutS = 5;

    private readonly string _gameId;
    private readonly IBotClientFactory _botFactory;
    private readonly IDropTeamBuilder _dropTeamBuilder;
    private readonly TharnBuilder _tharnBuilder = new();
    private readonly IMetaTeams _teams;
    private readonly IGameStateHistory _gameStates;
    private readonly IRuleBookHistory _ruleBooks;
    private readonly IInputQueue _inputs;
    private readonly ITime _time;
    private readonly BotReplacement _replacement;
    private readonly Dictionary<string, ClientInfo> _knownClients = new(12);
    private readonly List<IConnectedClient> _newClients = new(12);
    private readonly List<IConnectedClient> _unauthorizedClients = new(12);
    private readonly List<IConnectedClient> _pendingClients = new(12);
    private readonly List<IConnectedClient> _connectedClients = new(12);
    private uint _gameRuleBookVersion;
    private double? _lastPlayerTimeS;

    public GameClientManager(
        string gameId, IBotClientFactory botFactory, IDropTeamBuilder dropTeamBuilder, IMetaTeams teams, IGameStateHistory gameStates,
        IRuleBookHistory ruleBooks, IInputQueue inputs, ITime time, BotReplacement replacement)
    {
        _gameId = gameId;
        _botFactory = botFactory;
        _dropTeamBuilder = dropTeamBuilder;
        _teams = teams;
        _gameStates = gameStates;
        _ruleBooks = ruleBooks;
        _inputs = inputs;
        _time = time;
        _replacement = replacement;
        foreach (var profile in teams.Profiles)
        {
            if (profile.IsBotOrigin) ConnectBot(profile.PlayerId, profile.Name);
        }
    }

    public ConnectionStats Stats { get; } = new();

    public bool HadPeople => _lastPlayerTimeS is not null;

    public double AbandonedForS => _lastPlayerTimeS is { } last ? _time.UnscaledTime - last : 0;

    public IReadOnlyList<IConnectedClient> NewClients => _newClients;

    public IReadOnlyList<IConnectedClient> UnauthorizedClients => _unauthorizedClients;

    public IReadOnlyList<IConnectedClient> PendingClients => _pendingClients;

    public IReadOnlyList<IConnectedClient> ConnectedClients => _connectedClients;

    public IConnectedClient? Newcomer { get; private set; }

    public void Connect(IConnectedClient client)
    {
        // Knowing a player's id is not enough for his seat, whether he sits in it or has lost the line for a while.
        if (!client.IsBotControl && !IsOwner(client))
        {
            Log.Warning("Client '" + client.Id + "' plays in " + _gameId + " from another device. Discarding...");
            client.SendAuthResponse(false, _gameId);
            return;
        }

        // Lines on which the player still waits end with the next tick, which notes how he left them.
        foreach (var list in (ReadOnlySpan<List<IConnectedClient>>)[_unauthorizedClients, _pendingClients])
        {
            var index = list.FindIndex(other => other.Id == client.Id);
            if (index < 0) continue;
            _newClients.Add(list[index]);
            list.RemoveAt(index);
        }

        foreach (var waiting in _newClients)
        {
            if (waiting.Id == client.Id) waiting.Disconnect();
        }

        // The player's old line ends, and keeps the seat until the new one plays: nobody knows yet whether it ever will.
        Disconnect(client.Id);
        Stats.Add(client);
        _newClients.Add(client);
    }

    public bool HaveAllGivenUp(GameState gs)
    {
        foreach (var info in _knownClients.Values)
        {
            if (info.DeviceId is not null && !(info.HasSaidGoodbye && gs.WorldState.Eliminated[info.EntityId] is null)) return false;
        }

        return true;
    }

    public bool? IsOut(GameState gs, IConnectedClient client)
    {
        if (!_knownClients.TryGetValue(client.Id, out var info)) return null;
        if (gs.WorldState.Eliminated[info.EntityId] is not null) return true;
        var hasSeat = IsConnecting(client.Id) || _connectedClients.Exists(other => other.Id == client.Id);
        return hasSeat && IsOwner(client) ? false : null;
    }

    public void ConnectBot(string id, string name) => Connect(_botFactory.Create(id, name, isBotOrigin: true));

    public void Disconnect(string playerId) => _connectedClients.Find(own => own.Id == playerId && !own.IsBotControl)?.Disconnect();

    public void Update(float simTime)
    {
        Newcomer = null;
        foreach (var client in _pendingClients) Guard(client, simTime);
        foreach (var client in _connectedClients) Guard(client, simTime);
    }

    public void PreTick(GameState gs)
    {
        if (Stats.PlayerCount > 0) _lastPlayerTimeS = _time.UnscaledTime;
        UpdateNew(gs);
        UpdateUnauthorized(gs);
        UpdatePending(gs);
        UpdateConnected(gs);
        UpdateNotYetConnected();
    }

    public void PostTick(GameState gs)
    {
        foreach (var client in _connectedClients)
        {
            if (client.IsBotControl && gs.WorldState.AvatarStatisticVolatile[client.EntityId] is { } statistic) statistic.BotTimeTicks++;
        }

        foreach (var client in _connectedClients)
        {
            try
            {
                client.SendWorldState(gs, _gameStates, _inputs.GetMaxInputForId(client.EntityId));
            }
            catch (Exception failure)
            {
                Fail(client, failure);
            }
        }
    }

    public void DisconnectAll()
    {
        foreach (var list in (ReadOnlySpan<List<IConnectedClient>>)[_newClients, _unauthorizedClients, _pendingClients, _connectedClients])
        {
            foreach (var client in list) client.Disconnect();
        }
    }

    /// <summary>Whoever sends what cannot be read has to go, and nobody else with him.</summary>
    private static void Guard(IConnectedClient client, float simTime)
    {
        try
        {
            client.Update(simTime);
        }
        catch (Exception failure)
        {
            Fail(client, failure);
        }
    }

    private static void Fail(IConnectedClient client, Exception failure)
    {
        Log.Exception(failure);
        client.Disconnect();
    }

    /// <summary>A bot of the line-up has no device: nobody comes from outside for its seat.</summary>
    private bool IsOwner(IConnectedClient client) =>
        !_teams.Profiles.Any(profile => profile.IsBotOrigin && profile.PlayerId == client.Id)
        && _teams.IsFor(client.Id, client.DeviceId)
        && (FindOwner(client.Id) is not { } deviceId || deviceId == client.DeviceId);

    private string? FindOwner(string playerId) => _knownClients.TryGetValue(playerId, out var info)
        ? info.DeviceId
        : _newClients.Find(client => client.Id == playerId && client is { IsConnected: true, IsBotControl: false })?.DeviceId;

    private void UpdateNew(GameState gs)
    {
        for (var i = 0; i < _newClients.Count; i++)
        {
            var client = _newClients[i];
            if (client is { IsConnected: true, IsBotControl: false } && IsTooSoon(client.Id)) continue;
            _newClients.RemoveAt(i--);
            if (!client.IsConnected)
            {
                NoteLeaving(gs, client);
                Stats.Remove(client);
                continue;
            }

            if (_knownClients.TryGetValue(client.Id, out var info))
            {
                client.EntityId = info.EntityId;
                client.Name = info.PlayerName;
                client.RuleBookInfo.MinRulebookVersion = info.MinRulebookVersion;
            }
            else
            {
                var (isMember, teamId, playerName) = _teams.Authenticate(client.Id);
                if (!isMember)
                {
                    Log.Warning("Client '" + client.Id + "' attempts to connect to the wrong room " + _gameId + ". Discarding...");
                    Stats.Remove(client);
                    client.SendAuthResponse(false, _gameId);
                    continue;
                }

                client.Name = playerName ?? client.Name;
                _knownClients.Add(client.Id, info = new ClientInfo { PlayerName = client.Name, TeamId = teamId });
            }

            if (!client.IsBotControl) info.DeviceId ??= client.DeviceId;
            _unauthorizedClients.Add(client);
        }
    }

    /// <summary>To come back costs a player a few bytes, and the server the whole match: he waits for a second.</summary>
    private bool IsTooSoon(string playerId)
    {
        if (!_knownClients.TryGetValue(playerId, out var info)) return false;
        if (_time.UnscaledTime < info.NextEntryS) return true;
        info.NextEntryS = _time.UnscaledTime + 1;
        return false;
    }

    /// <summary>One newcomer a tick gets its creatures into the rule book.</summary>
    private void UpdateUnauthorized(GameState gs)
    {
        for (var i = 0; i < _unauthorizedClients.Count; i++)
        {
            var client = _unauthorizedClients[i];
            if (!client.IsConnected)
            {
                NoteLeaving(gs, client);
                _unauthorizedClients.RemoveAt(i--);
                Stats.Remove(client);
                continue;
            }

            if (!_teams.IsProfileReady(client.Id)) continue;
            _unauthorizedClients.RemoveAt(i);
            if (TryAddClientToRulebook(gs, client))
            {
                client.SendAuthResponse(true, _gameId);
                client.RuleBookInfo.SendTimeS = _time.UnscaledTime;
                _pendingClients.Add(client);
            }
            else
            {
                client.SendAuthResponse(false, _gameId);
                Stats.Remove(client);

                // A bot would get the same creatures.
                _teams.RemoveNotConnected(client.Id);
            }

            return;
        }
    }

    private bool TryAddClientToRulebook(GameState gs, IConnectedClient client)
    {
        var info = _knownClients[client.Id];
        if (info.AddedToRulebook) return true;
        var avatar = gs.WorldState.CreateEntity();
        try
        {
            _dropTeamBuilder.FillDropTeam(gs.RuleBook, client.Id, avatar.Id, client.IsBotOwner);
        }
        catch (Exception failure)
        {
            if (!info.HasFailed)
                Log.Error($"GameInstance {_gameId} failed to add player '{client.Name}:{client.Id}' to rulebook. {failure}");
            info.HasFailed = true;
            gs.RuleBook.Copy(_ruleBooks.LatestRuleBook!);
            return false;
        }

        gs.RuleBook.Repack();
        _ruleBooks.Put(gs.RuleBook);
        Log.Debug($"GameInstance {_gameId} has incremented rulebook version. New version is {_ruleBooks.LatestVersion}.");
        _tharnBuilder.InitConnectingClient(gs, avatar, info.TeamId);
        info.EntityId = client.EntityId = avatar.Id;
        info.MinRulebookVersion = client.RuleBookInfo.MinRulebookVersion = _ruleBooks.LatestVersion;
        info.AddedToRulebook = true;
        Log.Info(
            $"GameInstance {_gameId} added client '{client.Name}:{client.Id}' to rulebook. "
            + $"Min rulebook version for that client: {info.MinRulebookVersion}");
        return true;
    }

    /// <summary>What is remembered of a participant for the whole match, however often it comes back.</summary>
    private sealed class ClientInfo
    {
        public uint EntityId;
        public uint TeamId;
        public bool AddedToRulebook;
        public uint MinRulebookVersion;
        public required string PlayerName;

        /// <summary>The only one that the seat is for; null while nobody but a bot has sat in it.</summary>
        public string? DeviceId;

        public double NextEntryS;

        /// <summary>Until he plays again.</summary>
        public bool HasSaidGoodbye;

        /// <summary>Null for whoever has stayed long enough since.</summary>
        public double? AwaySinceS;

        public double PlaysSinceS;

        /// <summary>This server's content lacks something that his creatures need, and the log says so already.</summary>
        public bool HasFailed;
    }
}
