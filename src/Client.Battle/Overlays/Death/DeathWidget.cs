using System.Numerics;
using Client.Texts;
using Engine;

namespace Client.Battle;

/// <summary>Passes over the screen when the player's creature falls, and names who did it. Real time counts, not the game's.</summary>
public sealed class DeathWidget : Component
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text _deathEvent = null!;

    [Authored]
    private Text _killerText = null!;

    [Authored]
    private CanvasGroup _death = null!;

    /// <param name="time">Seconds that the player lies dead.</param>
    /// <param name="killerName">Shown where a player did it.</param>
    /// <param name="killedByPlayer">False for the arena itself.</param>
    /// <param name="endGame">The player does not come back.</param>
    public void Play(float time, string killerName, bool killedByPlayer, bool endGame)
    {
        _death.Alpha = 0;
        _killerText.SceneObject.Active = killedByPlayer;
        if (killedByPlayer)
            _killerText.Localize(endGame ? "battle.elimination.killedby" : LocalizationKeys.KilledBy, new Typed(killerName));
        _deathEvent.Localize(endGame ? "battle.elimination.gameover" : killedByPlayer ? LocalizationKeys.Killed : "battle.dead");
        var (headline, killer) = (_deathEvent.Rect!, _killerText.Rect!);
        // The words wait there for a moment: on the screen they would stand cut off at its edge.
        var outside = -700 - (_death.Rect!.Width / 2);
        headline.AnchoredPosition = new Vector2(outside, 0);
        killer.AnchoredPosition = new Vector2(outside, -90);
        headline.LocalScale = killer.LocalScale = Vector3.One;
        var step = 0.1f * time;
        _sequence.Restart().Unscaled()
            .Alpha(_death, 1, 2 * step)
            .At(step).X(headline, -50, step).Ease(EaseKind.OutQuad).With.X(killer, -90, step).Ease(EaseKind.OutQuad)
            .At(2 * step).X(headline, 50, 6 * step).Ease(EaseKind.InOutSine).With.X(killer, 30, 6 * step).Ease(EaseKind.InOutSine)
            .At(8 * step).Scale(headline, 3, step).Ease(EaseKind.InQuint).With.Scale(killer, 3, step).Ease(EaseKind.InQuint)
            .With.X(headline, 800, step).Ease(EaseKind.InQuad).With.X(killer, 700, step).Ease(EaseKind.InQuad)
            .With.Alpha(_death, 0, step);
    }

    protected override void OnDestroyed() => _sequence.Kill();
}
