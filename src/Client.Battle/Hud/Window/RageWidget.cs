using Engine;

namespace Client.Battle;

/// <summary>How near the creature is to its rage.</summary>
public sealed class RageWidget : Component
{
    [Authored]
    private UIRadialFillElement _progress = null!;

    [Authored]
    private RageAnimation _animation = null!;

    public void SetData(float progress, bool isActive)
    {
        _progress.SetValue(progress);
        _animation.SetRageActive(isActive);
    }
}
