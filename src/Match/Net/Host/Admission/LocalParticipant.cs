using Engine;
using Tharn.Common.RuleBook;
using Tharn.Sim;
using Tharn.Sim.Rules;

namespace Tharn.Net;

/// <summary>A participant inside the process: nothing travels, and every rule book counts as received.</summary>
public abstract class LocalParticipant(ITime time, string gameId, string id, string name) : IConnectedClient
{
    protected ITime Time { get; } = time;

    public InputHolder InputHolder { get; } = new();

    public RuleBookInfo RuleBookInfo { get; } = new();

    public abstract bool IsBotControl { get; }

    public abstract bool IsBotOwner { get; }

    public bool IsConnected { get; private set; } = true;

    public bool HasSaidGoodbye => false;

    public bool IsAuthenticated => true;

    public bool IsInitialGameStateRequested => true;

    public string GameId { get; } = gameId;

    public string Id { get; } = id;

    public string Name { get; set; } = name;

    public uint EntityId { get; set; }

    public bool WantsGameList => false;

    public double LastActiveS { get; private set; }

    public abstract string DeviceId { get; }

    protected bool HasInput { get; set; }

    /// <summary>Whether a wish to enter the fight may be passed on yet.</summary>
    protected virtual bool MaySpawn => true;

    public void Update(float simTime) => LastActiveS = Time.UnscaledTime;

    public void ApplyInput(IInputQueue queue)
    {
        if (HasInput) queue.ReceiveInput(EntityId, InputHolder.Frame);
        HasInput = false;
        if (InputHolder.SpawnRequest is not { } request || !MaySpawn) return;
        queue.ReceiveSpawnRequest(EntityId, request);
        InputHolder.SpawnRequest = null;
    }

    public void SendGameListResponse(byte[] buffer, int start, int length)
    {
    }

    public void SendAuthResponse(bool gameFound, string gameId)
    {
    }

    public void SendRuleBook(TableSet ruleBook, IRuleBookHistory history) =>
        RuleBookInfo.AckedVersion = RuleBookInfo.SentVersion = history.LatestVersion;

    public abstract void SendWorldState(GameState gs, IGameStateHistory history, int maxReceivedInput);

    public void Disconnect() => IsConnected = false;
}

/// <summary>
/// The player of a match that runs in the player's own process. The game writes the newest input into the holder each frame.
/// </summary>
public sealed class LocalClient(ITime time, string playerId, string gameId, string deviceId)
    : LocalParticipant(time, gameId, playerId, playerId)
{
    public override bool IsBotControl => false;

    public override bool IsBotOwner => false;

    public override string DeviceId => deviceId;

    public override void SendWorldState(GameState gs, IGameStateHistory history, int maxReceivedInput) => HasInput = true;
}
