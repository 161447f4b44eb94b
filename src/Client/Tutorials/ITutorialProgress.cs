namespace Client.Tutorials;

/// <summary>A hint that is still due. Its numbers hold over those of the authored record with the same id.</summary>
/// <param name="ShowTime">Seconds.</param>
/// <param name="AttemptsCount">How often it is shown before it counts as ignored.</param>
public sealed record TutorialStep(string Id, int Priority, float ShowTime, int AttemptsCount, int MinBattleCount, bool Disabled = false);

/// <summary>Keeps what the current player has learnt: the backend, or this device where there is none.</summary>
public interface ITutorialProgress
{
    bool Disabled { get; }

    bool DisabledForever { get; }

    IEnumerable<TutorialStep> NotFinishedSteps { get; }

    /// <summary>False when it was refused and must be sent again.</summary>
    Task<bool> MarkTutorialStepsAsCompleted(IReadOnlyList<string> stepIds);

    void EnableTutorial();

    void DisableTutorial();

    /// <summary>The player has been asked whether he wants to repeat them.</summary>
    void RetryTutorial();

    /// <summary>Makes all steps due again.</summary>
    /// <returns>False where it was refused, and nothing has changed.</returns>
    Task<bool> ResetTutorial();
}
