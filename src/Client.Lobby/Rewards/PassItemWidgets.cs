using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The season's pass as a reward.</summary>
public sealed class BattlePassRewardWidget : PoolObject;

/// <summary>Points for the season.</summary>
public sealed class BattlePassPointsWidget : PoolObject
{
    public Text Count = null!;
}

/// <summary>Time with premium.</summary>
public sealed class PremiumItem : PoolObject
{
    public Text Duration = null!;

    public void SetDuration(TimeSpan duration)
    {
        if (duration.Days > 0) Duration.Localize(LocalizationKeys.PremiumTimeDay, duration.Days);
        else Duration.Localize(LocalizationKeys.PremiumTimeHour, duration.Hours);
    }
}
