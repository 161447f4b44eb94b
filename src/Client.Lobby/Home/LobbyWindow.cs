using Client.Content;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Session.Preferences;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="ILobbyWindow"/>
public sealed class LobbyWindow(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb,
    BattlePassDb battlePassDb,
    ITharnProfileNotifications? notifications = null)
    // The creature room's screen is read with this one, so that the room opens at once.
    : BaseWindow<LobbyWidget>(prefabsProvider, uiRootProvider, "lobby.prefab", true, uiPoolManager, ProfileWindow.Template), ILobbyWindow
{
    private readonly UIMessage _court = new();
    private readonly UIMessage _play = new();
    private readonly UIMessage _squadsMenu = new();
    private readonly UIMessage _createSquad = new();
    private readonly UIMessage _joinSquad = new();
    private readonly UIMessage _help = new();
    private readonly UIMessage _quests = new();
    private readonly UIMessage _tutorial = new();
    private readonly UIMessage _feedBack = new();
    private readonly UIMessage _dna = new();
    private readonly UIMessage _bank = new();
    private readonly UIMessage _battlePass = new();
    private readonly HashSet<TutorialFlagWidget> _openedTutorialFlags = [];

    /// <summary>What is pointed at, here or among the slots. No other words call meanwhile.</summary>
    private TutorialFlagType? _hint;

    /// <summary>
    /// The buttons that want to be pressed, by the words above them. While a hint leads the player elsewhere they keep silent.
    /// </summary>
    private readonly Dictionary<SceneObject, bool> _calls = [];

    public ITeamSlotsView Slots { get; private set; } = null!;

    public ILobbyBannersView Banners { get; private set; } = null!;

    public IBattleChestWindow BattleGiftWindow { get; private set; } = null!;

    public bool Court => _court.TryGet();

    public bool Play => _play.TryGet();

    public bool CreateSquad => _createSquad.TryGet();

    public bool JoinSquad => _joinSquad.TryGet();

    public bool SquadsMenu => _squadsMenu.TryGet();

    public bool Help => _help.TryGet();

    public bool Quests => _quests.TryGet();

    public bool Tutorial => _tutorial.TryGet();

    public bool Feedback => _feedBack.TryGet();

    public bool Bank => _bank.TryGet();

    public bool Dna => _dna.TryGet() || Banners is { Gacha: true };

    public bool RealOffers => Banners is { RealOffers: true };

    public bool AdOffers => Banners is { AdOffers: true };

    public bool Cinema => Banners is { Cinema: true };

    public bool Premium => Banners is { Premium: true };

    public bool BattlePass => _battlePass.TryGet();

    public void SetNotifies(bool tutorial, bool quests, bool newGroupTimer)
    {
        Widget.TutorialNotify.SceneObject.Active = tutorial;
        Widget.QuestsNotification.Active = quests || newGroupTimer;
        Call(Widget.QuestsTooltip, quests);
        Widget.QuestColorNotify.ApplyStyle(quests ? 1 : 0);
    }

    public void SetFeedbackTooltip(bool feedback) => Call(Widget.FeedbackTooltip, feedback);

    public void SetDnaTooltip(bool dna, string localizationKey)
    {
        Call(Widget.DnaTooltip, dna);
        Widget.DnaTooltipText.Localize(localizationKey);
    }

    public void Open(bool isDelayed) => Widget.Open(isDelayed);

    public void ShowTutorialFlag(TutorialFlag flag, bool isNewcomer)
    {
        if (FindPointer(flag.Settings.Type, isNewcomer) is { } pointer)
        {
            pointer.Show();
            _openedTutorialFlags.Add(pointer);
            // The words about the first battle stand in its place. Squads come later.
            Widget.PlayWidget.Squads.SceneObject.Active = pointer != Widget.FirstBattleTutorialFlag;
            // No look at a reward that waits is counted: the hint stays, however often it was passed by.
            flag.IsShown = flag.Settings.Type is not (TutorialFlagType.SeasonReward or TutorialFlagType.PremiumSeasonReward);
        }

        Slots.ShowTharnProfileTutorialFlag(flag);
        _hint = flag.IsShown || _openedTutorialFlags.Count > 0 ? flag.Settings.Type : null;
        ShowCalls();
    }

    public void HideAllTutorialFlags()
    {
        foreach (var pointer in _openedTutorialFlags) pointer.Hide();
        _openedTutorialFlags.Clear();
        Widget.PlayWidget.Squads.SceneObject.Active = true;
        Slots.HideAllTutorialFlags();
        _hint = null;
        ShowCalls();
    }

    public void SetStoreButtonNotification(bool isEnabled) => Widget.StoreNotification.Active = isEnabled;

    public void SetSupportNotify(bool active) => Widget.SupportNotification.Active = active;

    public void SetBattlePassButton(
        Battlepass? battlePass, LastBattlePassSeasonData? lastBattlePassSeasonData, DateTimeOffset metaTime, bool isActive, bool isEnabled)
    {
        var button = Widget.BattlePassLobbyWidget;
        var season = battlePass?.SeasonDescription;
        if (isEnabled && lastBattlePassSeasonData is { } last && (season is null || season.StartAt > metaTime))
        {
            button.SetSeasonEnd(last.IsPurchased, NameSeason(last.SeasonDbId, last.Number));
            return;
        }

        if (battlePass is null || season is null || season.StartAt > metaTime || !isEnabled)
        {
            button.SetBattlePassInactive();
            return;
        }

        var (isPurchased, name) = (battlePass.Purchased, NameSeason(season.DbId.GetOrElse(0), season.Number));
        var level = battlePass.Level.GetOrElse(0);
        if (!isActive)
        {
            button.SetSeasonEnd(isPurchased, name);
        }
        else if (level == season.Levels.Max(static description => description.Level))
        {
            button.SetMaxLevel(isPurchased, name, battlePass.UncollectedRewardsCount);
        }
        else
        {
            battlePass.GetBattlePassPointsInCurrentLevel(out var points, out var needed);
            button.SetInProgress(isPurchased, name, level, (float)points / needed, battlePass.UncollectedRewardsCount);
        }
    }

    public void SetDnaNotification(bool isEnabled) => Widget.DnaNotification.Active = isEnabled;

    public void SetDnaEnabled(bool isEnabled) => Widget.Dna.SceneObject.Active = isEnabled;

    public void SetQuestsEnabled(bool isEnabled) => Widget.Quests.SceneObject.Active = isEnabled;

    public void HideBattlePassButton() => Widget.BattlePassLobbyWidget.SetBattlePassInactive();

    public void ShowSquadMenu(int playerRequiredLevel, bool isSquadsEnabled)
    {
        if (Widget.PlayWidget.IsAvailable) Widget.PlayWidget.ShowSquadMenu();
        else if (isSquadsEnabled) Widget.MessageWidget.LockedSquad(playerRequiredLevel);
        else Widget.MessageWidget.SendSmallMessage(LocalizationKeys.SquadsTooltipUnavailable);
    }

    public void SquadAvailable(bool available) => Widget.PlayWidget.SquadAvailable(available);

    public bool CanShowMessage() => !Widget.MessageWidget.SceneObject.Active;

    public void ShowSmallMessage(string key, params object[] parameters) => Widget.MessageWidget.SendSmallMessage(key, parameters);

    public void ShowMessage(string header, string description) => Widget.MessageWidget.SendMessage(header, description);

    public override void Clear() => Slots?.Clear();

    protected override void OnWidgetInstantiate()
    {
        var play = Widget.PlayWidget;
        play.Play.Clicked.AddListener(_play.Set);
        Widget.Court.Clicked.AddListener(_court.Set);
        play.Squads.Clicked.AddListener(_squadsMenu.Set);
        play.CreateSquad.Clicked.AddListener(_createSquad.Set);
        play.JoinSquad.Clicked.AddListener(_joinSquad.Set);
        Widget.Tutorial.Clicked.AddListener(_tutorial.Set);
        Widget.Feedback.Clicked.AddListener(_feedBack.Set);
        Widget.Help.Clicked.AddListener(() =>
        {
            SetSupportNotify(false);
            _help.Set();
        });
        Widget.Quests.Clicked.AddListener(_quests.Set);
        Widget.StoreButton.Clicked.AddListener(_bank.Set);
        Widget.BattlePassLobbyWidget.Button.Clicked.AddListener(_battlePass.Set);
        Widget.Dna.Clicked.AddListener(_dna.Set);
        BattleGiftWindow = new BattleChestWindow(Widget.BattleGiftWidget);
        Slots = new ProfileSlotsView(Widget.SlotsWidget, new InventorySlotPanel(
            new ProfileCells(UIPoolManager!, tharnDb), tharnDb, notifications ?? new EmptyTharnProfileNotifications(),
            Widget.MessageWidget));
        Banners = new LobbyBannersView(Widget.LobbyBannersWidget);
        LoadAhead(ProfileWindow.Template);
    }

    private void Call(SceneObject words, bool isWanted)
    {
        _calls[words] = isWanted;
        ShowCalls();
    }

    private void ShowCalls()
    {
        foreach (var words in _calls.Keys) words.Active = IsWanted(words) && (_hint is not { } hint || words == FindCall(hint));
    }

    /// <summary>The market and the quests are neighbours, and rewards go first.</summary>
    private bool IsWanted(SceneObject words) =>
        _calls[words] && (words != Widget.DnaTooltip || !_calls.GetValueOrDefault(Widget.QuestsTooltip));

    /// <summary>The words that say what the hint would.</summary>
    private SceneObject? FindCall(TutorialFlagType type) =>
        type is TutorialFlagType.TutorQuest or TutorialFlagType.SeasonQuest ? Widget.QuestsTooltip : null;

    private string NameSeason(int dbId, int number) =>
        battlePassDb.TryGetSeasonNameOrElse(dbId, number.ToString(System.Globalization.CultureInfo.InvariantCulture));

    private TutorialFlagWidget? FindPointer(TutorialFlagType type, bool isNewcomer) => type switch
    {
        TutorialFlagType.ToBattle when isNewcomer => Widget.FirstBattleTutorialFlag,
        TutorialFlagType.ToBattle or TutorialFlagType.ToBattle2 or TutorialFlagType.ToBattle3 or TutorialFlagType.ToBattle4 =>
            Widget.PlayTutorialFlag,
        TutorialFlagType.BattleChest or TutorialFlagType.BattleChest2 or TutorialFlagType.BattleChest3 or TutorialFlagType.BattleChest4
            or TutorialFlagType.BattleChest5 => Widget.BattleChestTutorialFlag,
        TutorialFlagType.DailyGift => Widget.DailyGiftTutorialFlag,
        TutorialFlagType.VideoAds => Widget.AdGiftTutorialFlag,
        TutorialFlagType.GachaCrateOpen => Widget.GachaTutorialFlag,
        TutorialFlagType.TutorQuest or TutorialFlagType.SeasonQuest => Widget.TutorQuestFlag,
        TutorialFlagType.SeasonReward or TutorialFlagType.PremiumSeasonReward => Widget.SeasonRewardTutorial,
        _ => null,
    };
}
