using Tharn.Meta;

namespace Client.Lobby;

/// <summary>All details that no creature carries. The lists stay, and are filled anew for each snapshot of the player.</summary>
public sealed record FreeDetails(List<ContentId> Weapon, List<ContentId> Armor);

/// <summary>A creature's place for a detail.</summary>
/// <param name="Installed">Null for an empty one.</param>
/// <param name="ItemId">Of the installed detail; 0 for what a creature for sale brings along.</param>
internal readonly record struct DetailPlace<T>(DetailSlotBlueprint<T> Description, T? Installed, int ItemId)
    where T : class, IDetailBlueprint;

/// <summary>An ability that a creature could use.</summary>
/// <param name="ItemId">0 for one that the player does not have.</param>
/// <param name="Owned">Null for a creature that is for sale.</param>
internal sealed record AbilityEntry(AbilityDescription Description, int ItemId, Ability? Owned = null)
{
    public AbilityEntry(Ability ability) : this(ability.Description, ability.Id.Map(id => id.Value).GetOrElse(0), ability)
    {
    }
}

/// <summary>What a creature carries and could carry: the same questions for one that the player has and for one that is for sale.</summary>
internal abstract class EquipmentSource(TharnPlayerSnapshot player, FreeDetails freeDetails)
{
    public FreeDetails FreeDetails => freeDetails;

    public abstract ContentId TharnId { get; }

    /// <summary>The creature at its level.</summary>
    public abstract TharnBalance Balance { get; }

    public bool IsTharnBought => TharnId.ItemId != 0;

    /// <summary>The level after this one; the same at the last.</summary>
    public abstract int NextLevel { get; }

    /// <summary>All that it could use, whether the player has it or not.</summary>
    public abstract IEnumerable<AbilityEntry> Abilities { get; }

    protected TharnPlayerSnapshot Player => player;

    public abstract DetailPlace<WeaponDetailBlueprint> GetWeaponPlace(int index);

    public abstract DetailPlace<ArmorDetailBlueprint> GetArmorPlace(int index);

    public abstract (int Number, LockInfo Lock, AbilityEntry? Installed) GetAbilityPlace(int index);

    public abstract LockInfo GetLock(IDetailBlueprint detail, int itemId, bool isEquipped);

    public abstract LockInfo GetLock(AbilityEntry ability, bool isEquipped);

    /// <summary>The slot that holds the ability, and one that holds any copy of it.</summary>
    public abstract (SlotId? Equipped, SlotId? Copy) FindSlots(AbilityEntry ability);

    /// <summary>Every creature shows as many places; what the catalog does not have counts as announced.</summary>
    protected static (int Number, LockInfo Lock, AbilityEntry? Installed) MissingAbilityPlace(int index) =>
        (index + 1, new LockInfo(LockReason.InDevelopment), null);
}
