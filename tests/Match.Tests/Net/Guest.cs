using Engine;
using Tharn.Net;
using Tharn.Sim;
using Tharn.Sim.Rules;

namespace Match.Tests.Net;

/// <summary>Somebody in a match, without a network or a game of his own.</summary>
internal sealed class Guest(ITime time, string id, string device) : IConnectedClient
{
    private uint _sent;

    public List<bool> Answers { get; } = [];
    public int States { get; private set; }
    public bool Confirms { get; set; } = true;
    public RuleBookInfo RuleBookInfo { get; } = new();
    public bool IsBotControl => false;
    public bool IsBotOwner => false;
    public bool IsConnected { get; set; } = true;
    public bool HasSaidGoodbye { get; set; }
    public bool IsAuthenticated => true;
    public bool IsInitialGameStateRequested { get; set; } = true;
    public string GameId => "arena";
    public string Id { get; } = id;
    public string Name { get; set; } = id;
    public uint EntityId { get; set; }
    public bool WantsGameList => false;
    public double LastActiveS { get; private set; } = time.UnscaledTime;
    public string DeviceId => device;

    public void Confirm() => RuleBookInfo.AckedVersion = _sent;

    public void Update(float simTime)
    {
        if (IsConnected) LastActiveS = time.UnscaledTime;
    }

    public void ApplyInput(IInputQueue queue)
    {
    }

    public void SendGameListResponse(byte[] buffer, int start, int length)
    {
    }

    public void SendAuthResponse(bool gameFound, string gameId) => Answers.Add(gameFound);

    public void SendRuleBook(Tharn.Common.RuleBook.TableSet ruleBook, IRuleBookHistory history)
    {
        RuleBookInfo.SentVersion = _sent = history.LatestVersion;
        RuleBookInfo.SendTimeS = time.UnscaledTime;
        if (Confirms) Confirm();
    }

    public void SendWorldState(GameState gs, IGameStateHistory history, int maxReceivedInput) => States++;

    public void Disconnect() => IsConnected = false;
}
