using Client.Texts;
using Nexarch.Domain.Model.Items;
using Session.Models;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>A creature as the lobby shows it: one of the player's, or a kind that is for sale.</summary>
public abstract class TharnViewModel : ContentViewModel
{
    private readonly TharnEquipmentViewModel _equipment;

    protected TharnViewModel() => _equipment = new TharnEquipmentViewModel(this);

    public string BlueprintId { get; private set; } = "";

    /// <summary>Its line of levels.</summary>
    public string BalancePrefix => Id.ShopId!;

    /// <summary>The last level there is.</summary>
    public int MaxLevel { get; private set; }

    public TharnRank Rank { get; private set; }

    /// <summary>Of the last level.</summary>
    public TharnRank MaxRank { get; private set; }

    public TharnSize Size { get; private set; }

    public TharnStatsData Stats { get; protected set; }

    /// <summary>The same as now at the last level.</summary>
    public TharnStatsData NextLevelStats { get; protected set; }

    public TharnFullPower FullPower { get; private set; }

    public TharnFullPower NextLevelPower { get; private set; }

    /// <summary>How many of its kind the player has.</summary>
    public int OwnedCount { get; private set; }

    /// <summary>How many of its kind the player may have.</summary>
    public int MaxCount { get; private set; }

    // What a new one carries. The largest number there is stands for nothing.

    public int DefaultScopeDbId { get; private set; }

    public int DefaultAmmoDbId { get; private set; }

    public int DefaultBarrelDbId { get; private set; }

    public int DefaultArmorDbId { get; private set; }

    public int DefaultAbilityDbId { get; private set; }

    public ITharnEquipmentViewModel Equipment => _equipment;

    /// <summary>The player has to do something else before he can even buy it.</summary>
    public bool IsOutOfReach => Lock.IsLocked && Lock.LockReason != LockReason.LockedByPurchase;

    public bool IsMaxLevelInRank => State is ContentState.MaxProgression or ContentState.RankUp;

    public bool IsMaxLevelInProgression => State == ContentState.MaxProgression;

    /// <summary>A team's slot is never emptied, it only gets another creature.</summary>
    public override bool CanBeUnequipped => false;

    public override string ButtonTapId => "Tharn";

    public override void FillInventory(IInventoryPanel panel) => panel.AddTharn(this);

    public override void FillCraftPanel(ICraftPanel panel) => panel.SetTharnData(this);

    /// <summary>As it stands there with all that it wears.</summary>
    public TharnRenderData GetRenderData() => new(
        DbId, FindInstalled(Equipment.GetArmorSlotByType(ArmorDetailType.Armor)),
        FindInstalled(Equipment.GetWeaponSlotByType(WeaponDetailType.Barrel)),
        FindInstalled(Equipment.GetWeaponSlotByType(WeaponDetailType.Ammo)),
        FindInstalled(Equipment.GetWeaponSlotByType(WeaponDetailType.Scope)),
        FindInstalled(Equipment.GetArmorSlotByType(ArmorDetailType.Implant)),
        FindInstalled(Equipment.GetArmorSlotByType(ArmorDetailType.Reactor)));

    /// <summary>Null for a creature without one.</summary>
    public string? GetPromoVideoUrl(IMetaData metaData) => metaData.Catalog.GetTharnBlueprint(ItemBlueprintId.ValueOf(BlueprintId))
        .PromoVideoUrl.Resolve(metaData.LatestPlayerSnapshot!.Experiments).GetOrElse(null);

    public override Task<MetaResponse> InstallAsync(IMetaData metaData, SlotId slotId) => metaData.InstallTharn(slotId.Number, Id.ItemId);

    public override Task<MetaResponse> UninstallAsync(IMetaData metaData, SlotId slotId) =>
        Task.FromException<MetaResponse>(new NotSupportedException($"{Id} can only be replaced."));

    public override async Task<MetaResponse> BuyAsync(IMetaData metaData, SlotId? autoEquipSlotId, IRewardContainer? rewards)
    {
        var replaced = autoEquipSlotId is { } slot ? metaData.Inventory.DropTeam[slot.Index].Content : null;
        var response = await metaData.BuyTharn(BlueprintId, Lock.UnlockPrice?.Currency, autoEquipSlotId?.Number);
        rewards?.AddNewTharnReward(metaData, response, this, replaced);
        return response;
    }

    public override async Task<MetaResponse> UpgradeAsync(IMetaData metaData, string? analyticsEvent, IRewardContainer? rewards)
    {
        var response = await metaData.UpgradeTharn(Id.ItemId, analyticsEvent);
        rewards?.AddTharnUpgradeRewards(metaData, response, this);
        return response;
    }

    private protected void Update(
        EquipmentSource source, TharnBlueprint blueprint, int ownedCount, TharnFullPower power, TharnFullPower nextPower)
    {
        var balance = source.Balance;
        Id = source.TharnId;
        BlueprintId = blueprint.Id.Value;
        DbId = TharnDbId = balance.TharnDbId;
        (Level, Rank, Size) = (balance.Level, (TharnRank)balance.Grade, balance.Size);
        MaxLevel = blueprint.Progression.LastLevel;
        MaxRank = (TharnRank)blueprint.Progression[MaxLevel].Grade;
        (OwnedCount, MaxCount) = (ownedCount, Math.Max(blueprint.MaxCount, ownedCount));
        (FullPower, NextLevelPower, Power) = (power, nextPower, power.FullPower);
        DefaultArmorDbId = balance.ArmorSlots.FindDefault((int)ArmorDetailType.Armor) ?? int.MaxValue;
        DefaultScopeDbId = balance.WeaponSlots.FindDefault((int)WeaponDetailType.Scope) ?? int.MaxValue;
        DefaultAmmoDbId = balance.WeaponSlots.FindDefault((int)WeaponDetailType.Ammo) ?? int.MaxValue;
        DefaultBarrelDbId = balance.WeaponSlots.FindDefault((int)WeaponDetailType.Barrel) ?? int.MaxValue;
        DefaultAbilityDbId = balance.Abilities.FirstOrDefault(balance.IsNativeAbility)?.AbilityDbId ?? int.MaxValue;
        _equipment.Update(source);
    }

    private static int FindInstalled<T>(ContentSlotViewModel<T>? slot) where T : ContentViewModel => slot?.Content?.DbId ?? 0;
}
