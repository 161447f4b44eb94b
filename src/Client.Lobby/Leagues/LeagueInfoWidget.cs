using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>One league in the row of all.</summary>
public sealed class LeagueInfoWidget : Component
{
    public Button Button = null!;

    /// <summary>The way to the next league.</summary>
    [Authored]
    private Slider _leagueProgress = null!;

    [Authored]
    private Image _leagueIcon = null!;

    [Authored]
    private Text _leagueName = null!;

    [Authored]
    private Text _leagueLeftBound = null!;

    [Authored]
    private SceneObject _currentLeague = null!;

    [Authored]
    private SceneObject _passedLeague = null!;

    /// <summary>Of the sign: not reached, reached, the player's.</summary>
    [Authored]
    private ColorStyleComponent _color = null!;

    [Authored]
    private LeagueSelectAnimation _selectAnimation = null!;

    private bool? _isSelected;

    public void SetData(int currentRating, int leftBound, Sprite? icon, string leagueNameKey, bool isSelectedLeague, bool currentLeague)
    {
        _leagueIcon.Sprite = icon;
        _leagueName.Localize(leagueNameKey);
        _leagueLeftBound.Localize("leagues.minpoints", leftBound);
        _currentLeague.Active = currentLeague;
        _passedLeague.Active = currentRating >= leftBound && !currentLeague;
        _color.ApplyStyle(currentLeague ? 2 : currentRating >= leftBound ? 1 : 0);
        if (_isSelected == isSelectedLeague) return;
        _isSelected = isSelectedLeague;
        if (isSelectedLeague) _selectAnimation.Selected();
        else _selectAnimation.Default();
    }

    /// <param name="normalizedRating">Below 0 before the league, above 1 after it.</param>
    public void SetProgress(float normalizedRating, bool hasNext)
    {
        _leagueProgress.SceneObject.Active = hasNext;
        _leagueProgress.Value = Math.Clamp(normalizedRating, 0, 1);
    }
}

/// <summary>Raises the card of the league whose chests are shown, and darkens the others.</summary>
public sealed class LeagueSelectAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    /// <summary>Covers the card.</summary>
    [Authored]
    private CanvasGroup _darken = null!;

    [Authored]
    private SceneObject _frame = null!;

    [Authored]
    private float _raisedBy = 8;

    public void Selected() => Play(_raisedBy, 0);

    public void Default() => Play(0, 1);

    private void Play(float y, float dark)
    {
        _frame.Active = dark == 0;
        _darken.Alpha = 0;
        Restart(_sequence).Y(_rect, y, 0.3f).Ease(EaseKind.OutQuad).With.Alpha(_darken, dark, 0.2f);
    }
}
