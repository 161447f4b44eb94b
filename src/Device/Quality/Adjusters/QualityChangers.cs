namespace VX.QualityManager;

/// <summary>A way to change the quality.</summary>
public abstract class QualityChanger(QualityManager? qualityManager)
{
    public QualityManager? QualityManager { get; } = qualityManager;

    /// <summary>True when it did, or counts as if it had.</summary>
    public abstract bool ChangeQuality();
}

/// <summary>One step of the manager.</summary>
/// <param name="settingType">For the actions on one kind.</param>
public sealed class BaseQualityChanger(QualityManager qualityManager, BaseQualityChanger.ActionType action, Type? settingType = null)
    : QualityChanger(qualityManager)
{
    public enum ActionType
    {
        DowngradePreset = 0,
        UpgradePreset = 1,
        DowngradeSettings = 2,
        UpgradeSettings = 3,
        DowngradeSetting = 4,
        UpgradeSetting = 5,
    }

    public override bool ChangeQuality() => action switch
    {
        ActionType.DowngradePreset => QualityManager!.DowngradePreset(),
        ActionType.UpgradePreset => QualityManager!.UpgradePreset(),
        ActionType.DowngradeSettings => QualityManager!.DowngradeSettings(),
        ActionType.UpgradeSettings => QualityManager!.UpgradeSettings(),
        ActionType.DowngradeSetting when settingType is not null => QualityManager!.ChangeSetting(settingType, -1),
        ActionType.UpgradeSetting when settingType is not null => QualityManager!.ChangeSetting(settingType, 1),
        _ => false,
    };
}

public sealed class CustomActionQualityChanger(QualityManager qualityManager, Func<QualityManager, bool>? changeQualityFunction)
    : QualityChanger(qualityManager)
{
    public override bool ChangeQuality() => changeQualityFunction?.Invoke(QualityManager!) ?? false;
}

/// <summary>Changes nothing, and keeps those that come later from doing so.</summary>
public sealed class EmptyQualityChanger() : QualityChanger(null)
{
    public override bool ChangeQuality() => true;
}
