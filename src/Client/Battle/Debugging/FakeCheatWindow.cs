/*
 * Fills the cheat-window interfaces with members that do nothing, so that callers can subscribe,
 * set and call without checking for null. The message objects exist but nothing here raises them,
 * and the methods have empty bodies.
 */
using Client.Screens;
using Client.View;
using Tharn.Sim.Systems;

namespace Client.Battle.Debugging;

/// <summary>Stands where the testers' panel would: it is never seen, and nothing is ever pressed on it.</summary>
public sealed class FakeCheatWindow : ICheatWindow, IGameCheatWindow, IWindow, ILayerSettableWindow, IDisposable
{
    /// <summary>
    /// The same object plays both roles, so there is no second window to create or dispose.
    /// </summary>
    public IGameCheatWindow Game => this;

    public CheatWindowCategories Categories { get; set; }

    public UIMessage<CheatKillCommandType> ExecuteKillCheatCommand { get; } = new();

    public UIMessage<uint> ExecuteSetTokensCheatCommand { get; } = new();

    public UIMessage ExecuteHasteCheatCommand { get; } = new();

    public UIMessage<ushort> ExecuteTeleportToSpawnPointCheatCommand { get; } = new();

    public UIMessage<CheatEndGameCommandType> ExecuteEndGameCommand { get; } = new();

    public UIMessage<bool> ExecuteSetBotActiveCommand { get; } = new();

    /// <summary>
    /// Ready though not shown: a caller that checks for readiness finds it at once.
    /// </summary>
    public bool IsReady => true;

    public bool IsShown => false;

    public int Layer { get; set; }

    public void Show()
    {
    }

    public void Hide()
    {
    }

    public void Clear()
    {
    }

    public void TrackHeatmap(IHeatmapHelper heatmapHelper, string stateId)
    {
    }

    public void Dispose()
    {
    }
}
