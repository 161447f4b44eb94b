using Client.Texts;
using Nexarch.Domain.Model;
using Session.Models;
using Session.Preferences;
using Tharn.Meta;

namespace Client.Lobby;

public sealed class ArmorDetailViewModel : DetailViewModel<ArmorDetailBlueprint>
{
    public ArmorDetailType Type => (ArmorDetailType)SlotNumber;

    public override EquipmentType Kind => EquipmentType.ArmorDetail;

    public override string ButtonTapId => "ArmorDetail";

    public override void FillInventory(IInventoryPanel panel) => panel.AddArmor(this);

    public override void FillCraftPanel(ICraftPanel panel) => panel.SetArmorData(this);

    public override Task<MetaResponse> InstallAsync(IMetaData metaData, SlotId slotId) =>
        metaData.InstallArmorDetail(Id.ItemId, TharnId.ItemId);

    protected override Task<MetaResponse> Buy(IMetaData metaData, Currency currency, bool autoEquip) =>
        metaData.BuyArmorDetail(BlueprintId, TharnId.ItemId, currency, autoEquip);

    protected override void AddReward(IRewardContainer rewards, IMetaData metaData, MetaResponse response) =>
        rewards.AddNewArmorDetailReward(metaData, response, this);
}
