using System.Text;
using Engine;
using Nexarch.Common.Logging;
using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Sim;
using Tharn.Sim.Rules;
using Velockets.Pools;

namespace Tharn.Net;

/// <summary>A player over the network, as the server sees him. Nothing that he sends can do more than end his own connection.</summary>
public sealed class ConnectedClient(IServerPeer serverPeer, IMessageSerializer messageSerializer, BufferPoolBase bufferPool, ITime time)
    : IConnectedClient
{
    /// <summary>More than the match would keep anyway.</summary>
    private const int MaxInputs = 24;

    /// <summary>
    /// Ticks. So far at most an honest client shows the world behind the newest state that it has: mostly two to five, and up to twelve
    /// where it draws five frames a second, or its line wavers by 0.3 s.
    /// </summary>
    private const int MaxShownLate = 12;

    /// <summary>No id and no name that the game gives or takes is longer.</summary>
    private const int MaxTextBytes = 64;

    /// <summary>Whole states and rule books.</summary>
    public const int LargeMessageSize = 40000;

    private readonly BitUnpacker _bitUnpacker = new();
    private readonly BitPacker _bitPacker = new();
    private readonly List<Sample> _inputBuffer = [];
    private SpawnRequest? _spawnRequest;
    private int _lastSeenServerTick;
    private int _newestSeenTick;
    private int _lastSentTick;
    private bool _isInitialStateSent;
    private bool _isInitialGameStateAcknowledged;
    private BrokenMessages _broken;
    private bool _hasSentUnknown;
    private bool _wantsGameList;
    private double _nextGameListS;

    public RuleBookInfo RuleBookInfo { get; } = new();

    public bool IsBotControl => false;

    public bool IsBotOwner => false;

    public bool IsConnected => serverPeer.IsConnected;

    public bool HasSaidGoodbye => serverPeer.HasSaidGoodbye;

    public bool IsAuthenticated { get; private set; }

    public bool IsInitialGameStateRequested { get; private set; }

    public string GameId { get; private set; } = "";

    public string Id { get; private set; } = "";

    public string Name { get; set; } = "";

    public uint EntityId { get; set; }

    /// <summary>Once a second: it takes a few bytes to ask, and all matches to answer.</summary>
    public bool WantsGameList => _wantsGameList && time.UnscaledTime >= _nextGameListS;

    public double LastActiveS { get; private set; }

    public string DeviceId { get; private set; } = "";

    public void Update(float simTime)
    {
        while (IsConnected && serverPeer.TryGetMessage(out var message))
        {
            try
            {
                Handle((ClientPacketContent)_bitUnpacker.RevealType(message), simTime);
            }
            catch (DamagedMessageException failure) when (!IsAuthenticated || !_broken.TryForgive(time.UnscaledTime))
            {
                Log.Warning($"Client '{Name}:{Id}' is disconnected for what it sent: {failure.Message}");
                Disconnect();
            }
            catch (DamagedMessageException)
            {
                // Anybody can send under a player's address.
            }
            finally
            {
                serverPeer.Return(message.Buffer);
            }

            LastActiveS = time.UnscaledTime;
        }
    }

    public void ApplyInput(IInputQueue queue)
    {
        foreach (var sample in _inputBuffer) queue.ReceiveInput(EntityId, sample with { VerifiedTick = FindSeenTick(sample) });
        _inputBuffer.Clear();
        if (_spawnRequest is not { } request) return;
        queue.ReceiveSpawnRequest(EntityId, request);
        _spawnRequest = null;
    }

    public void SendGameListResponse(byte[] buffer, int start, int length)
    {
        serverPeer.SendMessage(buffer, start, length, reliable: true, putBufferToPool: true);
        (_wantsGameList, _nextGameListS) = (false, time.UnscaledTime + 1);
    }

    /// <summary>Whoever is refused has nobody left who would listen to him.</summary>
    public void SendAuthResponse(bool gameFound, string gameId)
    {
        Send(new AuthResponse(gameFound, gameId), AuthResponse.MaxSize, reliable: true);
        if (gameFound) serverPeer.Keep();
        else Disconnect();
    }

    public void SendRuleBook(TableSet ruleBook, IRuleBookHistory history)
    {
        if (!IsConnected) return;
        var buffer = StartLargeMessage();
        if (history.Get(RuleBookInfo.AckedVersion) is { } known)
            messageSerializer.WritePersonalRuleBookDelta(known, ruleBook, _bitPacker, EntityId);
        else
            messageSerializer.WritePersonalRuleBook(ruleBook, _bitPacker, EntityId);
        serverPeer.SendMessage(buffer, 0, _bitPacker.ByteCount, reliable: true, putBufferToPool: true);
        RuleBookInfo.SentVersion = (uint)Sim.Systems.RuleBookUtils.GetVersion(ruleBook);
        RuleBookInfo.SendTimeS = time.UnscaledTime;
    }

    /// <summary>First a whole state that must arrive. Once it has, whatever changed since the newest state that the client has.</summary>
    public void SendWorldState(GameState gs, IGameStateHistory history, int maxReceivedInput)
    {
        if (!IsConnected) return;

        // The first state is repeated until it arrives: to send one for each time that it is asked for costs far more than to ask.
        var isSoon = _lastSentTick > 0 && gs.Time < _lastSentTick + GameState.Hz;
        if (!_isInitialGameStateAcknowledged && (_isInitialStateSent || isSoon)) return;
        var buffer = StartLargeMessage();
        var hasSeen = _lastSeenServerTick > 0 && _lastSeenServerTick <= _lastSentTick;
        if (_isInitialStateSent && hasSeen && history.GetValidState(_lastSeenServerTick) is { } known)
            messageSerializer.WritePersonalGameStateDelta(known, gs, _bitPacker, EntityId, maxReceivedInput);
        else
            messageSerializer.WritePersonalGameState(gs, _bitPacker, EntityId, maxReceivedInput);
        serverPeer.SendMessage(buffer, 0, _bitPacker.ByteCount, reliable: !_isInitialStateSent, putBufferToPool: true);
        _isInitialStateSent = true;
        _lastSentTick = gs.Time;
    }

    public void Disconnect() => serverPeer.Disconnect();

    private void Handle(ClientPacketContent kind, float simTime)
    {
        switch (kind)
        {
            case ClientPacketContent.Auth:
                // Only once: the same message can arrive again, and nobody changes who he is in the middle of a match.
                if (!IsAuthenticated) Authenticate(AuthRequest.Read(_bitUnpacker));
                break;
            case ClientPacketContent.Input:
                _lastSeenServerTick = InputRequest.Read(_bitUnpacker, _inputBuffer);
                _inputBuffer.RemoveRange(0, Math.Max(0, _inputBuffer.Count - MaxInputs));
                NoteSeen(_lastSeenServerTick);
                break;
            case ClientPacketContent.GameList:
                _wantsGameList = true;
                break;
            case ClientPacketContent.Ping:
                var clientTime = PingRequest.Read(_bitUnpacker).TimeS;
                Send(new PingResponse(clientTime, simTime, IsAuthenticated), PingResponse.MaxSize, reliable: false);
                break;
            case ClientPacketContent.TharnSelect:
                _spawnRequest = SpawnRequest.Read(_bitUnpacker);
                break;
            case ClientPacketContent.RuleBookAck:
                var version = RulebookAckRequest.Read(_bitUnpacker).Version;
                if (version <= RuleBookInfo.SentVersion) RuleBookInfo.AckedVersion = Math.Max(version, RuleBookInfo.AckedVersion);
                break;
            case ClientPacketContent.InitialGameStateRequest:
                IsInitialGameStateRequested = true;

                // Asked again, the client could not use what it got.
                _isInitialStateSent &= _isInitialGameStateAcknowledged;
                break;
            case ClientPacketContent.InitialGameStateAcknowledge:
                _isInitialGameStateAcknowledged = true;
                break;
            default:
                if (!_hasSentUnknown) Log.Warning("Got unknown packet " + kind);
                _hasSentUnknown = true;
                break;
        }
    }

    /// <summary>
    /// The tick of the world in which the player acted: where his targets stood then, he hits them. He says it himself, but can't go back
    /// behind what he has seen meanwhile; a line that gets worse shows him nothing newer, and is believed. Nor can he know the tick that
    /// he acts in, as somebody inside the process does.
    /// </summary>
    private int FindSeenTick(in Sample sample)
    {
        NoteSeen(sample.VerifiedTick);
        return Math.Min(Math.Max(sample.VerifiedTick, _newestSeenTick - MaxShownLate), sample.PredictedTick);
    }

    /// <summary>Nobody has seen what was not sent.</summary>
    private void NoteSeen(int tick) => _newestSeenTick = Math.Max(_newestSeenTick, Math.Min(tick, _lastSentTick));

    private void Authenticate(AuthRequest request)
    {
        GameId = Clean(request.GameId);
        Id = Clean(request.PlayerId);
        Name = Clean(request.PlayerName);
        DeviceId = Clean(request.DeviceId);
        IsAuthenticated = true;
        Log.Info("Client for game " + GameId + " authenticated as " + Id + ":" + Name);
    }

    /// <summary>Texts go on to all others and into the log: only what can be seen, and no more than anybody needs.</summary>
    private static string Clean(string text)
    {
        var clean = new StringBuilder(text.Length);
        var bytes = 0;
        foreach (var character in text.EnumerateRunes())
        {
            if (!LogQuote.IsVisible(Rune.GetUnicodeCategory(character))) continue;
            bytes += character.Utf8SequenceLength;
            if (bytes > MaxTextBytes) break;
            clean.Append(character);
        }

        return clean.ToString();
    }

    private void Send<T>(in T message, int maxSize, bool reliable)
        where T : struct, IMessage
    {
        var buffer = bufferPool.Get(maxSize);
        _bitPacker.Reset(buffer, 0, buffer.Length);
        _bitPacker.PackMessage(message);
        serverPeer.SendMessage(buffer, 0, _bitPacker.ByteCount, reliable, putBufferToPool: true);
    }

    private byte[] StartLargeMessage()
    {
        var buffer = bufferPool.Get(LargeMessageSize);
        _bitPacker.Reset(buffer, 0, buffer.Length);
        return buffer;
    }
}
