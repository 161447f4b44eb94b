/*
 * Passes a player's request to BattleChest.Open; the command names no step, because Open itself
 * picks the lowest step with a stored chest and throws when there is none.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Opens the chest that matches have filled.</summary>
public sealed record OpenBattleChestCommand : ICommand;

public static partial class Command
{
    public static ICommand OpenBattleChest() => new OpenBattleChestCommand();
}

internal sealed class OpenBattleChestCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<OpenBattleChestCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("chest_open");

    public void Handle(ICommandContext context, OpenBattleChestCommand command) =>
        Player.BattleChest.Open(LootBoxManager, QuestCounters, Premium, Analytics);
}
