using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The root of the battle's hints. The mouse is busy aiming, so keys press the buttons, as the screen says.</summary>
public sealed class BattleTutorialWidget : Component
{
    public TutorialFlagWidget Running = null!;
    public TutorialFlagWidget Shooting = null!;
    public TutorialFlagWidget Rotation = null!;
    public TutorialFlagWidget GameGoal = null!;
    public TargetContainerTutorialFlagWidget KillTargets = null!;
    public TargetContainerTutorialFlagWidget TowerTargets = null!;
    public TutorialFlagWidget KillFlag = null!;
    public TutorialWorldTooltip NeutralPointTooltip = null!;
    public TutorialFlagWidget Capturing = null!;
    public TutorialFlagWidget Captured = null!;
    public TutorialFlagWidget EnemyOnPoint = null!;
    public TutorialFlagWidget TimeToKillTowers = null!;
    public TutorialFlagWidget Healing = null!;
    public TutorialFlagWidget TimeToHeal = null!;
    public TutorialFlagWidget SecondaryAbility = null!;
    public SceneObject[] AbilityKeys = [];
    public TutorialWorldTooltip LavaFlag = null!;
    public SceneObject TutorialDisabledTooltip = null!;
    public TutorialToggleWidget TutorialToggle = null!;

    /// <summary>Every button below it skips the hint that it is on.</summary>
    [Authored]
    private SceneObject _hints = null!;

    public List<Button> Buttons { get; private set; } = [];

    protected override void OnCreated()
    {
        Buttons = _hints.GetComponentsInChildren<Button>(true);
        KeyStep.Add(SceneObject, ReadKeys);
    }

    private void ReadKeys()
    {
        var input = Runtime.Input;
        if (input.WasPressed(Key.X)) Buttons.Find(static button => button.IsActiveAndEnabled)?.Click();
        if (input.WasPressed(Key.H) && TutorialToggle.IsActiveAndEnabled) TutorialToggle.Toggle.Click();
    }
}
