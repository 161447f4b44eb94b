using Microsoft.Extensions.Logging.Abstractions;
using Orleans.Utilities;

namespace Backend.Clients;

/// <summary>
/// Ends a player's connection in whichever process it is. There is one, wherever it lives. Players themselves don't remember their
/// connection: whoever only looks at his creatures for a while is put out of the memory, and his connection stays.
/// </summary>
public interface IConnectionsGrain : IGrainWithIntegerKey
{
    /// <summary>Each process tells of its connections again and again, since this grain may have died with another process.</summary>
    Task Join(IClientConnections connections);

    Task End(string playerId);
}

/// <inheritdoc cref="IConnectionsGrain"/>
[KeepAlive]
public sealed class ConnectionsGrain : Grain, IConnectionsGrain
{
    /// <summary>Whoever is silent for so long has died.</summary>
    private static readonly TimeSpan Lifetime = TimeSpan.FromMinutes(1);

    private readonly ObserverManager<IClientConnections> _processes = new(Lifetime, NullLogger.Instance);

    public Task Join(IClientConnections connections)
    {
        _processes.Subscribe(connections, connections);
        return Task.CompletedTask;
    }

    public Task End(string playerId) => _processes.Notify(connections =>
    {
        connections.End(playerId);
        return Task.CompletedTask;
    });
}
