using Engine;

namespace Client.Battle;

/// <summary>The sight of a creature that lobs its shots and sees the arena from above.</summary>
public sealed class ArtilleryCrosshairWindow(ArtilleryCrosshairAnimation animation) : ISniperCrosshair
{
    private const float WarningSeconds = 1;

    private bool _warningEnabled;

    public bool IsActive { get; private set; }

    public void Init()
    {
        animation.Init();
        Hide(true);
    }

    public void Show()
    {
        animation.Activate();
        IsActive = true;
    }

    public void Hide(bool isDead)
    {
        if (isDead) animation.Whole.Active = false;
        else animation.Deactivate();
        (IsActive, _warningEnabled) = (false, false);
    }

    public void UpdateFeedback(bool isEnemyHit)
    {
        if (isEnemyHit) animation.HitFeedback();
    }

    /// <summary>A stance that lasts until it is left has no time to run out.</summary>
    public void UpdateWarning(float remainingDurationS)
    {
        if (_warningEnabled || remainingDurationS is <= 0 or > WarningSeconds) return;
        animation.AbilityEndWarning();
        _warningEnabled = true;
    }

    /// <summary>The view from above has no zoom.</summary>
    public void UpdateZoom(Camera battleCamera)
    {
    }
}
