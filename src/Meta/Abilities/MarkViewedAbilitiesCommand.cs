using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>The player has looked at new abilities.</summary>
public sealed record MarkViewedAbilitiesCommand(int TharnId, string[]? Abilities) : ICommand;

public static partial class Command
{
    public static ICommand MarkViewsAbilities(int tharnId, string[] abilities) => new MarkViewedAbilitiesCommand(tharnId, abilities);
}

internal sealed class MarkViewedAbilitiesCommandHandler : TharnCommandHandler<MarkViewedAbilitiesCommand>
{
    /// <summary>A locked ability has no item yet to mark; it is new when the player gets it.</summary>
    protected override void Execute(MarkViewedAbilitiesCommand command)
    {
        var tharn = Inventory.GetTharn(ItemId.ValueOf(command.TharnId));
        foreach (var name in (command.Abilities ?? []).Where(name => !string.IsNullOrWhiteSpace(name)))
        {
            if (tharn.FindAbility(name.Trim()) is { Lock.IsUnlocked: true } ability) ability.NewHint.MarkAsViewed();
        }
    }
}
