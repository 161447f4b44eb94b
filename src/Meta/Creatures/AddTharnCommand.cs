using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>An operator gives a player a creature.</summary>
public sealed record AddTharnCommand(string TharnId) : IAdminPanelCommand;

internal sealed class AddTharnCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<AddTharnCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("admin_panel");

    /// <summary>An order for all meets players who have bought the creature already.</summary>
    public void Handle(ICommandContext context, AddTharnCommand command)
    {
        var blueprint = Catalog.GetTharnBlueprint(ItemBlueprintId.ValueOf(command.TharnId));
        if (Inventory.CountTharnsWithType(blueprint.BalancePrefix) >= blueprint.MaxCount)
            throw new TharnException($"The player has as many {blueprint.BalancePrefix} as anybody may own");

        Inventory.GrantTharn(Analytics, blueprint.Id, null);
    }
}
