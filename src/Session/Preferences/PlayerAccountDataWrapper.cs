/*
 * Gives the rest of the client a view of one player's record in which assigning a property also
 * stores it. The root wrapper covers the plain values, and each section has a wrapper of its own
 * built on the same record and save action, so a change anywhere writes the whole account.
 * PrefsDataProvider keeps one root wrapper per player and returns it again at a later sign-in.
 * Objects that a getter hands out are the stored ones, and changing them in place bypasses the
 * setters.
 */
namespace Session.Preferences;

/// <inheritdoc cref="IPlayerAccountData"/>
public sealed class PlayerAccountDataWrapper(PlayerAccountData data, Action<PlayerAccountData> save)
    : RecordWrapper<PlayerAccountData>(data, save), IPlayerAccountData
{
    /// <summary>
    /// Has no setter, because it is fixed when the record is made and decides in LoadPlayer whether
    /// the record may still be used.
    /// </summary>
    public string Version => Data.Version;

    /// <summary>
    /// An increment goes through both accessors: with 4 stored, MatchCount++ reads 4 and assigns 5
    /// through Set. Set takes the field as an out argument, so it overwrites it and cannot read the
    /// old value through it.
    /// </summary>
    public int MatchCount { get => Data.MatchCount; set => Set(out Data.MatchCount, value); }

    public string OpenMatch { get => Data.OpenMatch; set => Set(out Data.OpenMatch, value); }

    public int PaymentCount { get => Data.PaymentCount; set => Set(out Data.PaymentCount, value); }

    public int PostCombatVideoAdViews { get => Data.PostCombatVideoAdViews; set => Set(out Data.PostCombatVideoAdViews, value); }

    public int SurveyCount { get => Data.SurveyCount; set => Set(out Data.SurveyCount, value); }

    public bool IsCompensationPopupShown { get => Data.IsCompensationPopupShown; set => Set(out Data.IsCompensationPopupShown, value); }

    public int PushNotificationsRequestsCount
    {
        get => Data.PushNotificationsRequestsCount;
        set => Set(out Data.PushNotificationsRequestsCount, value);
    }

    /// <summary>
    /// An absolute match number and not a distance: to leave the player alone for 5 matches after
    /// his 12th, store 17.
    /// </summary>
    public int NextBattleCountToShowPushNotificationRequest
    {
        get => Data.NextBattleCountToShowPushNotificationRequest;
        set => Set(out Data.NextBattleCountToShowPushNotificationRequest, value);
    }

    /// <summary>
    /// The getter returns a copy of an immutable struct. To change one part, build a new value
    /// using a with expression and assign it here.
    /// </summary>
    public LeagueData LeagueData { get => Data.LeagueData; set => Set(out Data.LeagueData, value); }

    public ChangingLeagueData ChangingLeagueData { get => Data.ChangingLeagueData; set => Set(out Data.ChangingLeagueData, value); }

    public PlayerExpData PlayerExpData { get => Data.PlayerExpData; set => Set(out Data.PlayerExpData, value); }

    public int BattlePassStartedSeasonNumber
    {
        get => Data.BattlePassStartedSeasonNumber;
        set => Set(out Data.BattlePassStartedSeasonNumber, value);
    }

    public DateTimeOffset BattlePassStartedPopupShowLastTime
    {
        get => Data.BattlePassStartedPopupShowLastTime;
        set => Set(out Data.BattlePassStartedPopupShowLastTime, value);
    }

    /// <summary>
    /// The two ending marks are stored apart, so one can already hold season 7 while the other
    /// still holds 6.
    /// </summary>
    public int BattlePassEndingSeasonNumber1
    {
        get => Data.BattlePassEndingSeasonNumber1;
        set => Set(out Data.BattlePassEndingSeasonNumber1, value);
    }

    public int BattlePassEndingSeasonNumber2
    {
        get => Data.BattlePassEndingSeasonNumber2;
        set => Set(out Data.BattlePassEndingSeasonNumber2, value);
    }

    public int BattlePassEndedSeasonNumber
    {
        get => Data.BattlePassEndedSeasonNumber;
        set => Set(out Data.BattlePassEndedSeasonNumber, value);
    }

    /// <summary>
    /// Unlike the league values this is a mutable class. Changing a property of the returned object
    /// does not pass through the setter, so assign the object again to have it stored.
    /// </summary>
    public LastBattlePassSeasonData? LastBattlePassSeasonData
    {
        get => Data.LastBattlePassSeasonData;
        set => Set(out Data.LastBattlePassSeasonData, value);
    }

    /// <summary>
    /// The section wrappers are created once and bound to this record object. Another record
    /// therefore needs a new PlayerAccountDataWrapper, which is how LoadPlayer switches players.
    /// </summary>
    public IRateUsData RateUsData { get; } = new RateUsDataWrapper(data, save);

    public ITutorialData TutorialData { get; } = new TutorialDataWrapper(data, save);

    /// <summary>
    /// Its lists are handed out as they are stored, so adding or removing an entry needs a call to
    /// its Save afterwards.
    /// </summary>
    public INotifyData NotifyData { get; } = new NotifyDataWrapper(data, save);

    public IShardsAutocraftData ShardsAutocraftData { get; } = new ShardsAutocraftDataWrapper(data, save);

    /// <summary>
    /// Needs no separate Save from the caller: SaveNewsData changes the entry and stores the record
    /// itself.
    /// </summary>
    public INewsData NewsData { get; } = new NewsDataWrapper(data, save);

    public ISquadData SquadData { get; } = new SquadDataWrapper(data, save);
}

/// <inheritdoc cref="IRateUsData"/>
public sealed class RateUsDataWrapper(PlayerAccountData data, Action<PlayerAccountData> save)
    : RecordWrapper<PlayerAccountData>(data, save), IRateUsData
{
    /// <summary>
    /// The record passed to save is the whole account, so even this small section is written
    /// together with all the others.
    /// </summary>
    public RateUsTriggerState Mvp { get => Data.RateUsData.Mvp; set => Set(out Data.RateUsData.Mvp, value); }

    public RateUsTriggerState PlaceInTeam { get => Data.RateUsData.PlaceInTeam; set => Set(out Data.RateUsData.PlaceInTeam, value); }

    public DateTime ActivationTime { get => Data.RateUsData.ActivationTime; set => Set(out Data.RateUsData.ActivationTime, value); }
}

/// <inheritdoc cref="ITutorialData"/>
public sealed class TutorialDataWrapper(PlayerAccountData data, Action<PlayerAccountData> save)
    : RecordWrapper<PlayerAccountData>(data, save), ITutorialData
{
    /// <summary>
    /// The getter returns the stored dictionary itself. Raising a hint's ViewCount from 1 to 2 in
    /// it changes the record in memory only, until Save, inherited from RecordWrapper, is called;
    /// assigning a whole new dictionary goes through Set.
    /// </summary>
    public Dictionary<string, FlagViewCount> FlagViewCount
    {
        get => Data.TutorialData.FlagViewCount;
        set => Set(out Data.TutorialData.FlagViewCount, value);
    }

    public int StartTutorialBattleCount
    {
        get => Data.TutorialData.StartTutorialBattleCount;
        set => Set(out Data.TutorialData.StartTutorialBattleCount, value);
    }

    public string? AutoCraftedTharnId
    {
        get => Data.TutorialData.AutoCraftedTharnId;
        set => Set(out Data.TutorialData.AutoCraftedTharnId, value);
    }

    public string? AutoCraftedWeaponId
    {
        get => Data.TutorialData.AutoCraftedWeaponId;
        set => Set(out Data.TutorialData.AutoCraftedWeaponId, value);
    }

    public string? AutoCraftedAbilityType
    {
        get => Data.TutorialData.AutoCraftedAbilityType;
        set => Set(out Data.TutorialData.AutoCraftedAbilityType, value);
    }

    public string? AutoCraftedPerkType
    {
        get => Data.TutorialData.AutoCraftedPerkType;
        set => Set(out Data.TutorialData.AutoCraftedPerkType, value);
    }

    /// <summary>
    /// Assigns the properties and not the fields, so that both changes go through Set. The hints'
    /// view counts stay as they are.
    /// </summary>
    public void ResetTutorial() => (AutoCraftedTharnId, AutoCraftedWeaponId) = (null, null);
}
