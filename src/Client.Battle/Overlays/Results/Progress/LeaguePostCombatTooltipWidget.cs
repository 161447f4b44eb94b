using Client.Texts;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Says in words what has happened to the player's league, and what the league pays.</summary>
public sealed class LeaguePostCombatTooltipWidget : Component
{
    [Authored]
    private Text _leagueName = null!;

    [Authored]
    private Text _rating = null!;

    [Authored]
    private Text _move = null!;

    /// <summary>One look for each <see cref="LeagueMove"/>.</summary>
    [Authored]
    private ColorStyleComponent _moveStyle = null!;

    [Authored]
    private SceneObject _bonuses = null!;

    [Authored]
    private Text _softBonus = null!;

    [Authored]
    private Text _hardBonus = null!;

    public void SetData(string leagueName, LeagueProgress progress)
    {
        var (soft, hard) = (progress.League.UiSoftBonus, progress.League.UiHardBonus);
        _leagueName.Localize(leagueName);
        _rating.Value = progress.Rating.ToString();
        _bonuses.Active = soft != 0 || hard != 0;
        (_softBonus.Value, _softBonus.SceneObject.Active) = ($"+{soft}%", soft != 0);
        (_hardBonus.Value, _hardBonus.SceneObject.Active) = ($"+{hard}%", hard != 0);
        _moveStyle.ApplyStyle((int)progress.Move);
        var key = progress.Move switch
        {
            LeagueMove.Up => "leagues.tooltip.leagueup",
            LeagueMove.Down => "leagues.tooltip.leaguedown",
            LeagueMove.AtTheTop => "leagues.tooltip.leaguelimit",
            _ => "leagues.tooltip.pointstoenter",
        };
        _move.LocalizeChosen(key, progress.MissingPoints);
    }
}
