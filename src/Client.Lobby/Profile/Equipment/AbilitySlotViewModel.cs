using Client.Texts;

namespace Client.Lobby;

/// <summary>A creature's place for an ability. The first is for the one that it has for good.</summary>
public sealed class AbilitySlotViewModel(TharnViewModel tharn, EquipmentCache cache, int index)
    : EquipmentSlotViewModel<AbilityViewModel>(tharn, cache, index)
{
    public bool IsNative => Id.Index == 0;

    public override string ButtonTapId => "Ability_Slot";

    public override void Update()
    {
        var (number, @lock, installed) = Cache.Source.GetAbilityPlace(Id.Index);
        Reset(number);
        Lock = @lock;
        State = @lock.IsLocked ? SlotState.Locked : installed is null ? SlotState.Empty : SlotState.Full;
        if (State == SlotState.Full) SetContent(Cache.GetAbility(installed!));
    }

    public override void FillView(IInventorySlotPanel panel) => panel.AddAbility(this);

    public override void ShowLockMessage(IProfileMessage message)
    {
        if (Lock.LockReason == LockReason.LockedByTharnLevel) message.LockedAbilitySlot(new SlotNumber(Id.Number), Lock.RequiredTharnLevel);
        else base.ShowLockMessage(message);
    }

    /// <summary>
    /// Each creature that knows an ability has brought one of it, and free ones fit all. One is as good as another, so each kind is offered
    /// once: the fitted one, else one that the player has.
    /// </summary>
    protected override void LoadInventoryPage(InventoryPage<AbilityViewModel> page)
    {
        foreach (var copies in Cache.Source.Abilities.Select(Cache.GetAbility).Where(model => model.IsNative == IsNative)
            .GroupBy(static model => model.AbilityType))
        {
            page.Add(copies.MaxBy(static model => (model.IsEquipped, model.IsBought))!);
        }
    }
}
