using Client.Screens;
using Client.Texts;
using Tharn.Content;
using Tharn.Meta.Model;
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

    public void SetOwnerTharn(int ownerTharnDbId, bool ownerTharnIsBought) =>
        (OwnerTharnDbId, ShowOwnerTharn, OwnerTharnIsBought) = (ownerTharnDbId, true, ownerTharnIsBought);
}

public class AbilityRewardContent : CommonItemRewardContent
{
    public string AbilityType = "";
    public Rarity Rarity;
    public int Level;
    public int Power;
    public IReadOnlyList<double> Stats = [];
    public IReadOnlyList<double> DescriptionStats = [];
}

public class WeaponDetailRewardContent : CommonItemRewardContent
{
    public Rarity Rarity;
    public WeaponDetailType Type;
    public int Power;
    public IReadOnlyList<double> Stats = [];
    public IReadOnlyList<double> DescriptionStats = [];
}

public class ArmorDetailRewardContent : CommonItemRewardContent
{
    public Rarity Rarity;
    public ArmorDetailType Type;
    public int Power;
    public IReadOnlyList<double> Stats = [];
}
