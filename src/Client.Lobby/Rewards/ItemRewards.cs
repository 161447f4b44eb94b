using Client.Screens;
using Client.Texts;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

using Tharn = global::Tharn.Meta.Tharn;

/// <summary>A reward that becomes an item of the player's.</summary>
public interface IItemRewardContent
{
    string BlueprintId { get; }

    /// <summary>0 while the player does not own it.</summary>
    int ItemId { get; set; }
}

/// <summary>An item that a creature wears or uses.</summary>
public abstract class CommonItemRewardContent : BaseRewardContent, IItemRewardContent
{
    public LockInfo Lock;
    public int DbId;
    public int OwnerTharnDbId;
    public bool ShowOwnerTharn;
    public bool OwnerTharnIsBought;

    /// <summary>Stronger than what the creature has.</summary>
    public bool IsBetter;
    public bool IsBought;

    public string BlueprintId { get; set; } = "";

    public int ItemId { get; set; }

    protected override int KindOrder => 8;

    /// <summary>Weapon parts before armour before abilities.</summary>
    protected abstract int ItemOrder { get; }

    private (bool IsUsable, int ItemOrder, int Owner) SortKey =>
        (Lock.LockReason != LockReason.LockedByPurchase, ItemOrder, OwnerTharnDbId);

    public void SetOwnerTharn(int ownerTharnDbId, bool ownerTharnIsBought) =>
        (OwnerTharnDbId, ShowOwnerTharn, OwnerTharnIsBought) = (ownerTharnDbId, true, ownerTharnIsBought);

    protected override bool IsSameThing(BaseRewardContent other)
    {
        var item = (CommonItemRewardContent)other;
        return (item.OwnerTharnDbId, item.DbId) == (OwnerTharnDbId, DbId);
    }

    /// <summary>What has to be bought first.</summary>
    protected override int CompareWithinKind(BaseRewardContent other) => SortKey.CompareTo(((CommonItemRewardContent)other).SortKey);
}

public class AbilityRewardContent : CommonItemRewardContent
{
    public string AbilityType = "";
    public Rarity Rarity;
    public int Level;
    public int Power;
    public IReadOnlyList<double> Stats = [];
    public IReadOnlyList<double> DescriptionStats = [];

    protected override int ItemOrder => 2;

    /// <param name="abilityItemId">0 for one that the player does not have.</param>
    public static AbilityRewardContent Create(AbilityDescription ability, AbilityProgressionEntry entry, int abilityItemId) => new()
    {
        ItemId = abilityItemId, IsBought = abilityItemId != 0, BlueprintId = ability.Id.Value, AbilityType = ability.Type.Value,
        DbId = ability.AbilityDbId, Rarity = entry.Rarity, Power = entry.Power,
        Stats =
        [
            entry.UiStatParam1.GetOrElse(0), entry.UiStatParam2.GetOrElse(0), entry.UiStatParam3.GetOrElse(0),
            entry.UiStatParam4.GetOrElse(0),
            entry.UiStatParam5.GetOrElse(0),
        ],
        DescriptionStats = [entry.UiDescStat1, entry.UiDescStat2, entry.UiDescStat3],
    };

    public static AbilityRewardContent Create(
        TharnPlayerSnapshot player, Tharn tharn, Ability ability, AbilityProgressionEntry entry, bool isEquipped)
    {
        var content = Create(ability.Description, entry, ability.Id.Map(id => id.Value).GetOrElse(0));
        content.Lock = LockInfo.OfAbility(player, tharn, ability, isEquipped);
        return content;
    }
}

public class WeaponDetailRewardContent : CommonItemRewardContent
{
    public Rarity Rarity;
    public WeaponDetailType Type;
    public int Power;
    public IReadOnlyList<double> Stats = [];
    public IReadOnlyList<double> DescriptionStats = [];

    protected override int ItemOrder => 0;

    /// <summary>One that is promised to a new creature, or to any of its kind.</summary>
    public static WeaponDetailRewardContent Create(TharnBlueprint tharn, WeaponDetailBlueprint detail) => new()
    {
        BlueprintId = detail.BlueprintId.Value, DbId = detail.DbId, Rarity = detail.Rarity, Type = (WeaponDetailType)detail.Slot,
        Power = detail.PowerFor(tharn.InitialBalance.Power), Stats = detail.UiDetailStatParams, DescriptionStats = [0, 0, 0],
    };

    /// <param name="detailId">0 for one that the player does not have.</param>
    public static WeaponDetailRewardContent Create(
        TharnPlayerSnapshot player, Tharn tharn, WeaponDetailBlueprint detail, bool isBought, int detailId) => new()
        {
            ItemId = detailId, IsBought = isBought, BlueprintId = detail.BlueprintId.Value, DbId = detail.DbId, Rarity = detail.Rarity,
            Type = (WeaponDetailType)detail.Slot, Power = detail.PowerFor(tharn.Balance.Power), Stats = detail.UiDetailStatParams,
            DescriptionStats = [0, 0, 0],
            Lock = LockInfo.OfDetail(player, tharn, detail, detailId, isEquipped: false),
        };
}

public class ArmorDetailRewardContent : CommonItemRewardContent
{
    public Rarity Rarity;
    public ArmorDetailType Type;
    public int Power;
    public IReadOnlyList<double> Stats = [];

    protected override int ItemOrder => 1;

    /// <summary>One that is promised to a new creature, or to any of its kind.</summary>
    public static ArmorDetailRewardContent Create(TharnBlueprint tharn, ArmorDetailBlueprint detail) => new()
    {
        BlueprintId = detail.BlueprintId.Value, DbId = detail.DbId, Rarity = detail.Rarity, Type = (ArmorDetailType)detail.Slot,
        Power = detail.PowerFor(tharn.InitialBalance.Power), Stats = detail.UiDetailStatParams,
    };

    /// <param name="detailId">0 for one that the player does not have.</param>
    public static ArmorDetailRewardContent Create(
        TharnPlayerSnapshot player, Tharn tharn, ArmorDetailBlueprint detail, bool isBought, int detailId) => new()
        {
            ItemId = detailId, IsBought = isBought, BlueprintId = detail.BlueprintId.Value, DbId = detail.DbId, Rarity = detail.Rarity,
            Type = (ArmorDetailType)detail.Slot, Power = detail.PowerFor(tharn.Balance.Power), Stats = detail.UiDetailStatParams,
            Lock = LockInfo.OfDetail(player, tharn, detail, detailId, isEquipped: false),
        };
}
