using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>
/// Gives a team another of the player's creatures where the catalog doesn't know the one that he has chosen. Who has none left gets one of
/// those that new players begin with.
/// </summary>
internal sealed class StandInHook : TharnCommandHandlerWithAnalytics, IAfterCommandExecuteHook
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("stand_in");

    public void Execute()
    {
        foreach (var slot in DropTeam.FindAllOpenSlots().Where(slot => slot.HasLostTharn && slot.IsEmpty).ToList())
            FindFreeTharn(slot).Just(slot.StandIn);
    }

    private Option<Tharn> FindFreeTharn(DropTeamSlot slot)
    {
        var owned = Inventory.FindAllTharn();
        if (owned.Count > 0)
        {
            return owned.Where(tharn => slot.IsCanAccept(tharn) && DropTeam.FindSlotWith(tharn).IsEmpty)
                .MaxByOrDefault(tharn => tharn.Level)
                .AsOption();
        }

        var first = Settings.Create(Catalog).Value.InitialTharnsFor(Experiments(TharnExperiments.InitialTharn))[0];
        return Option.Some(Inventory.GrantTharn(Analytics, first.Id, null));
    }
}
