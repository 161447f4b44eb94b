/*
 * Answers from the account's saved record: a step is due while its authored hint's id is missing
 * from CompletedSteps. Each call reads AccountData anew and so follows the account loaded at that
 * moment, which must exist by then.
 */
using Session.Preferences;

namespace Client.Tutorials;

/// <summary>For play without a backend: every authored hint is a step, and the player's record says which of them are done.</summary>
public sealed class LocalTutorialProgress(TutorialDb tutorialDb, IPrefsDataProvider prefsDataProvider) : ITutorialProgress
{
    public bool Disabled => Data.Disabled;

    public bool DisabledForever => false;

    public IEnumerable<TutorialStep> NotFinishedSteps => tutorialDb.Flags
        .Where(flag => !Data.CompletedSteps.Contains(flag.Id))
        .Select(flag => new TutorialStep(flag.Id, flag.Priority, flag.TimeView, flag.MaxViewCount, flag.MinBattleCount));

    private ITutorialData Data => prefsDataProvider.AccountData!.TutorialData;

    public Task<bool> MarkTutorialStepsAsCompleted(IReadOnlyList<string> stepIds)
    {
        // Except drops ids already stored and repeats within the batch: with "a" stored, the batch
        // a, b, b adds a single b.
        Data.CompletedSteps.AddRange(stepIds.Except(Data.CompletedSteps).ToArray());
        Data.Save();
        return Task.FromResult(true);
    }

    public void EnableTutorial() => Data.Disabled = false;

    public void DisableTutorial() => Data.Disabled = true;

    public Task ResetTutorial()
    {
        Data.CompletedSteps.Clear();
        Data.Save();
        return Task.CompletedTask;
    }
}
