using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>One medal with its name.</summary>
public sealed class StatsTooltipRow : Component
{
    public Text AchievementName = null!;
    public Image AchievementSmallIcon = null!;

    /// <summary>Plain, gold.</summary>
    public ColorStyleComponent NameStyle = null!;
}
