using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The two wide buttons under the results, which trade places when the page turns.</summary>
/// <remarks>The first c of its name is a Cyrillic letter, by which templates know it: copy it, or nothing finds the class.</remarks>
public sealed class PostсombatButtonsAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Button _resultButton = null!;

    [Authored]
    private Button _statButton = null!;

    [Authored]
    private Button _exitButton = null!;

    [Authored]
    private LayoutElement _layoutStat = null!;

    [Authored]
    private Text _textStat = null!;

    [Authored]
    private Image _iconResult = null!;

    [Authored]
    private LayoutElement _layoutExit = null!;

    [Authored]
    private Text _textExit = null!;

    [Authored]
    private Image _iconExit = null!;

    [Authored]
    private float _thinValue = 140;

    [Authored]
    private float _wideValue = 490;

    public void PlayToRewards() => Play(false);

    public void PlayToStatistic() => Play(true);

    private void Play(bool toStatistic)
    {
        _sequence.Kill();
        _resultButton.SceneObject.Active = false;
        _statButton.SceneObject.Active = true;
        SetInteractable(false);
        var (wide, thin) = toStatistic ? (_layoutStat, _layoutExit) : (_layoutExit, _layoutStat);
        Restart(_sequence).Unscaled()
            .MinWidth(thin, _thinValue, 0.3f).With.MinWidth(wide, _wideValue, 0.3f)
            .With.Alpha(_iconExit, toStatistic ? 1 : 0, 0.1f)
            .With.Alpha(_textExit, toStatistic ? 0 : 1, 0.2f)
            .With.Alpha(_textStat, toStatistic ? 1 : 0, 0.1f)
            .With.Alpha(_iconResult, toStatistic ? 0 : 1, 0.2f)
            .OnComplete(() =>
            {
                SetInteractable(true);
                if (toStatistic) return;
                _resultButton.SceneObject.Active = true;
                _statButton.SceneObject.Active = false;
            });
    }

    private void SetInteractable(bool value) => _exitButton.Interactable = _resultButton.Interactable = _statButton.Interactable = value;
}
