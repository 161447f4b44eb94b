using Client.Screens;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Opens after a video and becomes something else.</summary>
public class JokerRewardContent : BaseRewardContent
{
    public int ItemId;
    public Rarity Rarity;

    /// <summary>What its video is counted for.</summary>
    public string AdPlacement = "";

    public static JokerRewardContent Create(Joker joker) => new()
    {
        ItemId = joker.Id.Value, Rarity = RarityOf(joker.Description.Rarity), AdPlacement = joker.Description.IronSourcePlacement,
    };

    protected override int KindOrder => 0;

    /// <summary>The rarest first.</summary>
    protected override int CompareWithinKind(BaseRewardContent other) => ((JokerRewardContent)other).Rarity.CompareTo(Rarity);

    /// <summary>So that it is marked like anything else that is as rare.</summary>
    private static Rarity RarityOf(JokerRarity rarity) => rarity switch
    {
        JokerRarity.Epic => Rarity.Epic,
        JokerRarity.Rare => Rarity.Rare,
        _ => Rarity.Common,
    };
}

/// <summary>Time with premium.</summary>
public class PremiumRewardContent : BaseRewardContent
{
    public TimeSpan ActingTill;
    public double SoftBonus;
    public double KeysBonus;
    public bool KeysBonusEnabled;

    public static PremiumRewardContent Create(IMetaData metaData, TimeSpan actingTill)
    {
        var config = metaData.Catalog.PremiumConfig;
        return new()
        {
            ActingTill = actingTill, KeysBonusEnabled = config.BattleChestBonusEnabled, KeysBonus = config.GachaKeyBonusSize,
            SoftBonus = config.PostcombatSoft,
        };
    }

    protected override int KindOrder => 1;

    public override void Merge(BaseRewardContent other)
    {
        if (other is PremiumRewardContent premium) ActingTill += premium.ActingTill;
    }

    protected override bool IsSameThing(BaseRewardContent other) => true;
}

/// <summary>The season's pass.</summary>
public class BattlePassRewardContent : BaseRewardContent
{
    /// <summary>Until the season ends.</summary>
    public TimeSpan ActingTill;

    public static BattlePassRewardContent Create(TimeSpan actingTill) => new() { ActingTill = actingTill };

    protected override int KindOrder => 2;
}

public class BattlePassPointsRewardContent : BaseRewardContent
{
    public int RewardCount;

    public static BattlePassPointsRewardContent Create(int count) => new() { RewardCount = count };

    protected override int KindOrder => 10;

    public override void Merge(BaseRewardContent other)
    {
        if (other is BattlePassPointsRewardContent points) RewardCount += points.RewardCount;
    }

    protected override bool IsSameThing(BaseRewardContent other) => true;
}

public class AbilitySlotRewardContent(int number, int ownerTharnDbId, bool showOwnerTharn) : BaseRewardContent
{
    public int Number = number;
    public int OwnerTharnDbId = ownerTharnDbId;
    public bool ShowOwnerTharn = showOwnerTharn;

    protected override int KindOrder => 4;

    protected override bool IsSameThing(BaseRewardContent other) =>
        other is AbilitySlotRewardContent slot && (slot.OwnerTharnDbId, slot.Number) == (OwnerTharnDbId, Number);
}

public class PerkSlotRewardContent(int number, int ownerTharnDbId, bool showOwnerTharn) : BaseRewardContent
{
    public int Number = number;
    public int OwnerTharnDbId = ownerTharnDbId;
    public bool ShowOwnerTharn = showOwnerTharn;

    protected override int KindOrder => 5;

    protected override bool IsSameThing(BaseRewardContent other) =>
        other is PerkSlotRewardContent slot && (slot.OwnerTharnDbId, slot.Number) == (OwnerTharnDbId, Number);
}

public class GemSlotRewardContent(int ownerTharnDbId, int ownerPerkDbId, bool showOwnerTharn) : BaseRewardContent
{
    public int OwnerTharnDbId = ownerTharnDbId;
    public int OwnerPerkDbId = ownerPerkDbId;
    public bool ShowOwnerTharn = showOwnerTharn;

    protected override int KindOrder => 7;

    protected override bool IsSameThing(BaseRewardContent other) =>
        other is GemSlotRewardContent slot && (slot.OwnerTharnDbId, slot.OwnerPerkDbId) == (OwnerTharnDbId, OwnerPerkDbId);
}

/// <summary>A place in the team.</summary>
public class TharnSlotRewardContent(SlotId id) : BaseRewardContent
{
    public SlotId Id = id;
}
