using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A light runs over a creature's bar as long as it can grow; the bar fills and the figures flash when it does.</summary>
public sealed class TharnLevelUpAnimation : UiAnimation
{
    // Of the figures, after the ranks' own colours.
    private const int LevelUpColor = 5;
    private const int RankUpColor = 6;

    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _glareSequence = new();
    private readonly SequenceSlot _levelUpSequence = new();

    /// <summary>Lies over the bar when it is full.</summary>
    [Authored]
    private Image _fillFullBar = null!;

    [Authored]
    private Image _glare = null!;

    [Authored]
    private ColorStyleComponent _levelColor = null!;

    [Authored]
    private ColorStyleComponent _rankColor = null!;

    /// <summary>The light's way from the middle to either end.</summary>
    [Authored]
    private float _way = 180;

    /// <summary>The figures settle on its colour.</summary>
    public int Rank { get; set; }

    public void SetDefault()
    {
        _sequence.Kill();
        _fillFullBar.SceneObject.Active = false;
    }

    /// <summary>The player looks at what the next level brings.</summary>
    public void SetConfirmation(bool isRankUp)
    {
        _levelUpSequence.Kill();
        (_fillFullBar.SceneObject.Active, _fillFullBar.Alpha) = (true, 0);
        Restart(_sequence).Alpha(_fillFullBar, 1, isRankUp ? 0.2f : 0.5f).Call(GlareAnimation);
    }

    /// <summary>He has bought it.</summary>
    public void SetUpgrade(bool isRankUp)
    {
        ResetGlare();
        (_fillFullBar.SceneObject.Active, _fillFullBar.Alpha) = (true, 1);
        Restart(_sequence).Wait(0.1f).X(_glare.Rect!, _way, 0.15f).With.Alpha(_glare, 1, 0.1f).Call(() => Flash(isRankUp))
            .At(0.6f).Alpha(_glare, 0, 0.1f).Alpha(_fillFullBar, 0, 0.1f).Hide(_fillFullBar.SceneObject);
    }

    public void GlareAnimation()
    {
        ResetGlare();
        Restart(_glareSequence).X(_glare.Rect!, _way, 0.8f).With.Alpha(_glare, 1, 0.2f).At(0.6f).Alpha(_glare, 0, 0.2f).Wait(2).Loop();
    }

    /// <summary>The last level is bought with one more sweep, which goes on.</summary>
    public void StopGlareAnimations()
    {
        _glareSequence.Kill();
        _glare.Alpha = 0;
    }

    /// <summary>Something has grown by itself.</summary>
    /// <param name="from">A share of the level.</param>
    /// <param name="to">A share of the level.</param>
    public void PlayExp(float from, float to)
    {
        ResetGlare();
        (_fillFullBar.SceneObject.Active, _fillFullBar.Alpha, _fillFullBar.Rect!.AnchorMax) = (true, 1, new Vector2(from, 1));
        Restart(_sequence).Wait(0.3f).X(_glare.Rect!, _way, 1).With.Alpha(_glare, 1, 0.3f)
            .With.AnchorMax(_fillFullBar.Rect!, new Vector2(to, 1), 1).Ease(EaseKind.InOutQuint)
            .At(0.7f).Alpha(_glare, 0, 0.3f).Call(() => _fillFullBar.Rect!.AnchorMax = Vector2.One).Hide(_fillFullBar.SceneObject);
    }

    private void Flash(bool isRankUp)
    {
        var sequence = _levelColor.To(Restart(_levelUpSequence), isRankUp ? RankUpColor : LevelUpColor, 0.6f).Ease(EaseKind.OutQuart);
        if (isRankUp) _rankColor.To(sequence.With, RankUpColor, 0.6f).Ease(EaseKind.OutQuart);
        _levelColor.To(sequence, Rank, 0.3f).Ease(EaseKind.OutQuart);
        if (isRankUp) _rankColor.To(sequence.With, Rank, 0.3f).Ease(EaseKind.OutQuart);
    }

    private void ResetGlare()
    {
        _glare.SceneObject.Active = true;
        (_glare.Alpha, _glare.Rect!.AnchoredPosition) = (0, new Vector2(-_way, 0));
    }
}
