using Client.Texts;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

public sealed class WeaponDetailSlotViewModel(TharnViewModel tharn, EquipmentCache cache, int index)
    : EquipmentDetailSlotViewModel<WeaponDetailViewModel, WeaponDetailBlueprint>(tharn, cache, index)
{
    public WeaponDetailType Type => (WeaponDetailType)Id.Number;

    public override string ButtonTapId { get; } = $"Weapon_Detail_Slot_{index + 1}";

    private protected override DetailPlace<WeaponDetailBlueprint> Place => Cache.Source.GetWeaponPlace(Id.Index);

    protected override IReadOnlyList<ContentId> UnequippedDetailIds => Cache.Source.FreeDetails.Weapon;

    public override void FillView(IInventorySlotPanel panel) => panel.AddWeaponDetail(this);
}

public sealed class ArmorDetailSlotViewModel(TharnViewModel tharn, EquipmentCache cache, int index)
    : EquipmentDetailSlotViewModel<ArmorDetailViewModel, ArmorDetailBlueprint>(tharn, cache, index)
{
    public ArmorDetailType Type => (ArmorDetailType)Id.Number;

    public override string ButtonTapId { get; } = $"Armor_Detail_Slot_{index + 1}";

    private protected override DetailPlace<ArmorDetailBlueprint> Place => Cache.Source.GetArmorPlace(Id.Index);

    protected override IReadOnlyList<ContentId> UnequippedDetailIds => Cache.Source.FreeDetails.Armor;

    public override void FillView(IInventorySlotPanel panel) => panel.AddArmor(this);
}
