namespace Tharn.Net;

/// <summary>Counts sizes by their time, such as those of a server's messages.</summary>
public interface IValueCounter
{
    void Add(int value, double time);
}

/// <summary>What a game server's messages weigh, both ways.</summary>
public sealed record TrafficCounters(IValueCounter Received, IValueCounter Sent);
