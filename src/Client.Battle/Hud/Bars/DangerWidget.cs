using Engine;

namespace Client.Battle;

/// <summary>
/// Says that the player is nearly dead, for as long as he is: the screen's edges and the empty part of his bar beat like a heart.
/// </summary>
public sealed class DangerWidget : Component
{
    /// <summary>Shares of the health: below the first it begins, from the second on it is as strong as it gets.</summary>
    private const float First = 0.25f;
    private const float Last = 0.08f;

    /// <summary>Seconds of one beat, as the heart sounds.</summary>
    private const float Period = 0.9f;
    private const float SecondBeat = 0.19f;
    private const float Falls = 5;

    /// <summary>What stays between two beats.</summary>
    private const float Rest = 0.55f;
    private const float FadeSpeed = 4;

    [Authored]
    private CanvasGroup[] _groups = [];

    private float _strength;
    private float _time;

    /// <summary>Call it each frame.</summary>
    public void Show(float health, float maxHealth)
    {
        var share = maxHealth > 0 ? health / maxHealth : 1;
        var wanted = share is > 0 and <= First ? float.Lerp(0.45f, 1, Math.Clamp((First - share) / (First - Last), 0, 1)) : 0;
        _time = _strength > 0 ? (_time + Clock.DeltaTime) % Period : 0;
        _strength += Math.Clamp(wanted - _strength, -FadeSpeed * Clock.DeltaTime, FadeSpeed * Clock.DeltaTime);
        var beat = MathF.Max(BeatAfter(_time), 0.8f * BeatAfter(_time - SecondBeat));
        foreach (var group in _groups) group.Alpha = _strength * float.Lerp(Rest, 1, beat);
    }

    protected override void OnEnabled()
    {
        _strength = 0;
        foreach (var group in _groups) group.Alpha = 0;
    }

    private static float BeatAfter(float seconds) => seconds < 0 ? 0 : MathF.Exp(-Falls * seconds);
}
