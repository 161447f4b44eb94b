using Client.Texts;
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

    [Authored]
    private Button? _playNow;

    private float _progress;
    private float _limit = 100;
    private int _lastPercentage = -1;

    /// <summary>The player does not want to wait for a download.</summary>
    public event Action PlaysNow
    {
        add => _playNow!.Clicked.AddListener(value);
        remove => _playNow!.Clicked.RemoveListener(value);
    }

    /// <summary>Says what takes so long on a first start, and keeps the bar from running ahead of it.</summary>
    public void ShowGrowth(int done, int count)
    {
        _limit = 100f * done / count;
        _note!.Value = LocalizationWrapper.Localize("passage.growing", done, count);
    }

    /// <summary>The same for what comes from afar.</summary>
    /// <param name="share">Of what is missing here, from 0 to 1.</param>
    /// <param name="mayPlay">There is a world here already, only an older one.</param>
    public void ShowDownload(float share, bool mayPlay)
    {
        _limit = 100 * share;
        _note!.Value = LocalizationWrapper.Localize("passage.downloading");
        _playNow!.SceneObject.Active = mayPlay;
    }

    /// <summary>Says why it is not the world that was asked for.</summary>
    public void ShowTrouble(string trouble)
    {
        _limit = 100;
        _note!.Value = LocalizationWrapper.Localize("passage.trouble", trouble);
        _playNow!.SceneObject.Active = false;
        // The sentence needs the whole line.
        _progressText!.SceneObject.Active = false;
    }

    protected override void OnStarted() => Restart(_sequence).Unscaled()
        .Number(() => _progress, value => _progress = value, 95, 1.5f)
        .Number(() => _progress, value => _progress = value, 100, 10);

    protected override void OnUpdate()
    {
        if (_playNow!.SceneObject.Active && Runtime.Input.WasPressed(Key.Escape)) _playNow.Click();
        var shown = MathF.Min(_progress, _limit);
        _progressSlider!.Value = shown / 100;
        var percentage = (int)MathF.Ceiling(shown);
        if (percentage == _lastPercentage) return;
        _lastPercentage = percentage;
        _progressText!.Value = $"{percentage}%";
    }
}
