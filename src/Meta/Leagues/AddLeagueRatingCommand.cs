/*
 * Adds a signed amount to a player's rating through ModifyRatingWith, which stores it within the
 * catalog's bounds and may raise MaxGroup.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>An operator raises or lowers a player's rating.</summary>
public sealed record AddLeagueRatingCommand(int Amount) : IAdminPanelCommand;

internal sealed class AddLeagueRatingCommandHandler : TharnCommandHandler<AddLeagueRatingCommand>
{
    protected override void Execute(AddLeagueRatingCommand command) =>
        Profile.League.ModifyRatingWith(new LeagueRatingImpact(command.Amount));
}
