namespace Client.View;

/// <summary>What the window stack needs of every window.</summary>
public interface IWindow
{
    /// <summary>Everything it shows has loaded. Asking is what lets it finish loading.</summary>
    bool IsReady { get; }

    bool IsShown { get; }

    void Show();

    void Hide();

    /// <summary>Makes it forget what it showed, for the next view state.</summary>
    void Clear();
}

public interface ILayerSettableWindow
{
    /// <summary>The place in the drawing order; higher ones lie above.</summary>
    int Layer { get; set; }
}

/// <summary>Base of every screen's interface: through these view states and updaters use a screen without knowing its looks.</summary>
public interface IExtendedWindow
{
    bool IsShown { get; }

    void Hide();

    void Show();

    /// <summary>From now on touches count for this screen while it is shown, and for the named state after that.</summary>
    void TrackHeatmap(IHeatmapHelper heatmapHelper, string stateId);
}

/// <summary>Counts touches by screen.</summary>
public interface IHeatmapHelper
{
    void ChangeWindow(string windowName);

    void SetActive(bool active);
}

public static class ExtendedWindowExtensions
{
    public static void SetShown(this IExtendedWindow window, bool isShown)
    {
        if (isShown) window.Show();
        else window.Hide();
    }
}
