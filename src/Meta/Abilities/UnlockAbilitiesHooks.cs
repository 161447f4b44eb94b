using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Opens the abilities and slots that time or an earlier command has brought within reach.</summary>
internal sealed class UnlockAbilitiesBeforeCommandExecution : UnlockAbilitiesHook, IBeforeCommandExecuteHook
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("unlock_ability_with_before_trigger");
}

/// <summary>Opens the abilities and slots that the command has brought within reach, and files them under it.</summary>
internal sealed class UnlockAbilitiesAfterCommandExecution : UnlockAbilitiesHook, IAfterCommandExecuteHook
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction =>
        Current.Data.GetOptional<TharnAnalyticsTransaction>(AnalyticsTransactionTypeKey)
            .GetOr(() => new TharnAnalyticsTransaction("unlock_ability_with_after_trigger"));
}

internal abstract class UnlockAbilitiesHook : TharnCommandHandlerWithAnalytics
{
    public void Execute()
    {
        // The lobby shows a slot as open as soon as the player's level is high enough.
        foreach (var slot in DropTeam.FindAllSlots().Where(slot => slot.Lock.IsLocked))
            slot.Lock.TryUnlockViaTriggeredStrategies(Player, Analytics);

        foreach (var tharn in Inventory.FindAllTharn())
        {
            foreach (var slot in tharn.AbilitySlots.Where(slot => slot.Lock.IsLocked || slot.Id.IsEmpty))
                slot.Lock.TryUnlockViaTriggeredStrategies(Player, Analytics);

            foreach (var ability in tharn.Abilities.Where(ability => ability.Lock.IsLocked))
                ability.Lock.TryUnlockViaTriggeredStrategies(Player, Analytics);
        }
    }
}
