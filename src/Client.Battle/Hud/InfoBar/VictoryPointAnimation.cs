using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Lets earned points pop in, stay for two seconds and leave upwards.</summary>
public sealed class VictoryPointAnimation : UiAnimation
{
    private const float Way = 21;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    [Authored]
    private RectTransform _icon = null!;

    [Authored]
    private RectTransform _text = null!;

    /// <summary>The next value may come now.</summary>
    [NotAuthored]
    public Action? ReadyToShowEvent;

    public bool CanShow { get; private set; } = true;

    public void Init()
    {
        _canvasGroup.Alpha = 0;
        SceneObject.Active = true;
    }

    public void Show()
    {
        CanShow = false;
        _canvasGroup.Alpha = 0;
        _text.LocalScale = Vector3.One;
        _icon.AnchoredPosition = _icon.AnchoredPosition with { Y = -Way };
        _text.AnchoredPosition = _text.AnchoredPosition with { Y = -Way };
        Restart(_sequence)
            .Alpha(_canvasGroup, 1, 0.2f).With.Scale(_text, 1.5f, 0.2f).Ease(Ease.Flash(2)).With.Y(_icon, 0, 0.2f).With.Y(_text, 0, 0.2f)
            .Wait(2)
            .Call(this, static self => self.SetDisabled());
    }

    /// <summary>What is left of one life has no place in the next.</summary>
    protected override void OnHidden() => Hide();

    private void SetDisabled()
    {
        var shown = _sequence.Current;
        ReadyToShowEvent?.Invoke();
        // The next value already has the place.
        if (_sequence.Current != shown) return;
        Restart(_sequence).Alpha(_canvasGroup, 0, 0.1f).With.Y(_icon, Way, 0.1f).With.Y(_text, Way, 0.1f)
            .Call(this, static self => self.Hide());
    }

    private void Hide()
    {
        _sequence.Kill();
        _canvasGroup.Alpha = 0;
        CanShow = true;
    }
}
