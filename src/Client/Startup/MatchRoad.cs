using Nexarch.Gateways;
using Session.Models;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>What came of the last attempt to play.</summary>
public enum MatchEnding
{
    /// <summary>There was no attempt yet.</summary>
    None,

    /// <summary>It led into no match.</summary>
    Failed,

    /// <summary>The player, or a broken connection, ended the match before its time.</summary>
    Left,
    Regular,
}

/// <summary>Match after match without a lobby: where they are played, and how the last one ended.</summary>
/// <param name="server">Null for matches on this machine.</param>
/// <param name="quit">Ends the program.</param>
public sealed class MatchRoad(HostAndPort? server, Func<string> playerName, Action quit)
{
    public HostAndPort? Server => server;

    public MatchEnding LastEnding { get; private set; }

    /// <summary>Call it once a frame, before the model's step.</summary>
    public void Watch(IApplicationModel model)
    {
        if (model.InterpolatedState is { } state) LastEnding = SingletonUtils.MatchEnded(state) ? MatchEnding.Regular : MatchEnding.Left;
    }

    public void Enter(IModelOperations modelOperations)
    {
        LastEnding = MatchEnding.Failed;
        if (server is { } address) modelOperations.CreateAndConnect(address.Host, playerName());
        else modelOperations.StartGameSearching();
    }

    public void Quit() => quit();
}
