namespace Tharn.Meta;

// What a creature carries, and how powerful that makes it.

public sealed partial class Tharn
{
    private readonly List<Ability> _abilities;

    /// <summary>All that it could use, whether the player has them or not.</summary>
    public IReadOnlyList<Ability> Abilities => _abilities;

    /// <summary>The slot with number 1 comes first.</summary>
    public IReadOnlyList<AbilitySlot> AbilitySlots { get; }

    public IReadOnlyList<DetailSlot<WeaponDetailBlueprint>> WeaponSlots { get; }

    public IReadOnlyList<DetailSlot<ArmorDetailBlueprint>> ArmorSlots { get; }

    public TharnFullPower FullPower => GetPowerByLevel(Level);

    /// <summary>For an ability that was granted after this view was made.</summary>
    public void AddAbility(Ability ability) => _abilities.Add(ability);

    /// <summary>The power that it would have at a level, with what it carries now.</summary>
    public TharnFullPower GetPowerByLevel(int level)
    {
        var basePower = GetBalanceForLevel(level).Power;
        return new TharnFullPower(
            basePower,
            PowerOf(ArmorSlots),
            PowerOf(WeaponSlots),
            AbilitySlots.Where(slot => slot.Lock.IsUnlocked).SelectMany(slot => slot.Ability)
                .Sum(ability => ability.Description[level].Power));

        int PowerOf<T>(IReadOnlyList<DetailSlot<T>> slots)
            where T : IDetailBlueprint =>
            slots.SelectMany(slot => slot.TryGetDetail()).Sum(detail => detail.Blueprint.PowerFor(basePower));
    }

    /// <summary>
    /// Abilities that lie free can be used by every creature that knows them; installed ones belong to their slot's creature.
    /// </summary>
    private List<Ability> InitAbilities(ITharnCatalog catalog, TharnInventory inventory, ItemCreationContext context)
    {
        var balance = Balance;
        var abilities = new List<Ability>(balance.Abilities.Count);
        foreach (var item in context.Abilities)
        {
            if (Ability.IsItemAnAbilityOf(item, balance) && (!context.TharnByAbility.TryGetValue(item.Id, out var holder) || holder == Id))
                abilities.Add(Ability.Restore(catalog, inventory, item, this));
        }

        foreach (var description in balance.Abilities)
        {
            if (!Has(description.Type)) abilities.Add(Ability.New(catalog, inventory, description, this));
        }

        return abilities;

        bool Has(AbilityType type)
        {
            foreach (var ability in abilities)
            {
                if (ability.Type == type) return true;
            }

            return false;
        }
    }

    /// <summary>Of two items for one slot the later counts. A slot that has left the catalog is passed over.</summary>
    private AbilitySlot[] InitAbilitySlots(ITharnCatalog catalog, TharnInventory inventory, List<ItemUnion> slotItems)
    {
        var descriptions = Balance.AbilitySlots;
        var slots = new AbilitySlot?[descriptions.Count];
        foreach (var item in slotItems)
        {
            var number = AbilitySlot.NumberOf(item);
            for (var i = 0; i < slots.Length; i++)
            {
                if (descriptions[i].Number == number)
                    slots[i] = AbilitySlot.Restore(catalog, inventory, descriptions[i], _abilities, item, this);
            }
        }

        for (var i = 0; i < slots.Length; i++) slots[i] ??= AbilitySlot.New(catalog, inventory, descriptions[i], _abilities, this);

        return slots!;
    }

    private DetailSlot<T>[] CreateSlots<T>(
        IReadOnlyList<DetailSlotBlueprint<T>> blueprints, string attributeName, Func<ItemId, Option<Detail<T>>> findDetail)
        where T : IDetailBlueprint
    {
        var slots = new DetailSlot<T>[blueprints.Count];
        for (var i = 0; i < slots.Length; i++) slots[i] = new(blueprints[i], _item, attributeName, findDetail);

        return slots;
    }
}
