using Client.View;
using Engine;
using Tharn.Common;

namespace Client.Battle;

/// <summary>What one team has reached.</summary>
public sealed class TeamMatchResultWidget : Component
{
    private const int EliminatedStyle = 0;

    [Authored]
    private Text _score = null!;

    /// <summary>Points up for the winner.</summary>
    [Authored]
    private Transform? _leadershipArrow = null;

    [Authored]
    private SceneObject? _livesRoot = null;

    /// <summary>The copies lie beside it.</summary>
    [Authored]
    private ColorStyleComponent? _livePrefab = null;

    private int _lives;

    public void SetData(MatchMode mode, int score, bool isLeader, int allPlayers, int eliminatedPlayers)
    {
        if (_livesRoot is not null) _livesRoot.Active = mode == MatchMode.Elimination;
        _score.Write(score);
        if (_leadershipArrow is not null) _leadershipArrow.LocalRotation = Rotations.FromEuler(0, 0, isLeader ? 0 : 180);
        UpdateLives(allPlayers, eliminatedPlayers);
    }

    private void UpdateLives(int allPlayers, int eliminatedPlayers)
    {
        if (_livePrefab is null) return;
        for (; _lives < allPlayers; _lives++)
        {
            var life = _livePrefab.SceneObject.Instantiate(_livePrefab.Transform.Parent);
            life.Active = true;
            if (_lives >= allPlayers - eliminatedPlayers) life.GetComponent<ColorStyleComponent>()!.ApplyStyle(EliminatedStyle);
        }
    }
}
