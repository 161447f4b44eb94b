using System.Collections;
using Client.Texts;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>All that a creature carries, slot by slot: weapon, armour, abilities.</summary>
public interface ITharnEquipmentViewModel : IEnumerable<ContentSlotViewModel>
{
    IReadOnlyList<WeaponDetailSlotViewModel> WeaponDetailSlots { get; }

    IReadOnlyList<ArmorDetailSlotViewModel> ArmorDetailSlots { get; }

    IReadOnlyList<AbilitySlotViewModel> AbilitySlots { get; }

    IEnumerable<WeaponDetailViewModel> GetAllWeaponDetailsInStore();

    IEnumerable<WeaponDetailViewModel> GetAllWeaponDetailsInBag();

    WeaponDetailSlotViewModel? GetWeaponSlotByType(WeaponDetailType type);

    ArmorDetailSlotViewModel? GetArmorSlotByType(ArmorDetailType type);

    IEnumerable<ArmorDetailViewModel> GetAllArmorDetailsInStore();

    IEnumerable<ArmorDetailViewModel> GetAllArmorDetailsInBag();

    IEnumerable<AbilityViewModel> GetAllAbilitiesInStore();

    IEnumerable<AbilityViewModel> GetAllAbilitiesInBag(bool includeNative);

    IEnumerable<EquipmentContentViewModel> GetAllItemsInStore();

    /// <summary>The strongest one in use. Without any, one that is not.</summary>
    WeaponDetailViewModel? GetPowerfulWeaponDetail();

    ArmorDetailViewModel? GetPowerfulArmorDetail();

    AbilityViewModel? GetPowerfulAbility();
}

/// <inheritdoc/>
public sealed class TharnEquipmentViewModel : ITharnEquipmentViewModel
{
    private const int SlotsOfAKind = 3;

    private readonly EquipmentCache _cache = new();

    public TharnEquipmentViewModel(TharnViewModel tharn)
    {
        WeaponDetailSlots = [.. Enumerable.Range(0, SlotsOfAKind).Select(index => new WeaponDetailSlotViewModel(tharn, _cache, index))];
        ArmorDetailSlots = [.. Enumerable.Range(0, SlotsOfAKind).Select(index => new ArmorDetailSlotViewModel(tharn, _cache, index))];
        AbilitySlots = [.. Enumerable.Range(0, SlotsOfAKind).Select(index => new AbilitySlotViewModel(tharn, _cache, index))];
    }

    public IReadOnlyList<WeaponDetailSlotViewModel> WeaponDetailSlots { get; }

    public IReadOnlyList<ArmorDetailSlotViewModel> ArmorDetailSlots { get; }

    public IReadOnlyList<AbilitySlotViewModel> AbilitySlots { get; }

    /// <summary>The two slots for abilities that can be changed offer the same.</summary>
    private AbilitySlotViewModel FreeAbilitySlot => AbilitySlots[1];

    public IEnumerable<WeaponDetailViewModel> GetAllWeaponDetailsInStore() =>
        Open(WeaponDetailSlots).SelectMany(slot => slot.GetInventoryPage().Store);

    public IEnumerable<WeaponDetailViewModel> GetAllWeaponDetailsInBag() =>
        Open(WeaponDetailSlots).SelectMany(slot => slot.GetInventoryPage().Bag);

    public WeaponDetailSlotViewModel? GetWeaponSlotByType(WeaponDetailType type) =>
        WeaponDetailSlots.FirstOrDefault(slot => slot.Type == type);

    public ArmorDetailSlotViewModel? GetArmorSlotByType(ArmorDetailType type) => ArmorDetailSlots.FirstOrDefault(slot => slot.Type == type);

    public IEnumerable<ArmorDetailViewModel> GetAllArmorDetailsInStore() =>
        Open(ArmorDetailSlots).SelectMany(slot => slot.GetInventoryPage().Store);

    public IEnumerable<ArmorDetailViewModel> GetAllArmorDetailsInBag() =>
        Open(ArmorDetailSlots).SelectMany(slot => slot.GetInventoryPage().Bag);

    public IEnumerable<AbilityViewModel> GetAllAbilitiesInStore() =>
        Open([FreeAbilitySlot]).SelectMany(slot => slot.GetInventoryPage().Store);

    public IEnumerable<AbilityViewModel> GetAllAbilitiesInBag(bool includeNative) =>
        (includeNative ? AbilitySlots[0].GetInventoryPage().Bag : [])
            .Concat(Open([FreeAbilitySlot]).SelectMany(slot => slot.GetInventoryPage().Bag));

    public IEnumerable<EquipmentContentViewModel> GetAllItemsInStore() =>
        GetAllWeaponDetailsInStore().Concat<EquipmentContentViewModel>(GetAllArmorDetailsInStore()).Concat(GetAllAbilitiesInStore());

    public WeaponDetailViewModel? GetPowerfulWeaponDetail() => GetPowerfulEquipment(GetAllWeaponDetailsInBag());

    public ArmorDetailViewModel? GetPowerfulArmorDetail() => GetPowerfulEquipment(GetAllArmorDetailsInBag());

    public AbilityViewModel? GetPowerfulAbility() => GetPowerfulEquipment(GetAllAbilitiesInBag(true));

    public IEnumerator<ContentSlotViewModel> GetEnumerator() =>
        WeaponDetailSlots.Concat<ContentSlotViewModel>(ArmorDetailSlots).Concat(AbilitySlots).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    internal void Update(EquipmentSource source)
    {
        _cache.Reset(source);
        foreach (var slot in WeaponDetailSlots) slot.Update();
        foreach (var slot in ArmorDetailSlots) slot.Update();
        foreach (var slot in AbilitySlots) slot.Update();
    }

    private static IEnumerable<T> Open<T>(IEnumerable<T> slots) where T : ContentSlotViewModel =>
        slots.Where(slot => slot.State != SlotState.Locked);

    private static T? GetPowerfulEquipment<T>(IEnumerable<T> models) where T : EquipmentContentViewModel
    {
        T? best = null;
        foreach (var model in models)
        {
            if (best is null || (model.IsEquipped && model.Power > best.Power)) best = model;
        }

        return best;
    }
}
