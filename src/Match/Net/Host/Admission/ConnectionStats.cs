/*
 * Counts players and bots apart, by IsBotControl; whoever replaces a client must call Remove for
 * the old one and Add for the new.
 */
namespace Tharn.Net;

/// <summary>How many take part in a match.</summary>
public sealed class ConnectionStats
{
    public int PlayerCount { get; private set; }

    public int BotCount { get; private set; }

    public int TotalClientCount => PlayerCount + BotCount;

    public void Add(IConnectedClient client) => Count(client, 1);

    public void Remove(IConnectedClient client) => Count(client, -1);

    public override string ToString() => $"{TotalClientCount} connections: P{PlayerCount} + B{BotCount}";

    private void Count(IConnectedClient client, int change)
    {
        // Read on both calls, so the flag must not change in between.
        if (client.IsBotControl) BotCount += change;
        else PlayerCount += change;
    }
}
