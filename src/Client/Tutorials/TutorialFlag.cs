using Engine;
using Tharn.Content;
using Tharn.Net.Gameplay;

namespace Client.Tutorials;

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

    public ContentId? TharnContentId { get; set; }

    public string QuestGroupId { get; set; } = "";

    public string QuestId { get; set; } = "";

    public int EquipmentSlotIndex { get; set; }

    public ContentId? EquipmentContentId { get; set; }

    public string GachaKind { get; set; } = "";

    public bool IsAutoCrafted { get; set; }

    /// <summary>The player's number of battles when the hint last counted as seen; -1 for never.</summary>
    public int LatestBattleCountView { get; set; } = -1;
}

/// <summary>A hint that the player has not finished yet.</summary>
public sealed class TutorialFlag(FlagData settings) : ITutorialFlag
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
