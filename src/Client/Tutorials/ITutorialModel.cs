using Tharn.Content;
using Tharn.Net.Gameplay;

namespace Client.Tutorials;

/// <summary>The hints that the player has still to learn from, and the switch for all of them.</summary>
public interface ITutorialModel : ITutorialFlags
{
    IReadOnlyList<TutorialFlag> NotFinishedFlags { get; }

    TutorialDb? TutorialDb { get; }

    bool TutorialIsCompleted { get; }

    bool TutorialIsDisabled { get; }

    bool TutorialIsDisabledForever { get; }

    bool TutorialIsEnabled { get; }

    /// <summary>How many battles the player had fought when the tutorial began.</summary>
    int TutorialStartBattleCount { get; }

    ITutorialFlag? ITutorialFlags.GetFlag(TutorialFlagType type) => GetFlag(type);

    /// <summary>Null when the player has finished it. Says on the flag whether it may be shown now.</summary>
    new TutorialFlag? GetFlag(TutorialFlagType type);

    void SetFlagAsFinished(TutorialFlag flag, TutorialFlagResult result);

    void SetFlagAsFinished(TutorialFlagType flagType, TutorialFlagResult result);

    void ResetTutorial();

    void SwitchTutorial();

    void DisableTutorial();

    void RetryTutorial();

    /// <summary>Counts at most once for each battle.</summary>
    void FlagViewCountIncrement(TutorialFlag flag);

    TutorialFlag? GetMetaHighPriorityFlag();

    TutorialFlag? GetBattleHighPriorityFlag();

    TutorialFlag? GetPostCombatHighPriorityFlag();

    void FinishTutorial();
}

/// <summary>For players who need no hints, such as bots and those without a backend.</summary>
public sealed class FakeTutorialModel : ITutorialModel
{
    public IReadOnlyList<TutorialFlag> NotFinishedFlags => [];

    public TutorialDb? TutorialDb => null;

    public bool TutorialIsCompleted => false;

    public bool TutorialIsDisabled => false;

    public bool TutorialIsDisabledForever => false;

    public bool TutorialIsEnabled => false;

    public int TutorialStartBattleCount => 0;

    public TutorialFlag? GetFlag(TutorialFlagType type) => null;

    public void SetFlagAsFinished(TutorialFlag flag, TutorialFlagResult result)
    {
    }

    public void SetFlagAsFinished(TutorialFlagType flagType, TutorialFlagResult result)
    {
    }

    public void ResetTutorial()
    {
    }

    public void SwitchTutorial()
    {
    }

    public void DisableTutorial()
    {
    }

    public void RetryTutorial()
    {
    }

    public void FlagViewCountIncrement(TutorialFlag flag)
    {
    }

    public TutorialFlag? GetMetaHighPriorityFlag() => null;

    public TutorialFlag? GetBattleHighPriorityFlag() => null;

    public TutorialFlag? GetPostCombatHighPriorityFlag() => null;

    public void FinishTutorial()
    {
    }
}
