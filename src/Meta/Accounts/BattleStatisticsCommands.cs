/*
 * Lets an operator raise a player's stored battle counters, medals or games played, through
 * Profile.BattleStatistics. Both handlers pass the number through Ensure.Positive, so these
 * commands are not a way to lower a counter.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>An operator gives a player medals.</summary>
public sealed record AddAchievementCommand(string Name, int Amount) : IAdminPanelCommand;

/// <summary>An operator lets a player count as one who has played more.</summary>
public sealed record IncrementGamesCountCommand(int Value) : IAdminPanelCommand;

internal sealed class AddAchievementCommandHandler : TharnCommandHandler<AddAchievementCommand>
{
    protected override void Execute(AddAchievementCommand command)
    {
        // The name becomes the last part of the attribute's path, so a blank one would count under
        // no medal.
        Ensure.NotBlank(command.Name, nameof(command.Name));
        Profile.BattleStatistics.AddAchievements(command.Name, Ensure.Positive(command.Amount, nameof(command.Amount)));
    }
}

internal sealed class IncrementGamesCountCommandHandler : TharnCommandHandler<IncrementGamesCountCommand>
{
    protected override void Execute(IncrementGamesCountCommand command) =>
        Profile.BattleStatistics.GamesCount += Ensure.Positive(command.Value, nameof(command.Value));
}
