using Nexarch.Domain.Model.Items;
using Tharn.Meta;

namespace Client.Lobby;

using Tharn = global::Tharn.Meta.Tharn;

/// <summary>What a creature of the player's carries.</summary>
internal sealed class OwnedEquipment(TharnPlayerSnapshot player, Tharn tharn, FreeDetails freeDetails)
    : EquipmentSource(player, freeDetails)
{
    public override ContentId TharnId { get; } = tharn.ToContentId();

    public override TharnBalance Balance { get; } = tharn.Balance;

    public override int NextLevel => tharn.MaxLevelInProgression ? tharn.Level : tharn.Level + 1;

    public override IEnumerable<AbilityEntry> Abilities => tharn.Abilities.Select(ability => new AbilityEntry(ability));

    public override DetailPlace<WeaponDetailBlueprint> GetWeaponPlace(int index) => Read(tharn.WeaponSlots[index]);

    public override DetailPlace<ArmorDetailBlueprint> GetArmorPlace(int index) => Read(tharn.ArmorSlots[index]);

    public override (int Number, LockInfo Lock, AbilityEntry? Installed) GetAbilityPlace(int index)
    {
        if (index >= tharn.AbilitySlots.Count) return MissingAbilityPlace(index);
        var slot = tharn.AbilitySlots[index];
        return (slot.Number, LockInfo.OfAbilitySlot(Player, tharn, slot),
            slot.Ability.Map(ability => new AbilityEntry(ability)).GetOrElse(null));
    }

    public override LockInfo GetLock(IDetailBlueprint detail, int itemId, bool isEquipped) =>
        LockInfo.OfDetail(Player, tharn, detail, itemId, isEquipped);

    public override LockInfo GetLock(AbilityEntry ability, bool isEquipped) =>
        LockInfo.OfAbility(Player, tharn, ability.Owned!, isEquipped);

    public override (SlotId? Equipped, SlotId? Copy) FindSlots(AbilityEntry ability)
    {
        SlotId? copy = null;
        for (var index = 0; index < tharn.AbilitySlots.Count; index++)
        {
            if (!tharn.AbilitySlots[index].Ability.TryGetValue(out var installed) || installed.Type != ability.Description.Type) continue;
            copy = new SlotId(index, tharn.AbilitySlots[index].Number);
            if (ability.ItemId != 0 && installed.Id.Match(ItemId.ValueOf(ability.ItemId))) return (copy, copy);
        }

        return (null, copy);
    }

    private static DetailPlace<T> Read<T>(DetailSlot<T> slot) where T : class, IDetailBlueprint =>
        slot.TryGetDetail().TryGetValue(out var detail)
            ? new(slot.Blueprint, detail.Blueprint, detail.Id.Value)
            : new(slot.Blueprint, null, 0);
}
