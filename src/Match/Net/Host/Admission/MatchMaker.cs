using Tharn.Common.Logger;

namespace Tharn.Net;

/// <summary>
/// Brings clients that have signed in into a match. A server runs the three steps each frame, in this order, over those that wait.
/// Players that the backend matched name their game and need the first only.
/// </summary>
public static class MatchMaker
{
    public static void ReconnectClientsToExistingInstances(List<IGameInstance> instances, List<IConnectedClient> clients)
    {
        for (var i = clients.Count - 1; i >= 0; i--)
        {
            var client = clients[i];
            if (client.GameId.Length == 0) continue;
            clients.RemoveAt(i);
            if (instances.Find(game => game.Id == client.GameId) is { } instance)
            {
                instance.ClientManager.Connect(client);
                continue;
            }

            Log.Warning("Failed to reconnect client " + client.Id + " to GameInstance " + client.GameId);
            client.SendAuthResponse(false, client.GameId);
        }
    }

    /// <summary>
    /// Whoever comes back to a match needs no room there: his seat is his own. With no life left he looks for another match; to watch the
    /// end of this one he names it.
    /// </summary>
    public static void DispatchClientsToExistingInstances(
        List<IGameInstance> instances, List<IConnectedClient> clients, int maxPlayersPerMatch)
    {
        for (var i = 0; i < clients.Count;)
        {
            var client = clients[i];
            var instance = instances.Find(game => IsOut(game) == false)
                ?? instances.Find(game => IsOut(game) is null && !IsFull(game, maxPlayersPerMatch));
            if (instance is null) i++;
            else Connect(instance, clients, i);

            bool? IsOut(IGameInstance game) => game.ClientManager.IsOut(game.CurrentGameState, client);
        }
    }

    /// <param name="createDebug">Makes a match that takes everybody.</param>
    /// <param name="minPlayersToStartMatch">So many have to wait for a new match.</param>
    public static void DispatchClientsToNewInstances(
        Func<IGameInstance> createDebug, List<IGameInstance> instances, List<IConnectedClient> clients, int minPlayersToStartMatch,
        int maxPlayersPerMatch)
    {
        IGameInstance? current = null;
        while (clients.Count > 0)
        {
            if (current is null || IsFull(current, maxPlayersPerMatch))
            {
                if (clients.Count < minPlayersToStartMatch) return;
                current = createDebug();
                instances.Add(current);
            }

            Connect(current, clients, 0);
        }
    }

    /// <summary>
    /// Whoever begins to play leaves the other matches that the backend has sent him to: each pays for the time in which he was there, and
    /// nobody fights in two at once. Who only knocks leaves none, since what he says may have been long under way.
    /// </summary>
    public static void LeaveOtherInstances(List<IGameInstance> instances)
    {
        foreach (var chosen in instances)
        {
            if (chosen.IsDebug || chosen.ClientManager.Newcomer is not { } player) continue;
            foreach (var other in instances)
            {
                if (other != chosen && !other.IsDebug) other.ClientManager.Disconnect(player.Id);
            }
        }
    }

    private static bool IsFull(IGameInstance instance, int maxPlayersPerMatch) =>
        instance.ClientManager.Stats.TotalClientCount >= maxPlayersPerMatch || instance.Teams.IsUsedUp;

    private static void Connect(IGameInstance instance, List<IConnectedClient> clients, int index)
    {
        instance.ClientManager.Connect(clients[index]);
        clients.RemoveAt(index);
    }
}
