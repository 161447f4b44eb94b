using Client.Texts;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>One line about the near end of the match. It goes by itself, since its number soon is no longer true.</summary>
public sealed class MatchEndMessageWidget : Component
{
    /// <summary>Its <see cref="MatchEndMessageAnimation"/> opens it, and switches it off at the end.</summary>
    [Authored]
    private SceneObject _root = null!;

    [Authored]
    private Text _text = null!;

    [Authored]
    private StateStyleComponent _style = null!;

    private LocalizedText _words = null!;

    public void SetText(string key, int style, int number)
    {
        _words.SetNumber(key, number);
        _style.ApplyStyle(style);
    }

    public void Show() => _root.Active = true;

    public void Hide() => _root.Active = false;

    protected override void OnCreated() => _words = _text.Localized();

    protected override void OnDisabled() => Hide();
}

/// <summary>Says it in the words and the colour of its kind.</summary>
public sealed class MatchEndMessageWindowWindow(MatchEndMessageWidget widget) : IMatchEndMessageWindow
{
    public void ShowMessage(MatchEndMessageType type, int number = 0)
    {
        widget.Hide();
        var (key, style) = type switch
        {
            MatchEndMessageType.AllyLastPlayer => (LocalizationKeys.BattleSpotlightAllyOneLeft, 1),
            MatchEndMessageType.EnemyLastPlayer => (LocalizationKeys.BattleSpotlightEnemyOneLeft, 2),
            MatchEndMessageType.AllyRemainPoints => (LocalizationKeys.BattleSpotlightAllyPointsLeft, 1),
            MatchEndMessageType.EnemyRemainPoints => (LocalizationKeys.BattleSpotlightEnemyPointsLeft, 2),
            MatchEndMessageType.RemainingTime => (LocalizationKeys.BattleSpotlightTimeLeft, 0),
            _ => ("", 0),
        };
        widget.SetText(key, style, number);
        widget.Show();
    }
}
