using Client.Texts;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The player's league, and how the match has moved them in it.</summary>
public sealed class LeaguePostCombatWidget : Component
{
    [Authored]
    private GainBar _leaguePoints = null!;

    [Authored]
    private Image _icon = null!;

    [Authored]
    private Text _leagueName = null!;

    [Authored]
    private Text _rating = null!;

    /// <summary>Gained, lost.</summary>
    [Authored]
    private ColorStyleComponent _ratingColor = null!;

    public Button Button = null!;

    public void SetData(Sprite? icon, string leagueName, int ratingChange, float oldLeaguePoints, float currentLeaguePoints)
    {
        _icon.Sprite = icon;
        _leagueName.Localize(leagueName);
        (_rating.Value, _rating.SceneObject.Active) = ($"{ratingChange:+#;-#}", ratingChange != 0);
        _ratingColor.ApplyStyle(ratingChange > 0 ? 0 : 1);
        _leaguePoints.Play(oldLeaguePoints, currentLeaguePoints);
    }
}
