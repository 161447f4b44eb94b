using Engine;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots;

public interface IBotClientFactory
{
    IConnectedClient Create(string id, string name, bool isBotOrigin);

    /// <summary>A bot that plays on for somebody who went silent.</summary>
    IConnectedClient Create(IConnectedClient client);
}

/// <summary>Makes the bots of one match.</summary>
public sealed class BotClientFactory(
    ITime time, string gameId, IBotValues botValues, ITharnWorld world, IBotSettingProvider settings, IBotNavigation navigation,
    MatchRandom random)
    : IBotClientFactory
{
    private int _count;

    public IConnectedClient Create(string id, string name, bool isBotOrigin) =>
        new BotClient(time, gameId, id, name, botValues, CreateContext(), isBotOrigin);

    public IConnectedClient Create(IConnectedClient client) => new BotClient(time, client, botValues, CreateContext());

    private BotContext CreateContext() => new(world, settings, navigation, unchecked(random.Seed * 977 + _count++));
}
