/*
 * Clears the mark that a rating reset left on the profile and opens the compensation chest, where
 * the catalog names one.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>The player has seen that the leagues began anew.</summary>
public sealed record AcknowledgeResetRatingCommand : ICommand;

public static partial class Command
{
    public static ICommand AcknowledgeResetRating() => new AcknowledgeResetRatingCommand();
}

internal sealed class AcknowledgeResetRatingCommandHandler
    : TharnCommandHandlerWithAnalytics, ICommandHandler<AcknowledgeResetRatingCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("reset_rating");

    /// <summary>The compensation comes once for each reset.</summary>
    public void Handle(ICommandContext context, AcknowledgeResetRatingCommand command)
    {
        if (!Profile.League.ResetRatingFlag) return;
        // Cleared before the chest is opened, so that a repeated command returns above and pays
        // nothing.
        Profile.League.ResetRatingFlag = false;
        // Without a chest in the catalog the command still succeeds and only clears the flag.
        Catalog.Leagues.ResetRatingCompensationChest.Just(
            chest => LootBoxManager.Open(chest, Analytics, QuestCounters, removeJokers: false, null));
    }
}
