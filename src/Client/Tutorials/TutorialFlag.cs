using Engine;

namespace Client.Tutorials;

/// <summary>The hints that a new player gets. Stored by number.</summary>
public enum TutorialFlagType
{
    Running = 0,
    Rotation = 1,
    GameGoal = 2,
    Shooting = 3,
    Ability = 4,
    KillTooltip = 5,
    NeutralPoint = 6,
    Capturing = 7,
    Captured = 8,
    TimeToKillTowers = 9,
    KillTowersWeakSpot = 10,
    Healing = 11,
    TimeToHeal = 12,
    Lava = 13,
    EnemyOnPoint = 14,
    HealingOnPointWithEnemy = 15,
    ChooseTharn = 16,
    ChooseTharn3Slot = 17,
    ChoosePointSpawn = 18,
    ToBattle = 19,
    BattleChest = 20,
    DailyGift = 21,
    VideoAds = 22,
    TharnPurchase = 23,
    TharnLevelUp = 24,
    AbilityPurchase = 29,
    WeaponPurchase = 30,
    ToStatistic = 32,
    ToMainMenu = 33,
    ArmorPurchase = 34,
    GachaCrateOpen = 35,
    CraftTharn = 36,
    CraftWeapon = 37,
    CraftAbility = 38,
    SlotPurchase = 40,
    ToBattle2 = 41,
    ToBattle3 = 42,
    NewFactionBlue = 43,
    NewFactionRed = 44,
    NewFactionGreen = 45,
    TharnPurchaseSlot3 = 46,
    WeaponDetailPurchase = 47,
    ArmorDetailPurchase = 48,
    TutorQuest = 49,
    SeasonQuest = 50,
    SeasonReward = 51,
    PremiumSeasonReward = 52,
    ChooseTharn2Slot = 53,
    ToBattle4 = 54,
    CraftDetail = 55,
    BattleChest2 = 56,
    BattleChest3 = 57,
    BattleChest4 = 58,
    BattleChest5 = 59,
}

public enum TutorialFlagPlace
{
    Meta = 0,
    Battle = 1,
    ChoosePoint = 2,
    ChooseTharn = 3,
    PostCombat = 4,
}

public enum TutorialFlagResult
{
    None = 0,
    Completed = 1,
    Skipped = 2,
    Ignored = 3,
}

/// <summary>How a hint is presented, as authored.</summary>
public sealed class FlagData
{
    public string Id = "";
    public TutorialFlagType Type;

    /// <summary>Smaller numbers come first.</summary>
    public int Priority;

    /// <summary>Seconds.</summary>
    public float TimeView;
    public int MaxViewCount;
    public int MinBattleCount;
    public bool Completable;
    public TutorialFlagPlace Place;
}

/// <summary>The limits of the battle tutorial and all its hints.</summary>
public sealed class TutorialDb : Asset
{
    public float RunningDistance;
    public float BotDamagePercentage;
    public float TowerWeakSpotDamagePercentage;
    public float RotationAngle;
    public float TowerRadius;
    public float DamageZoneRadius;
    public float FlagsCoolDown;
    public float HealingRatio;
    public int SkipFlagsCount;
    public List<FlagData> Flags = [];
}

/// <summary>What a lobby hint points at.</summary>
public sealed class FlagMetaSettings
{
    public int TharnSlotIndex { get; set; }

    public string QuestGroupId { get; set; } = "";

    public string QuestId { get; set; } = "";

    public int EquipmentSlotIndex { get; set; }

    public string GachaKind { get; set; } = "";

    public bool IsAutoCrafted { get; set; }

    /// <summary>The player's number of battles when the hint last counted as seen; -1 for never.</summary>
    public int LatestBattleCountView { get; set; } = -1;
}

/// <summary>A hint that the player has not finished yet.</summary>
public sealed class TutorialFlag(FlagData settings)
{
    public FlagData Settings { get; } = settings;

    public FlagMetaSettings MetaSettings { get; } = new();

    public TutorialFlagResult Result { get; set; }

    public bool CanBeShown { get; set; }

    /// <summary>Set by whoever shows it.</summary>
    public bool IsShown { get; set; }

    /// <summary>Battles in which it was seen.</summary>
    public int CurrentViewCount { get; set; }

    public void Reset() => CanBeShown = false;
}
