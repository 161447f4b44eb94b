using Engine;

namespace Client.Battle;

/// <summary>The best players of the match in four things.</summary>
public sealed class CombatTopRanksWidget : Component
{
    public TopRanksRecordWidget TopDamageWidget = null!;
    public TopRanksRecordWidget TopStreakWidget = null!;
    public TopRanksRecordWidget TopDamageToTowersWidget = null!;
    public TopRanksRecordWidget TopTowerDestroyWidget = null!;

    public void Update(CombatRanksData data)
    {
        TopDamageWidget.Show(data.TopDamage);
        TopStreakWidget.Show(data.BestStreak);
        TopDamageToTowersWidget.Show(data.TopTowerDamage);
        TopTowerDestroyWidget.Show(data.TopTowersDestroyed);
    }
}
