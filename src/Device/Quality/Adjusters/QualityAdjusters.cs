namespace VX.QualityManager;

/// <summary>Changes the quality when all its conditions hold.</summary>
public class QualityAdjuster(QualityChanger? qualityChanger, params IReadOnlyList<ICondition> conditions)
{
    public IReadOnlyList<ICondition> Conditions { get; } = conditions;

    public virtual bool TryAdjustQuality() =>
        Conditions.All(condition => condition.IsInCondition()) && qualityChanger?.ChangeQuality() == true;
}

/// <summary>Lowers one setting when frames come too slowly, and raises one when there is room.</summary>
public sealed class FPSBasedQualityAdjuster(QualityManager qualityManager, float upgradeFrom, float degradeFrom, int framesCount)
    : QualityAdjuster(null)
{
    private readonly QualityAdjuster _downgrade = new(
        new BaseQualityChanger(qualityManager, BaseQualityChanger.ActionType.DowngradeSettings),
        new FPSCondition(framesCount, degradeFrom, isLessThan: true));

    private readonly QualityAdjuster _upgrade = new(
        new BaseQualityChanger(qualityManager, BaseQualityChanger.ActionType.UpgradeSettings),
        new FPSCondition(framesCount, upgradeFrom, isLessThan: false));

    public override bool TryAdjustQuality() => _downgrade.TryAdjustQuality() || _upgrade.TryAdjustQuality();
}

/// <summary>First in the list, it keeps the others from judging the start of the program.</summary>
/// <param name="timeSinceStartup">Seconds.</param>
public sealed class HoldQualityOnStartupAdjuster(float timeSinceStartup)
    : QualityAdjuster(new EmptyQualityChanger(), new TimeSinceStartupCondition(timeSinceStartup, isLessThan: true));
