using Client.Screens;
using Client.View;

namespace Client.Cheats;

/// <summary>Stands where the testers' panel would: it is never seen, and nothing is ever pressed on it.</summary>
public sealed class FakeCheatWindow : ICheatWindow, IWindow, ILayerSettableWindow, IDisposable
{
    public ISharedCheatWindow Shared { get; } = new SharedCheatWindow();

    public IGameCheatWindow Game { get; } = new GameCheatWindow();

    public IMetaCheatWindow Meta { get; } = new MetaCheatWindow();

    public CheatWindowCategories Categories { get; set; }

    public bool IsOpen => false;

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
