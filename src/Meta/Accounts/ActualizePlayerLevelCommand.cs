/*
 * Lets the player's level progression catch up: it opens the reward boxes of the levels left
 * behind and moves the current level to the actual one, or does nothing if they are equal. The
 * handler throws where the profile has no progression.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Takes the rewards of the account levels reached.</summary>
public sealed record ActualizePlayerLevelCommand : ICommand;

public static partial class Command
{
    public static ICommand ActualizePlayerLevel() => new ActualizePlayerLevelCommand();
}

internal sealed class ActualizePlayerLevelCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<ActualizePlayerLevelCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("level_up");

    public void Handle(ICommandContext context, ActualizePlayerLevelCommand command) => Profile.Progression
        .GetOrThrow(() => new TharnException("Can't actualize player progression because it doesn't configured."))
        .ActualizeCurrentLevel(LootBoxManager, Analytics, QuestCounters);
}
