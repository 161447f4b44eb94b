using Nexarch.Domain.Model;
using Session.Models;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

public sealed class WeaponDetailViewModel : DetailViewModel<WeaponDetailBlueprint>
{
    public WeaponDetailType Type => (WeaponDetailType)SlotNumber;

    public override EquipmentType Kind => EquipmentType.WeaponDetail;

    public override string ButtonTapId => "WeaponDetail";

    public override void FillInventory(IInventoryPanel panel) => panel.AddWeaponDetail(this);

    public override void FillCraftPanel(ICraftPanel panel) => panel.SetWeaponDetailData(this);

    public override Task<MetaResponse> InstallAsync(IMetaData metaData, SlotId slotId) =>
        metaData.InstallWeaponDetail(Id.ItemId, TharnId.ItemId);

    protected override Task<MetaResponse> Buy(IMetaData metaData, Currency currency, bool autoEquip) =>
        metaData.BuyWeaponDetail(BlueprintId, TharnId.ItemId, currency, autoEquip);

    protected override void AddReward(IRewardContainer rewards, IMetaData metaData, MetaResponse response) =>
        rewards.AddNewWeaponDetailReward(metaData, response, this);
}
