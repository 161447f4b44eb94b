using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>What the window shows from its opening until the client is there; its bar shows that time passes.</summary>
public sealed class InitialLoadingScreen : UiAnimation
{
    public const string FileName = "initialloadingscreen.prefab";

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text? _progressText;

    [Authored]
    private Slider? _progressSlider;

    [Authored]
    private Text? _note;

    private float _progress;
    private float _limit = 100;
    private int _lastPercentage = -1;

    /// <summary>Says what takes so long on a first start, and keeps the bar from running ahead of it.</summary>
    public void ShowGrowth(int done, int count)
    {
        _limit = 100f * done / count;
        _note!.Value = $"Growing the world: {done} of {count}";
    }

    /// <summary>The same for what comes from afar.</summary>
    /// <param name="share">Of what is missing here, from 0 to 1.</param>
    public void ShowDownload(float share)
    {
        _limit = 100 * share;
        _note!.Value = "Downloading the world";
    }

    /// <summary>Says why it is not the world that was asked for.</summary>
    public void ShowTrouble(string trouble)
    {
        _limit = 100;
        _note!.Value = trouble;
        // The sentence needs the whole line.
        _progressText!.SceneObject.Active = false;
    }

    protected override void OnStarted() => Restart(_sequence).Unscaled()
        .Number(() => _progress, value => _progress = value, 95, 1.5f)
        .Number(() => _progress, value => _progress = value, 100, 10);

    protected override void OnUpdate()
    {
        var shown = MathF.Min(_progress, _limit);
        _progressSlider!.Value = shown / 100;
        var percentage = (int)MathF.Ceiling(shown);
        if (percentage == _lastPercentage) return;
        _lastPercentage = percentage;
        _progressText!.Value = $"{percentage}%";
    }
}
