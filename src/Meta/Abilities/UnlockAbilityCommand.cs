/*
 * Opens a locked ability through its lock and, if a slot number came along, installs it there in
 * the same command. The handler makes its checks first: ability, readiness of the lock, slot. Then
 * it unlocks, installs and invalidates the player's cache, in that order.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Opens an ability of a creature, pays for it, and puts it into a slot if one is given.</summary>
/// <param name="Strategy">How the client thinks that it is opened; the lock decides.</param>
public sealed record UnlockAbilityCommand(int TharnId, string AbilityType, string? Strategy, int? SlotNumber) : ICommand;

public static partial class Command
{
    public static ICommand UnlockAbility(Ability ability, string strategy, Option<int> slotNumber) =>
        UnlockAbility(ability.Tharn.Id.Value, ability.Type.Value, strategy, slotNumber);

    /// <summary>
    /// An empty option becomes null, which the handler takes as a wish to unlock without
    /// installing.
    /// </summary>
    public static ICommand UnlockAbility(int tharnId, string abilityType, string strategy, Option<int> slotNumber) =>
        new UnlockAbilityCommand(tharnId, abilityType, strategy, slotNumber.TryGetValue(out var number) ? number : null);
}

internal sealed class UnlockAbilityCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<UnlockAbilityCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("buy_tharn_ability");

    public void Handle(ICommandContext context, UnlockAbilityCommand command)
    {
        var subject = $"tharn_id={command.TharnId},ability={command.AbilityType}";
        var tharn = Inventory.GetTharn(ItemId.ValueOf(command.TharnId));
        var ability = tharn.FindAbility(command.AbilityType) ?? throw new TharnException($"Can't find ability for unlock ({subject})");
        // A repeated command ends here without an error and without a second unlock. It does not
        // reach the slot either, so an ability that is already open has to be installed with the
        // install command.
        if (ability.Id.IsExists || ability.Lock.IsUnlocked) return;

        if (!ability.Lock.IsReadyForUnlock(Player))
            throw new TharnException($"There is not any available strategy to unlock ability ({subject})");

        // The slot is looked up before TryUnlock, so a wrong number throws before the unlock is
        // attempted.
        var slot = command.SlotNumber is { } number
            ? tharn.FindAbilitySlot(number) ?? throw new TharnException(
                $"Ability slot does not found ({subject},strategy={command.Strategy},slot={number})")
            : null;
        if (!ability.Lock.TryUnlock(Player, Analytics))
            throw new TharnException($"Something get wrong ({subject},strategy={command.Strategy})");

        slot?.Install(ability, Analytics);
        Player.InvalidateTharnCache();
    }
}
