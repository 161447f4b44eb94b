namespace Tharn.Meta;

/// <summary>The class of an achievement's medal.</summary>
public enum AchievementKind
{
    Mvp = 0,
    Gold = 1,
    Silver = 2,
    Copper = 3,
    None = 4,
}
