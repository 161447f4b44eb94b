/*
 * Holds all that is remembered of one player as a single tree of plain fields, which is stored and
 * replaced as a whole. PrefsDataProvider creates it with the running application's version, and
 * PlayerAccountDataWrapper and its section wrappers read and write the fields in place. The
 * sections are created with the record, because those wrappers reach through them without null
 * checks.
 */
namespace Session.Preferences;

/// <summary>The stored form of <see cref="IPlayerAccountData"/>.</summary>
public sealed class PlayerAccountData(string version)
{
    /// <summary>
    /// LoadPlayer compares this with the running version. If they differ, a new record takes the
    /// place of the old one, so counts go back to 0 and the sections to their initial values.
    /// </summary>
    public string Version = version;
    public int MatchCount;
    public string OpenMatch = "";
    public int PaymentCount;
    public int PostCombatVideoAdViews;
    public int SurveyCount;
    public bool IsCompensationPopupShown;
    public int PushNotificationsRequestsCount;
    public int NextBattleCountToShowPushNotificationRequest;
    /// <summary>
    /// The default struct has a null LeagueId, which marks a player who has not been shown a league
    /// yet.
    /// </summary>
    public LeagueData LeagueData;
    public ChangingLeagueData ChangingLeagueData;
    public PlayerExpData PlayerExpData;
    public int BattlePassStartedSeasonNumber;
    public DateTimeOffset BattlePassStartedPopupShowLastTime;
    public int BattlePassEndingSeasonNumber1;
    public int BattlePassEndingSeasonNumber2;
    public int BattlePassEndedSeasonNumber;
    public LastBattlePassSeasonData? LastBattlePassSeasonData;
    public RateUsData RateUsData = new();
    public TutorialData TutorialData = new();
    /// <summary>
    /// Its Inbox, Feedback and Tutorial marks begin as true, so they come back whenever the record
    /// is replaced.
    /// </summary>
    public NotifyData NotifyData = new();
    public ShardsAutocraftData ShardsAutocraftData = new();
    public NewsViews NewsData = new();
    public SquadData SquadData = new();
}

/// <summary>The stored form of <see cref="IRateUsData"/>.</summary>
public sealed class RateUsData
{
    /// <summary>
    /// Idle is the enum's zero value, so a new record starts with neither reason activated.
    /// </summary>
    public RateUsTriggerState Mvp;
    public RateUsTriggerState PlaceInTeam;
    public DateTime ActivationTime;
}

/// <summary>The stored form of <see cref="ITutorialData"/>.</summary>
public sealed class TutorialData
{
    public Dictionary<string, FlagViewCount> FlagViewCount = [];
    public int StartTutorialBattleCount;
    public string? AutoCraftedTharnId;
    public string? AutoCraftedWeaponId;
    public string? AutoCraftedAbilityType;
    public string? AutoCraftedPerkType;
}

/// <summary>How often a hint was shown, and in which of the player's matches it was last.</summary>
public sealed class FlagViewCount
{
    public int ViewCount;
    public int LatestBattleCount;
}
