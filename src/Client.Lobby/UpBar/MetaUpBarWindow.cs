using Client.Texts;
using Client.View;
using Session.Preferences;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IMetaUpBarWindow"/>
public sealed class MetaUpBarWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<MetaHudWidget>(prefabsProvider, uiRootProvider, "metaupbar.prefab", false), IMetaUpBarWindow
{
    private const float SameExp = 0.0001f;

    private readonly UIMessage _openPlayerProfile = new();
    private readonly UIMessage _inbox = new();
    private readonly UIMessage _settings = new();
    private readonly UIMessage _back = new();
    private readonly UIMessage _bank = new();
    private readonly UIMessage _toBattle = new();
    private readonly UIMessage _leagues = new();
    private readonly UIMessage _premium = new();
    private readonly UIMessage _keysShop = new();
    private (float Exp, int Level)? _shown;
    private bool _isLobby;
    private bool _hasPremium;

    public bool Back => _back.TryGet();

    public bool OpenPlayerProfile => _openPlayerProfile.TryGet();

    public bool Inbox => _inbox.TryGet();

    public bool Settings => _settings.TryGet();

    public bool Bank => _bank.TryGet();

    public bool ToBattle => _toBattle.TryGet();

    public bool IsExpAnimationPlaying => Widget.PlayerWidget.IsExpAnimationPlaying;

    public bool Leagues => _leagues.TryGet();

    public bool Premium => _premium.TryGet();

    public bool KeysShop => _keysShop.TryGet();

    public bool ShowsWindowName
    {
        set => Widget.WindowName.SceneObject.Active = value;
    }

    public bool SellsHard
    {
        set
        {
            if (value == Widget.Bank.SceneObject.Active) return;
            Widget.Bank.SceneObject.Active = Widget.GetMoreHard.Enabled = value;
            Widget.HaveNoHard.Localize(value ? "upbar.nohard" : "upbar.earnhard");
        }
    }

    public bool SellsPremium
    {
        set => Widget.Premium.PremiumTooltipWidget.ButtonContainer.Active = value;
    }

    public void SetCurrency(int soft, int hard) => (Widget.SoftValue.Value, Widget.HardValue.Value) = (soft, hard);

    public void SetPlayerInfo(string name, bool hasLevel, int level, bool maxLevel) =>
        Widget.PlayerWidget.SetPlayerInfo(name, hasLevel, level, maxLevel);

    public void SetExpUp(float exp, float previousExp, int level)
    {
        if (_shown is { } shown && shown.Level == level && Math.Abs(shown.Exp - exp) < SameExp) return;
        _shown = (exp, level);
        Widget.PlayerWidget.SetExpWithAnimation(previousExp, exp, level);
    }

    public void SetExp(float exp, bool maxLevel, int level)
    {
        _shown = (exp, level);
        Widget.PlayerWidget.SetExp(exp, maxLevel, level);
    }

    public void SetInboxNotify(bool val) => Widget.InboxNotify.Active = val;

    public void SetLobbyState(bool isLobby)
    {
        Widget.ProfileBox.Active = Widget.LobbyLeagueWidget.SceneObject.Active = isLobby;
        Widget.Navigation.Active = !isLobby;
        // Elsewhere the name of the place, or the store's tabs, have its room.
        Widget.Premium.SceneObject.Active = _hasPremium && isLobby;
        _isLobby = isLobby;
        Widget.SetLobbyState(isLobby);
    }

    public void SetWindowName(string nameKey)
    {
        if (nameKey.Length > 0) Widget.WindowName.Localize(nameKey);
        else Widget.WindowName.ShowNothing();
    }

    public void SetWindowName(string nameKey, int tharnId)
    {
        if (tharnDb.GetUi(tharnId) is { } settings) Widget.WindowName.LocalizeChosen(nameKey, "@" + settings.DisplayName);
    }

    public void SetHaveNoMoney(int currencyType)
    {
        // Who presses again gets all its time again.
        Widget.TooltipHaveNoSoft.Active = Widget.TooltipHaveNoHard.Active = false;
        (Widget.TooltipHaveNoSoft.Active, Widget.TooltipHaveNoHard.Active) = (currencyType == (int)CurrencyType.Soft,
            currencyType == (int)CurrencyType.Hard);
    }

    public void SetSettingsNotify(bool val) => Widget.SettingsNotufy.Active = val;

    public void ShowTutorial(TutorialFlagType flagType, bool isTharnProfile)
    {
        var isMeant = flagType switch
        {
            TutorialFlagType.ToBattle or TutorialFlagType.ToBattle2 or TutorialFlagType.ToBattle3 or TutorialFlagType.ToBattle4
                or TutorialFlagType.BattleChest or TutorialFlagType.BattleChest2 or TutorialFlagType.BattleChest3
                or TutorialFlagType.BattleChest4
                or TutorialFlagType.BattleChest5 or TutorialFlagType.SlotPurchase => true,
            TutorialFlagType.TharnPurchase or TutorialFlagType.TharnLevelUp or TutorialFlagType.TharnPurchaseSlot3 => !isTharnProfile,
            _ => false,
        };
        if (isMeant) Widget.TutorialWidget.Show();
    }

    public void HideAllTutorialFlags() => Widget.TutorialWidget.Hide();

    public void BuySlot() => Widget.BuySlot();

    public void SetLeagueData(LeagueData previousLeagueData, LeagueData currentLeagueData)
    {
        var league = Widget.LobbyLeagueWidget;
        var icon = currentLeagueData.LeagueId is { } id ? tharnDb.GetLeagueSettings(id)?.SmallIcon : null;
        var (previous, current) = (previousLeagueData, currentLeagueData);
        league.SetDefault(previous.NormalizedRating, previous.Rating, icon);
        if (previous.LeagueId != current.LeagueId && !string.IsNullOrEmpty(previous.LeagueId))
        {
            league.Up = previous.Rating < current.Rating;
            league.LeagueUpdate(previous.NormalizedRating, current.NormalizedRating, current.Rating, icon);
        }
        else if (previous.Rating != current.Rating)
        {
            league.Up = previous.Rating < current.Rating;
            league.RatingUpdate(previous.NormalizedRating, current.NormalizedRating, current.Rating, icon);
        }
    }

    public void SetPremiumData(bool active, bool keysBonusEnabled, double keysBonus, double softBonus)
    {
        _hasPremium = active;
        Widget.Premium.SceneObject.Active = active && _isLobby;
        Widget.Premium.PremiumTooltipWidget.SetDefaultData(keysBonusEnabled, keysBonus, softBonus);
        Widget.Premium.PremiumTooltipWidget.TooltipRect.SceneObject.Active = false;
    }

    public void UpdatePremiumTimer(TimeSpan tillEnd)
    {
        Widget.Premium.DateTime.Show(tillEnd);
        Widget.Premium.PremiumTooltipWidget.SetTimer(tillEnd);
    }

    public void SetKeyCurrency(bool isActive, int currentKeys)
    {
        Widget.KeysValue.SceneObject.Active = isActive;
        if (isActive) Widget.KeysValue.Value = currentKeys;
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.PlayerWidget.PlayerProfileButton.Clicked.AddListener(_openPlayerProfile.Set);
        Widget.Inbox.Clicked.AddListener(_inbox.Set);
        Widget.Settings.Clicked.AddListener(_settings.Set);
        Widget.Back.Clicked.AddListener(_back.Set);
        Widget.Bank.Clicked.AddListener(_bank.Set);
        Widget.GetMoreHard.Clicked.AddListener(_bank.Set);
        Widget.ToBattle.Clicked.AddListener(_toBattle.Set);
        Widget.LobbyLeagueWidget.Button.Clicked.AddListener(_leagues.Set);
        Widget.KeysValue.Button?.Clicked.AddListener(_keysShop.Set);
        var premium = Widget.Premium;
        var tooltip = premium.PremiumTooltipWidget.TooltipRect.SceneObject;
        premium.Button.Clicked.AddListener(() => tooltip.Active = true);
        premium.PremiumTooltipWidget.Button.Clicked.AddListener(() =>
        {
            tooltip.Active = false;
            _premium.Set();
        });
    }
}
