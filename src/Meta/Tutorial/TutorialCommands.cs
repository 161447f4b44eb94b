/*
 * Carries the player's tutorial choices as commands. The factory methods build them, and for each
 * command a handler passes the request on to Player.Tutorial, where the state and its rules live.
 * Only the marking of steps has data to check: its form in the factory, and the existence of the
 * steps when the handler runs.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Wants no more lessons.</summary>
public sealed record DisableTutorialCommand : ICommand;

/// <summary>Wants lessons again.</summary>
public sealed record EnableTutorialCommand : ICommand;

/// <summary>Starts the lessons over.</summary>
public sealed record ResetTutorialCommand : ICommand;

/// <summary>The player has seen that he may repeat the lessons.</summary>
public sealed record DisableTutorialRetryNotificationCommand : ICommand;

/// <summary>Has learnt some lessons.</summary>
public sealed record MarkTutorialStepsAsCompletedCommand(string[]? CompletedSteps) : ICommand;

public static partial class Command
{
    public static ICommand DisableTutorial() => new DisableTutorialCommand();

    public static ICommand EnableTutorial() => new EnableTutorialCommand();

    public static ICommand ResetTutorial() => new ResetTutorialCommand();

    public static ICommand DisableTutorialRetryNotification() => new DisableTutorialRetryNotificationCommand();

    /// <summary>
    /// Refuses a list that is empty or has blank ids before a command is made. Whether the steps
    /// exist isn't known here; Tutorial.MarkStepAsCompleted checks that against the config.
    /// </summary>
    public static ICommand MarkTutorialStepsAsCompleted(string[] completedSteps)
    {
        Ensure.NotEmpty(completedSteps, nameof(completedSteps), "There is no any step to mark as completed.");
        Ensure.That(
            !completedSteps.Any(string.IsNullOrWhiteSpace), nameof(completedSteps), "Completed steps contains null or blank identifiers.");
        return new MarkTutorialStepsAsCompletedCommand(completedSteps);
    }
}

/// <summary>
/// Sets the ordinary switch, not the permanent one, so EnableTutorialCommand can undo it.
/// </summary>
internal sealed class DisableTutorialCommandHandler : TharnCommandHandler<DisableTutorialCommand>
{
    protected override void Execute(DisableTutorialCommand command) => Player.Tutorial.DisableTutor();
}

internal sealed class EnableTutorialCommandHandler : TharnCommandHandler<EnableTutorialCommand>
{
    protected override void Execute(EnableTutorialCommand command) => Player.Tutorial.EnableTutor();
}

/// <summary>
/// Removes step flags only. A player who has switched the tutorial off also needs
/// EnableTutorialCommand to see the steps again.
/// </summary>
internal sealed class ResetTutorialCommandHandler : TharnCommandHandler<ResetTutorialCommand>
{
    protected override void Execute(ResetTutorialCommand command) => Player.Tutorial.Reset();
}

internal sealed class DisableTutorialRetryNotificationCommandHandler : TharnCommandHandler<DisableTutorialRetryNotificationCommand>
{
    protected override void Execute(DisableTutorialRetryNotificationCommand command) => Player.Tutorial.DisableRetryNotification();
}

internal sealed class MarkTutorialStepsAsCompletedCommandHandler : TharnCommandHandler<MarkTutorialStepsAsCompletedCommand>
{
    protected override void Execute(MarkTutorialStepsAsCompletedCommand command)
    {
        // A command made without the factory may have no list, which counts as no steps. Steps are
        // marked in turn, and the first unknown id throws, so those after it aren't reached. A
        // repeated id merely sets its flag again.
        foreach (var step in command.CompletedSteps ?? []) Player.Tutorial.MarkStepAsCompleted(new TutorialStepId(step));
    }
}
