using Nexarch.Common;
using Session.Models;
using Session.Preferences;
using Tharn.Meta;

namespace Client.Lobby;

public sealed class AbilityViewModel : EquipmentContentViewModel
{
    private readonly List<double> _stats = new(5);

    public AbilityViewModel() => Stats = _stats;

    public string AbilityType => Id.ShopId!;

    /// <summary>The creature has it for good, in its first slot.</summary>
    public bool IsNative { get; private set; }

    /// <summary>At the creature's next level.</summary>
    public int NextLevelPower { get; private set; }

    public override EquipmentType Kind => EquipmentType.Ability;

    public override bool CanBeUnequipped => !IsNative;

    public override string ButtonTapId => "Ability";

    public override void FillInventory(IInventoryPanel panel) => panel.AddAbility(this);

    public override void FillCraftPanel(ICraftPanel panel) => panel.SetAbilityData(this);

    public override Task<MetaResponse> InstallAsync(IMetaData metaData, SlotId slotId) =>
        metaData.InstallAbility(TharnId.ItemId, AbilityType, slotId.Number);

    public override Task<MetaResponse> UninstallAsync(IMetaData metaData, SlotId slotId) =>
        metaData.UninstallAbility(TharnId.ItemId, slotId.Number);

    public override async Task<MetaResponse> BuyAsync(IMetaData metaData, SlotId? autoEquipSlotId, IRewardContainer? rewards)
    {
        // The backend takes whatever the lock asks for.
        var response = await metaData.UnlockAbility(TharnId.ItemId, AbilityType, autoEquipSlotId?.Number, byShards: false);
        rewards?.AddNewAbilityReward(metaData, response, this);
        return response;
    }

    internal void Update(EquipmentSource source, AbilityEntry ability)
    {
        var (equippedSlot, copySlot) = source.FindSlots(ability);
        Update(source, ability.Description.ToContentId(ability.ItemId), equippedSlot, source.GetLock(ability, equippedSlot is not null));
        (EquippedCopySlot, IsNative) = (copySlot, source.Balance.IsNativeAbility(ability.Description));
        var description = ability.Description;
        (DbId, Rarity, StoreOrder) = (description.AbilityDbId, description.Rarity, description.ViewOrder);
        var entry = description[source.Balance.Level];
        (Power, NextLevelPower) = (entry.Power, description[source.NextLevel].Power);
        (DescriptionStat1, DescriptionStat2, DescriptionStat3) = (entry.UiDescStat1, entry.UiDescStat2, entry.UiDescStat3);
        _stats.Clear();
        _stats.AddRange(new[] { entry.UiStatParam1, entry.UiStatParam2, entry.UiStatParam3, entry.UiStatParam4,
            entry.UiStatParam5 }.Flat());
    }
}
