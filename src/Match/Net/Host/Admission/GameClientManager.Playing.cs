using Tharn.Common.Logger;
using Tharn.Sim;

namespace Tharn.Net;

public sealed partial class GameClientManager
{
    /// <summary>One newcomer a tick enters the world.</summary>
    private void UpdatePending(GameState gs)
    {
        for (var i = 0; i < _pendingClients.Count; i++)
        {
            // Whoever has lost the line meanwhile is not back.
            var client = GetClient(gs, _pendingClients, i);
            if (client is not { IsConnected: true, IsInitialGameStateRequested: true }) continue;
            SendRulebook(client);
            var needed = Math.Max(client.RuleBookInfo.MinRulebookVersion, _gameRuleBookVersion);
            if (client.RuleBookInfo.AckedVersion < needed || !CanJoin(needed)) continue;

            _gameRuleBookVersion = needed;
            _pendingClients.RemoveAt(i);

            // Whatever keeps this one out would keep out a bot as well, in each tick.
            _teams.RemoveNotConnected(client.Id);
            try
            {
                AddClientToGameState(gs, client);
                TakeSeat(client);
                if (!client.IsBotControl) Newcomer = client;
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
                Log.Error("Failed to add Client '" + client.Name + ":" + client.Id + "' to WorldState of game " + _gameId);
                Stats.Remove(client);
                client.Disconnect();
            }

            return;
        }
    }

    private bool CanJoin(uint version)
    {
        foreach (var client in _connectedClients)
        {
            if (client.IsConnected && client.RuleBookInfo.AckedVersion < version) return false;
        }

        return true;
    }

    /// <summary>Seats are never left, only taken over: so somebody always plays, however a player comes and goes.</summary>
    private void TakeSeat(IConnectedClient client)
    {
        var seat = _connectedClients.FindIndex(other => other.Id == client.Id);
        if (seat < 0)
        {
            _connectedClients.Add(client);
            return;
        }

        Stats.Remove(_connectedClients[seat]);
        _connectedClients[seat] = client;
    }

    private void AddClientToGameState(GameState gs, IConnectedClient client)
    {
        if (!client.IsBotControl)
        {
            var info = _knownClients[client.Id];
            (info.HasSaidGoodbye, info.PlaysSinceS) = (false, _time.UnscaledTime);
        }

        if (gs.WorldState.Avatar[client.EntityId] is { } avatar)
        {
            if (!client.IsBotControl) avatar.GameLeaveTick = avatar.GoodbyeTick = -1;
            var row = gs.WorldState.Client[client.EntityId]!;
            row.DeviceId = client.DeviceId;
            row.IsBotControl = client.IsBotControl;
            Log.Info("GameInstance " + _gameId + " reconnected client '" + client.Name + ":" + client.Id + "'.");
            return;
        }

        _tharnBuilder.InitConnectedClient(
            gs, client.EntityId, client.Id, client.Name, client.DeviceId, client.IsBotOwner, client.IsBotControl);
        _dropTeamBuilder.FillWorldState(gs.WorldState, client.Id, client.EntityId);
        Log.Info("GameInstance " + _gameId + " added client '" + client.Name + ":" + client.Id + "' to WorldState.");
    }

    private void UpdateConnected(GameState gs)
    {
        for (var i = 0; i < _connectedClients.Count; i++)
        {
            var client = GetClient(gs, _connectedClients, i);
            try
            {
                SendRulebook(client);
                client.ApplyInput(_inputs);
            }
            catch (Exception failure)
            {
                Fail(client, failure);
            }
        }
    }

    private void SendRulebook(IConnectedClient client)
    {
        if (client.RuleBookInfo.SentVersion == _ruleBooks.LatestVersion) return;
        try
        {
            client.SendRuleBook(_ruleBooks.LatestRuleBook!, _ruleBooks);
        }
        catch (Exception failure)
        {
            Fail(client, failure);
        }
    }

    /// <summary>The participant of that place, or the bot that takes it over now.</summary>
    private IConnectedClient GetClient(GameState gs, List<IConnectedClient> list, int index)
    {
        var client = list[index];
        var info = list == _connectedClients ? _knownClients.GetValueOrDefault(client.Id) : null;
        if (IsConnected(client))
        {
            // Only he himself stays, and only in his seat: neither the bot that sits there nor his wait for it counts.
            if (info?.AwaySinceS is not null && !client.IsBotControl
                && _time.UnscaledTime - info.PlaysSinceS >= _replacement.ReplaceDisconnectedPlayerByBotAfterS)
            {
                info.AwaySinceS = null;
            }

            return client;
        }

        NoteLeaving(gs, client);

        // Whoever only looks in now and then begins no new wait: his creature would stand there for the whole match.
        var awayS = info is null ? 0 : _time.UnscaledTime - (info.AwaySinceS ??= _time.UnscaledTime);

        // Somebody who plays on without ever confirming the rule book would keep everybody else out.
        var silentS = _time.UnscaledTime - client.LastActiveS;
        var unconfirmedS = HasConfirmed(client) ? 0 : _time.UnscaledTime - client.RuleBookInfo.SendTimeS - RulebookAckTimeoutS;
        if (Math.Max(awayS, Math.Max(silentS, unconfirmedS)) < _replacement.ReplaceDisconnectedPlayerByBotAfterS) return client;

        Stats.Remove(client);
        client.Disconnect();
        var bot = _botFactory.Create(client);
        Stats.Add(bot);
        if (gs.WorldState.Client[client.EntityId] is { } row) row.IsBotControl = true;
        return list[index] = bot;
    }

    /// <summary>It stays noted until the player himself plays again.</summary>
    private void NoteLeaving(GameState gs, IConnectedClient client)
    {
        if (!_knownClients.TryGetValue(client.Id, out var info)) return;
        info.HasSaidGoodbye |= client.HasSaidGoodbye;
        if (gs.WorldState.Avatar[info.EntityId] is not { } avatar) return;
        if (avatar.GameLeaveTick < 0) avatar.GameLeaveTick = gs.Time;
        if (avatar.GoodbyeTick < 0 && client.HasSaidGoodbye) avatar.GoodbyeTick = gs.Time;
    }

    private bool IsConnected(IConnectedClient client) =>
        client.IsConnected && (HasConfirmed(client) || _time.UnscaledTime - client.RuleBookInfo.SendTimeS <= RulebookAckTimeoutS);

    /// <summary>Whoever was let in and never asks for the match holds his seat no longer than somebody who never confirms.</summary>
    private static bool HasConfirmed(IConnectedClient client) =>
        client.IsInitialGameStateRequested && client.RuleBookInfo.AckedVersion >= client.RuleBookInfo.SentVersion;

    private void UpdateNotYetConnected()
    {
        foreach (var profile in _teams.NotConnectedPlayers)
        {
            if (_time.UnscaledTime - profile.CreationTimeS < _replacement.ReplaceNotYetConnectedPlayerByBotAfterS) continue;
            if (IsConnecting(profile.PlayerId)) continue;
            Connect(_botFactory.Create(profile.PlayerId, profile.Name, isBotOrigin: false));
            return;
        }
    }

    private bool IsConnecting(string playerId) =>
        _newClients.Exists(client => client.Id == playerId) || _unauthorizedClients.Exists(client => client.Id == playerId)
        || _pendingClients.Exists(client => client.Id == playerId);
}
