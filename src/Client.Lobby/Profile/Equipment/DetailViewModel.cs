using Nexarch.Domain.Model;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A module of a creature. It is never taken out, only replaced.</summary>
public abstract class DetailViewModel<TBlueprint> : EquipmentContentViewModel where TBlueprint : DetailBlueprint
{
    public string BlueprintId => Id.ShopId!;

    public override bool CanBeUnequipped => false;

    public override Task<MetaResponse> UninstallAsync(IMetaData metaData, SlotId slotId) => NotSupported("can only be replaced");

    public override async Task<MetaResponse> BuyAsync(IMetaData metaData, SlotId? autoEquipSlotId, IRewardContainer? rewards)
    {
        if (Lock.UnlockPrice is not { } price) return await NotSupported("has no price");
        var response = await Buy(metaData, price.Currency, autoEquipSlotId is not null);
        if (rewards is not null) AddReward(rewards, metaData, response);
        return response;
    }

    internal void Update(EquipmentSource source, TBlueprint detail, SlotId? equippedSlot, int itemId)
    {
        Update(source, detail.ToContentId(itemId), equippedSlot, source.GetLock(detail, itemId, equippedSlot is not null));
        (SlotNumber, Rarity, DbId, StoreOrder) = (detail.Slot, detail.Rarity, detail.DbId, detail.UiOrder);
        (Power, Stats) = (detail.PowerFor(source.Balance.Power), detail.UiDetailStatParams);
    }

    protected abstract Task<MetaResponse> Buy(IMetaData metaData, Currency currency, bool autoEquip);

    protected abstract void AddReward(IRewardContainer rewards, IMetaData metaData, MetaResponse response);
}
