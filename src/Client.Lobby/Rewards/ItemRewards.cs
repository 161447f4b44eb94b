using Client.Screens;
using Client.Texts;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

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

    private (bool IsUsable, int ItemOrder, int Owner) SortKey => (Lock.LockReason != LockReason.LockedByPurchase, ItemOrder, OwnerTharnDbId);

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
}

public class WeaponDetailRewardContent : CommonItemRewardContent
{
    public Rarity Rarity;
    public WeaponDetailType Type;
    public int Power;
    public IReadOnlyList<double> Stats = [];
    public IReadOnlyList<double> DescriptionStats = [];

    protected override int ItemOrder => 0;
}

public class ArmorDetailRewardContent : CommonItemRewardContent
{
    public Rarity Rarity;
    public ArmorDetailType Type;
    public int Power;
    public IReadOnlyList<double> Stats = [];

    protected override int ItemOrder => 1;
}
