using Engine;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots;

/// <summary>A bot in a place of the match: one of the line-up, or one that stands in for an absent player.</summary>
public sealed class BotClient : LocalParticipant
{
    private const float FirstTharnSpawnDelayS = 10;
    private readonly IBotValues _botValues;
    private readonly BotDecisionMaker _botDecisionMaker;
    private readonly double _allowedSpawnTime = -1;

    public BotClient(ITime time, string gameId, string id, string name, IBotValues botValues, BotContext context, bool isBotOrigin)
        : base(time, gameId, id, name)
    {
        _botValues = botValues;
        _botDecisionMaker = new BotDecisionMaker(context);
        IsBotOwner = isBotOrigin;
    }

    /// <summary>Takes over from a client that went silent. It waits before it spends the player's tokens.</summary>
    public BotClient(ITime time, IConnectedClient client, IBotValues botValues, BotContext context)
        : this(time, client.GameId, client.Id, client.Name, botValues, context, isBotOrigin: false)
    {
        EntityId = client.EntityId;
        _allowedSpawnTime = time.UnscaledTime + FirstTharnSpawnDelayS;
    }

    public override bool IsBotControl => true;

    public override bool IsBotOwner { get; }

    public override string DeviceId => "";

    protected override bool MaySpawn => _allowedSpawnTime < Time.UnscaledTime;

    /// <summary>Decides on the state of the tick that just ended; the input counts in the next.</summary>
    public override void SendWorldState(GameState gs, IGameStateHistory history, int maxReceivedInput)
    {
        if (gs.WorldState.Avatar[EntityId] is null) return;
        _botDecisionMaker.FillInputForState(InputHolder, gs, EntityId);
        if (!_botValues.BotsAreActive) InputHolder.Frame = default;
        InputHolder.SetTick(gs.Time);
        HasInput = true;
    }
}
