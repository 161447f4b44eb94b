/*
 * Answers each question about hints with nothing to show: no flags, no authored data, no
 * preferences, a battle count of zero. The commands have empty bodies, so calls in any order leave
 * no trace. Callers written against ITutorialModel thus run unchanged, as long as they accept null
 * from the lookups.
 */
using Session.Models;
using Session.Preferences;
using Tharn.Content;

namespace Client.Tutorials;

/// <summary>For players who need no hints, such as bots.</summary>
public sealed class FakeTutorialModel : ITutorialModel
{
    public IReadOnlyList<TutorialFlag> NotFinishedFlags => [];

    public TutorialDb? TutorialDb => null;

    public bool TutorialIsCompleted => false;

    /// <summary>
    /// False together with TutorialIsEnabled, so a caller must read the one it means and not negate
    /// the other.
    /// </summary>
    public bool TutorialIsDisabled => false;

    public bool TutorialIsDisabledForever => false;

    public bool TutorialIsEnabled => false;

    public int TutorialStartBattleCount => 0;

    public ITutorialData? TutorialPrefs => null;

    public void RefreshTutorial(IMetaData metaData)
    {
    }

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

    public void RetryTutorial()
    {
    }

    public void SwitchTutorial()
    {
    }

    public void DisableTutorial()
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
