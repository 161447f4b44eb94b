using Tharn.Common.RuleBook;
using Tharn.Sim;
using Tharn.Sim.Rules;

namespace Tharn.Net;

/// <summary>A participant of a match as the server sees it: a player over the network, a bot, or the player inside this process.</summary>
public interface IConnectedClient
{
    RuleBookInfo RuleBookInfo { get; }

    /// <summary>A bot plays, for whomever.</summary>
    bool IsBotControl { get; }

    /// <summary>No player belongs to this place: a bot holds it for the whole match.</summary>
    bool IsBotOwner { get; }

    bool IsConnected { get; }

    /// <summary>It left of its own accord.</summary>
    bool HasSaidGoodbye { get; }

    bool IsAuthenticated { get; }

    bool IsInitialGameStateRequested { get; }

    string GameId { get; }

    string Id { get; }

    string Name { get; set; }

    uint EntityId { get; set; }

    bool WantsGameList { get; }

    /// <summary>Unscaled seconds of its last message.</summary>
    double LastActiveS { get; }

    string DeviceId { get; }

    /// <summary>Reads what has arrived. Throws where it makes no sense.</summary>
    void Update(float simTime);

    void ApplyInput(IInputQueue queue);

    void SendGameListResponse(byte[] buffer, int start, int length);

    void SendAuthResponse(bool gameFound, string gameId);

    void SendRuleBook(TableSet ruleBook, IRuleBookHistory history);

    void SendWorldState(GameState gs, IGameStateHistory history, int maxReceivedInput);

    void Disconnect();
}
