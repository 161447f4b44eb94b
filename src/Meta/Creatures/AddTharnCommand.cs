using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>An operator gives a player a creature.</summary>
public sealed record AddTharnCommand(string TharnId) : IAdminPanelCommand;

internal sealed class AddTharnCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<AddTharnCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("admin_panel");

    public void Handle(ICommandContext context, AddTharnCommand command) =>
        Inventory.GrantTharn(Analytics, ItemBlueprintId.ValueOf(command.TharnId), null);
}
