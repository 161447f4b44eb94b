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
    private List<Ability> InitAbilities(
        ITharnCatalog catalog, TharnInventory inventory, ItemCreationContext context, List<ItemUnion> slotItems)
    {
        var abilities = context.Abilities
            .Where(item => Ability.IsItemAnAbilityOf(item, Balance))
            .Where(item => !context.SlotByAbility.TryGetValue(item.Id, out var slotId) || slotItems.Exists(slot => slot.Id == slotId))
            .Select(item => Ability.Restore(catalog, inventory, item, this))
            .ToList();
        abilities.AddRange(Balance.Abilities
            .Where(description => !abilities.Exists(ability => ability.Type == description.Type))
            .Select(description => Ability.New(catalog, inventory, description, this))
            .ToList());
        return abilities;
    }

    /// <summary>Of two items for one slot the later counts. A slot that has left the catalog is passed over.</summary>
    private IReadOnlyList<AbilitySlot> InitAbilitySlots(ITharnCatalog catalog, TharnInventory inventory, List<ItemUnion> slotItems)
    {
        var restored = new Dictionary<int, AbilitySlot>();
        foreach (var item in slotItems)
            AbilitySlot.Restore(catalog, inventory, _abilities, item, this).Just(slot => restored[slot.Number] = slot);

        return
        [
            .. Balance.AbilitySlots.Select(description => restored.GetValueOrDefault(description.Number)
                ?? AbilitySlot.New(catalog, inventory, description, _abilities, this)),
        ];
    }
}
