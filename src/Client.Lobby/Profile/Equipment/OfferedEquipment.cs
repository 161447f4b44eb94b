using Tharn.Meta;

namespace Client.Lobby;

/// <summary>What a creature that is for sale brings along, and what it could carry then.</summary>
internal sealed class OfferedEquipment(TharnPlayerSnapshot player, TharnBlueprint blueprint, FreeDetails freeDetails)
    : EquipmentSource(player, freeDetails)
{
    public override ContentId TharnId { get; } = blueprint.ToContentId();

    public override TharnBalance Balance => blueprint.InitialBalance;

    public override int NextLevel => blueprint.InitialLevel;

    /// <summary>Also the player's own ones that no slot holds: the creature could use them at once.</summary>
    public override IEnumerable<AbilityEntry> Abilities =>
        Balance.Abilities.Select(ability => new AbilityEntry(ability, 0))
            .Concat(Player.Inventory.AbilitiesFor(blueprint).Select(item => new AbilityEntry(item.Description, item.Id.Value)));

    public override DetailPlace<WeaponDetailBlueprint> GetWeaponPlace(int index) => Read(Balance.WeaponSlots[index]);

    public override DetailPlace<ArmorDetailBlueprint> GetArmorPlace(int index) => Read(Balance.ArmorSlots[index]);

    public override (int Number, LockInfo Lock, AbilityEntry? Installed) GetAbilityPlace(int index)
    {
        if (index >= Balance.AbilitySlots.Count) return MissingAbilityPlace(index);
        var slot = Balance.AbilitySlots[index];
        return (slot.Number, LockInfo.OfAbilitySlot(Player, blueprint, slot),
            slot.DefaultAbility.FlatMap(Balance.Abilities.Find).Map(ability => new AbilityEntry(ability, 0)).GetOrElse(null));
    }

    public override LockInfo GetLock(IDetailBlueprint detail, int itemId, bool isEquipped) => LockInfo.OfOfferedItem(isEquipped);

    public override LockInfo GetLock(AbilityEntry ability, bool isEquipped) => LockInfo.OfOfferedItem(isEquipped);

    public override (SlotId? Equipped, SlotId? Copy) FindSlots(AbilityEntry ability)
    {
        var slots = Balance.AbilitySlots;
        for (var index = 0; index < slots.Count; index++)
        {
            if (slots[index].DefaultAbility.Match(ability.Description.Type)) return (new SlotId(index, slots[index].Number), null);
        }

        return (null, null);
    }

    private static DetailPlace<T> Read<T>(DetailSlotBlueprint<T> slot) where T : class, IDetailBlueprint =>
        new(slot, slot.Default.GetOrElse(null), 0);
}
