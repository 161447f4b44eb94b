using System.Numerics;
using Client.Tutorials;
using Client.View;
using Common;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The hints over the fight. Only their buttons take the pointer: the controls lie below.</summary>
public sealed class BattleTutorialWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<BattleTutorialWidget>(prefabsProvider, uiRootProvider, "battletutorial.prefab", false), IBattleTutorialWindow
{
    private readonly List<TutorialFlagWidget> _openedFlags = new(2);
    private int _skipCount;

    public UIMessage SkipAll { get; } = new();

    public UIMessage Skip { get; } = new();

    public UIMessage TutorialSwitch { get; } = new();

    public ITargetTutorialFlagWidget TowerWeakSpotTargetFlag { get; private set; } = null!;

    public int SkipFlagCount { get; set; }

    public void Init(bool firstBattle) => Widget.TutorialToggle.SceneObject.Active = firstBattle;

    public void ShowFlag(TutorialFlagType flagType)
    {
        Open(FindWidget(flagType));
        if (flagType == TutorialFlagType.Shooting) Open(Widget.KillTargets);
    }

    public void HideAll(bool isCompleted)
    {
        foreach (var flag in _openedFlags)
        {
            if (isCompleted) flag.Complete();
            else flag.Hide();
        }

        _openedFlags.Clear();
    }

    public void Refresh(ITargetTutorialFlagWidget widget, int tharnType) => widget.Height = tharnDb.GetUi(tharnType)?.Height ?? 0;

    public ITargetTutorialFlagWidget CreateTargetEnemyFlag() =>
        Widget.KillTargets.TargetPrefab.Instantiate(Widget.KillTargets.Transform).GetComponent<ITargetTutorialFlagWidget>()!;

    public void NeutralPointSetPosition(Vector3 position, Camera currentCam, bool active) =>
        Widget.NeutralPointTooltip.UpdateWidget(position, currentCam, active);

    public void LavaFlagSetPosition(Vector3 position, Camera currentCam, bool active) =>
        Widget.LavaFlag.UpdateWidget(position, currentCam, active);

    public void SetAbilityKeys(BitMask open)
    {
        for (var index = 0; index < Widget.AbilityKeys.Length; index++) Widget.AbilityKeys[index].Active = open[index];
    }

    public void SwitchTutorial(bool tutorialEnabled) => Widget.TutorialToggle.TutorialSwitch(tutorialEnabled);

    protected override void OnWidgetInstantiate()
    {
        foreach (var button in Widget.Buttons) button.Clicked.AddListener(OnSkip);
        Widget.TutorialToggle.Toggle.Clicked.AddListener(TutorialSwitch.Set);
        TowerWeakSpotTargetFlag = Widget.TowerTargets.TargetPrefab.GetComponent<ITargetTutorialFlagWidget>()!;
    }

    private TutorialFlagWidget? FindWidget(TutorialFlagType flagType) => flagType switch
    {
        TutorialFlagType.Running => Widget.Running,
        TutorialFlagType.Rotation => Widget.Rotation,
        TutorialFlagType.GameGoal => Widget.GameGoal,
        TutorialFlagType.Shooting => Widget.Shooting,
        TutorialFlagType.Ability => Widget.SecondaryAbility,
        TutorialFlagType.KillTooltip => Widget.KillFlag,
        TutorialFlagType.NeutralPoint => Widget.NeutralPointTooltip,
        TutorialFlagType.Capturing => Widget.Capturing,
        TutorialFlagType.Captured => Widget.Captured,
        TutorialFlagType.TimeToKillTowers => Widget.TimeToKillTowers,
        TutorialFlagType.KillTowersWeakSpot => Widget.TowerTargets,
        TutorialFlagType.Healing => Widget.Healing,
        TutorialFlagType.TimeToHeal => Widget.TimeToHeal,
        TutorialFlagType.Lava => Widget.LavaFlag,
        TutorialFlagType.EnemyOnPoint or TutorialFlagType.HealingOnPointWithEnemy => Widget.EnemyOnPoint,
        _ => null,
    };

    private void Open(TutorialFlagWidget? flag)
    {
        if (flag is null) return;
        flag.Show();
        _openedFlags.Add(flag);
    }

    private void OnSkip()
    {
        // The button of a hint that is folding away skips nothing.
        if (_openedFlags.Count == 0) return;
        Skip.Set();
        if (++_skipCount != SkipFlagCount) return;
        SkipAll.Set();
        Widget.TutorialDisabledTooltip.Active = true;
    }
}
