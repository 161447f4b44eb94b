using Client.Screens;
using Tharn.Meta.Model;

namespace Client.Lobby;

/// <summary>Opens after a video and becomes something else.</summary>
public class JokerRewardContent : BaseRewardContent
{
    public int ItemId;
    public Rarity Rarity;

    /// <summary>What its video is counted for.</summary>
    public string AdPlacement = "";
}

/// <summary>Time with premium.</summary>
public class PremiumRewardContent : BaseRewardContent
{
    public TimeSpan ActingTill;
    public double SoftBonus;
    public double KeysBonus;
    public bool KeysBonusEnabled;
}

/// <summary>The season's pass.</summary>
public class BattlePassRewardContent : BaseRewardContent
{
    /// <summary>Until the season ends.</summary>
    public TimeSpan ActingTill;

    public static BattlePassRewardContent Create(TimeSpan actingTill) => new() { ActingTill = actingTill };
}

public class BattlePassPointsRewardContent : BaseRewardContent
{
    public int RewardCount;

    public static BattlePassPointsRewardContent Create(int count) => new() { RewardCount = count };
}

public class AbilitySlotRewardContent(int number, int ownerTharnDbId, bool showOwnerTharn) : BaseRewardContent
{
    public int Number = number;
    public int OwnerTharnDbId = ownerTharnDbId;
    public bool ShowOwnerTharn = showOwnerTharn;
}

public class PerkSlotRewardContent(int number, int ownerTharnDbId, bool showOwnerTharn) : BaseRewardContent
{
    public int Number = number;
    public int OwnerTharnDbId = ownerTharnDbId;
    public bool ShowOwnerTharn = showOwnerTharn;
}

public class GemSlotRewardContent(int ownerTharnDbId, int ownerPerkDbId, bool showOwnerTharn) : BaseRewardContent
{
    public int OwnerTharnDbId = ownerTharnDbId;
    public int OwnerPerkDbId = ownerPerkDbId;
    public bool ShowOwnerTharn = showOwnerTharn;
}

/// <summary>A place in the team.</summary>
public class TharnSlotRewardContent(SlotId id) : BaseRewardContent
{
    public SlotId Id = id;
}
