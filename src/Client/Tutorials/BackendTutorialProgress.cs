using Session.Models;

namespace Client.Tutorials;

/// <summary>What the signed-in player has learnt: the steps are the catalog's, and the backend keeps which of them are done.</summary>
public sealed class BackendTutorialProgress(IMetaData meta) : ITutorialProgress
{
    public bool Disabled => Tutorial?.Disabled ?? true;

    public bool DisabledForever => Tutorial?.DisabledForever ?? false;

    public IEnumerable<TutorialStep> NotFinishedSteps => Tutorial?.NotFinishedSteps.Select(step => new TutorialStep(
        step.Id.Value, step.Priority, (float)step.ShowTime.TotalSeconds, step.AttemptsCount, step.MinBattleCount, step.Disabled)) ?? [];

    private Tharn.Meta.Tutorial? Tutorial => meta.LatestPlayerSnapshot?.Tutorial;

    /// <summary>It waits for a link: the player is told of an order that got lost, and this one he has not given.</summary>
    public async Task<bool> MarkTutorialStepsAsCompleted(IReadOnlyList<string> stepIds) =>
        meta.State == MetaState.Connected && (await meta.MarkTutorialStepsAsCompleted([.. stepIds])).IsSuccess;

    public void EnableTutorial() => meta.EnableTutorial();

    public void DisableTutorial() => meta.DisableTutorial();

    public void RetryTutorial() => meta.RetryTutorial();

    public async Task<bool> ResetTutorial() => (await meta.ResetTutorial()).IsSuccess;
}
