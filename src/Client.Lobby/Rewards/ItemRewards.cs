using Client.Screens;
using Client.Texts;
using Session.Preferences;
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
    public Rarity Rarity;
    public int Power;
    public IReadOnlyList<double> Stats = [];

    /// <summary>The numbers in its text.</summary>
    public IReadOnlyList<double> DescriptionStats = [];

    public string BlueprintId { get; set; } = "";

    public int ItemId { get; set; }

    public abstract EquipmentType Kind { get; }

    protected override int KindOrder => 8;

    /// <summary>Weapon parts before armour before abilities.</summary>
    private (bool IsUsable, byte Kind, int Owner) SortKey =>
        (Lock.LockReason != LockReason.LockedByPurchase, (byte)Kind, OwnerTharnDbId);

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
    public int Level;

    public override EquipmentType Kind => EquipmentType.Ability;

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

/// <summary>A module.</summary>
public abstract class DetailRewardContent<T, TBlueprint> : CommonItemRewardContent
    where T : DetailRewardContent<T, TBlueprint>, new()
    where TBlueprint : DetailBlueprint
{
    /// <summary>The kind of slot that it fits.</summary>
    protected int SlotNumber { get; set; }

    /// <summary>One that is promised to a new creature, or to any of its kind.</summary>
    public static T Create(TharnBlueprint tharn, TBlueprint detail) => Create(detail, tharn.InitialBalance.Power);

    /// <param name="detailId">0 for one that the player does not have.</param>
    public static T Create(TharnPlayerSnapshot player, Tharn tharn, TBlueprint detail, bool isBought, int detailId)
    {
        var content = Create(detail, tharn.Balance.Power);
        (content.ItemId, content.IsBought) = (detailId, isBought);
        content.Lock = LockInfo.OfDetail(player, tharn, detail, detailId, isEquipped: false);
        return content;
    }

    private static T Create(TBlueprint detail, int tharnPower) => new()
    {
        BlueprintId = detail.BlueprintId.Value, DbId = detail.DbId, Rarity = detail.Rarity, SlotNumber = detail.Slot,
        Power = detail.PowerFor(tharnPower), Stats = detail.UiDetailStatParams,
    };
}

public class WeaponDetailRewardContent : DetailRewardContent<WeaponDetailRewardContent, WeaponDetailBlueprint>
{
    public WeaponDetailRewardContent() => DescriptionStats = [0, 0, 0];

    public WeaponDetailType Type
    {
        get => (WeaponDetailType)SlotNumber;
        set => SlotNumber = (int)value;
    }

    public override EquipmentType Kind => EquipmentType.WeaponDetail;
}

public class ArmorDetailRewardContent : DetailRewardContent<ArmorDetailRewardContent, ArmorDetailBlueprint>
{
    public ArmorDetailType Type
    {
        get => (ArmorDetailType)SlotNumber;
        set => SlotNumber = (int)value;
    }

    public override EquipmentType Kind => EquipmentType.ArmorDetail;
}
