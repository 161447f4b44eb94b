using Session.Models;
using Session.Preferences;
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

    /// <summary>What this device remembers of the player; null before he is known.</summary>
    ITutorialData? TutorialPrefs { get; }

    ITutorialFlag? ITutorialFlags.GetFlag(TutorialFlagType type) => GetFlag(type);

    /// <summary>Call it before each match: learns who plays and what is still due.</summary>
    void RefreshTutorial(IMetaData metaData);

    /// <summary>Null when the player has finished it. Says on the flag whether it may be shown now.</summary>
    new TutorialFlag? GetFlag(TutorialFlagType type);

    void SetFlagAsFinished(TutorialFlag flag, TutorialFlagResult result);

    void SetFlagAsFinished(TutorialFlagType flagType, TutorialFlagResult result);

    /// <summary>All hints come back, switched on.</summary>
    void ResetTutorial();

    /// <summary>The player was asked whether he wants the hints again, and won't be for long.</summary>
    void RetryTutorial();

    void SwitchTutorial();

    void DisableTutorial();

    /// <summary>Counts at most once for each battle.</summary>
    void FlagViewCountIncrement(TutorialFlag flag);

    TutorialFlag? GetMetaHighPriorityFlag();

    TutorialFlag? GetBattleHighPriorityFlag();

    TutorialFlag? GetPostCombatHighPriorityFlag();

    /// <summary>No hint that is left will ever be shown.</summary>
    void FinishTutorial();
}
