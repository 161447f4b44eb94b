namespace Session.Preferences;

/// <summary>What this device remembers of one player. Every change is stored at once.</summary>
public interface IPlayerAccountData
{
    /// <summary>Of the application that made the record.</summary>
    string Version { get; }

    int MatchCount { get; set; }

    /// <summary>The one on a server that he was led to last, until he knows its result; then empty.</summary>
    string OpenMatch { get; set; }

    /// <summary>How often the player has paid with real money.</summary>
    int PaymentCount { get; set; }

    /// <summary>How often a video was offered after a match.</summary>
    int PostCombatVideoAdViews { get; set; }

    /// <summary>How often the player has answered the survey.</summary>
    int SurveyCount { get; set; }

    /// <summary>The player was told that things of his have left the game.</summary>
    bool IsCompensationPopupShown { get; set; }

    /// <summary>How often the player was asked whether the game may send him messages.</summary>
    int PushNotificationsRequestsCount { get; set; }

    /// <summary>He is not asked again before his match of this number.</summary>
    int NextBattleCountToShowPushNotificationRequest { get; set; }

    /// <summary>The league that the player has seen himself in.</summary>
    LeagueData LeagueData { get; set; }

    ChangingLeagueData ChangingLeagueData { get; set; }

    /// <summary>The experience that the player has seen.</summary>
    PlayerExpData PlayerExpData { get; set; }

    // The season's notices that the player has had, by the season's number.

    /// <summary>The season that he has met last.</summary>
    int BattlePassStartedSeasonNumber { get; set; }

    /// <summary>When he was offered its pass, by this device's clock; the zero date for never.</summary>
    DateTimeOffset BattlePassStartedPopupShowLastTime { get; set; }

    int BattlePassEndingSeasonNumber1 { get; set; }

    int BattlePassEndingSeasonNumber2 { get; set; }

    int BattlePassEndedSeasonNumber { get; set; }

    /// <summary>Shown until the next season begins.</summary>
    LastBattlePassSeasonData? LastBattlePassSeasonData { get; set; }

    IRateUsData RateUsData { get; }

    ITutorialData TutorialData { get; }

    INotifyData NotifyData { get; }

    IShardsAutocraftData ShardsAutocraftData { get; }

    INewsData NewsData { get; }

    ISquadData SquadData { get; }
}

public enum RateUsTriggerState
{
    Idle = 0,
    Activated = 1,

    /// <summary>The player has been asked for this reason.</summary>
    Disable = 2,
}

/// <summary>The good matches after which the player may be asked for a rating.</summary>
public interface IRateUsData
{
    RateUsTriggerState Mvp { get; set; }

    RateUsTriggerState PlaceInTeam { get; set; }

    DateTime ActivationTime { get; set; }
}

/// <summary>How often each hint was shown and, where no backend keeps it, what the player has learnt.</summary>
public interface ITutorialData
{
    /// <summary>By the hint's id. Whoever changes it in place calls <see cref="Save"/>.</summary>
    Dictionary<string, FlagViewCount> FlagViewCount { get; set; }

    int StartTutorialBattleCount { get; set; }

    // What the game has offered to make of shards, and the player has made: hints point at it next.

    string? AutoCraftedTharnId { get; set; }

    string? AutoCraftedWeaponId { get; set; }

    string? AutoCraftedAbilityType { get; set; }

    /// <summary>The creature and the part that were made before the hints began anew are none of their business.</summary>
    void ResetTutorial();

    void Save();
}
