using System.Numerics;
using Client.View;
using Common;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The hints of the first battles.</summary>
public interface IBattleTutorialWindow : IExtendedWindow
{
    UIMessage SkipAll { get; }

    UIMessage Skip { get; }

    UIMessage TutorialSwitch { get; }

    ITargetTutorialFlagWidget TowerWeakSpotTargetFlag { get; }

    /// <summary>After so many skips the whole tutorial is skipped.</summary>
    int SkipFlagCount { get; set; }

    void Init(bool firstBattle);

    void ShowFlag(TutorialFlagType flagType);

    void HideAll(bool isCompleted);

    void Refresh(ITargetTutorialFlagWidget widget, int tharnType);

    ITargetTutorialFlagWidget CreateTargetEnemyFlag();

    void NeutralPointSetPosition(Vector3 position, Camera currentCam, bool active);

    void LavaFlagSetPosition(Vector3 position, Camera currentCam, bool active);

    /// <param name="open">The abilities that the creature has, as the player's input names them.</param>
    void SetAbilityKeys(BitMask open);

    void SwitchTutorial(bool tutorialEnabled);
}

/// <summary>Marks what a tutorial hint is about.</summary>
public interface ITargetTutorialFlagWidget : IDisposable
{
    float Height { get; set; }

    void UpdateWidget(Vector3 playerPos, Vector3 selfPlayerPos, Camera currentCam, bool pivotInCenter);

    void SetActive(bool active);
}
