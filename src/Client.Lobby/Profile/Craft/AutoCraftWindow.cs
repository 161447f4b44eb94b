using Client.Screens;
using Client.Tutorials;
using Client.View;
using Engine;
using Session.Preferences;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IAutoCraftWindow"/>
public sealed class AutoCraftWindow(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb, IPrefsDataProvider? preferences = null)
    : BasePopup<AutoCraftPopUpWidget>(prefabsProvider, uiRootProvider, "autolootpopup.prefab", true), IAutoCraftWindow
{
    private const int PhotoWidth = 768, PhotoHeight = 512;

    private Action<RewardTooltips>? _showTooltip;
    private ICommonTooltipPopup? _tooltips;
    private IAsyncResult<Texture>? _photo;

    public UIMessage BuyButton { get; } = new();

    public UIMessage HelpWalletButton { get; } = new();

    public UIMessage HelpCardButton { get; } = new();

    public UIMessage ToMarketButton { get; } = new();

    public TutorialFlagType? ActiveTutorial { get; private set; }

    public IPhotoMaker? Photos { get; set; }

    private IShardsAutocraftData? Shown => preferences?.AccountData?.ShardsAutocraftData;

    public void SetTharnData(TharnViewModel tharn)
    {
        Shown?.SetTharnShown(tharn.BalancePrefix);
        var ui = tharnDb.GetUi(tharn.DbId);
        // The one that came with the content stands in until its own is taken.
        Widget.SetPicture(ui?.TharnPhoto, isCreature: true, tharn.Rank.ToString(), ui?.DisplayName);
        if (tharn.CanCraftWithShards) Widget.SetEnoughStrands(ui?.DisplayName);
        _photo = Photos?.MakeTharnPhoto(
            tharn.GetRenderData(), new Texture(PhotoWidth, PhotoHeight, new byte[PhotoWidth * PhotoHeight * 4]) { HasMipmaps = false },
            FadeFxType.None);
        ShowPrice(tharn, TutorialFlagType.CraftTharn, TutorialFlagType.TharnPurchase, TutorialFlagType.TharnPurchaseSlot3);
        var content = new TharnRewardContent
        {
            TharnDbId = tharn.DbId, AbilityDbId = tharn.DefaultAbilityDbId, Level = tharn.Level, MaxLevel = tharn.MaxLevel,
            Rank = tharn.Rank, MaxRank = tharn.MaxRank,
            Power = tharn.Power, Health = tharn.Stats.HP, Dps = tharn.Stats.DPS, FactionHp = tharn.Stats.FactionHp,
            FactionDMG = tharn.Stats.FactionDMG,
        };
        _showTooltip = tooltips => tooltips.ShowTharn(content);
    }

    public void SetWeaponDetailData(WeaponDetailViewModel detail)
    {
        Shown?.SetWeaponDetailShown(detail.BlueprintId, detail.TharnId.ShopId ?? "");
        SetItem(detail, TutorialFlagType.CraftDetail, new WeaponDetailRewardContent { Type = detail.Type });
    }

    public void SetArmorData(ArmorDetailViewModel detail)
    {
        Shown?.SetArmorShown(detail.BlueprintId, detail.TharnId.ShopId ?? "");
        SetItem(detail, null, new ArmorDetailRewardContent { Type = detail.Type });
    }

    public void SetAbilityData(AbilityViewModel ability)
    {
        Shown?.SetAbilityShown(ability.AbilityType, ability.TharnId.ShopId ?? "");
        SetItem(ability, TutorialFlagType.CraftAbility, new AbilityRewardContent
        {
            DescriptionStats = [ability.DescriptionStat1, ability.DescriptionStat2, ability.DescriptionStat3],
        });
    }

    public void UpdatePhotos()
    {
        if (_photo is null or { AsyncResultType: AsyncResultType.InProgress }) return;
        if (_photo.Result is { } photo) Widget.SetPhoto(photo);
        _photo = null;
    }

    public void ShowTutorialFlag(TutorialFlag flag)
    {
        var type = flag.Settings.Type;
        if (type is TutorialFlagType.TharnPurchase or TutorialFlagType.TharnPurchaseSlot3
            || (type is TutorialFlagType.CraftTharn or TutorialFlagType.CraftAbility or TutorialFlagType.CraftDetail
                && !flag.MetaSettings.IsAutoCrafted))
        {
            ActiveTutorial = type;
        }
    }

    public void HideTutorialFlags() => Widget.Tutorial.Hide();

    public void Show(ICommonTooltipPopup tooltipPopup)
    {
        _tooltips = tooltipPopup;
        Show();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.BuyButton.Clicked.AddListener(BuyButton.Set);
        Widget.ToMarketButton.Clicked.AddListener(ToMarketButton.Set);
        Widget.HelpWalletButton.Clicked.AddListener(HelpWalletButton.Set);
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        Widget.HelpCardButton.Clicked.AddListener(() =>
        {
            HelpCardButton.Set();
            if (_tooltips is not null)
            {
                _showTooltip?.Invoke(new RewardTooltips(
                    _tooltips, Widget.TooltipOrientationSettings, Widget.HelpCardButton.Rect!, tharnDb));
            }
        });
    }

    private void SetItem(EquipmentContentViewModel item, TutorialFlagType? hint, CommonItemRewardContent content)
    {
        _photo = null;
        Widget.SetPicture(tharnDb.FindIcon(item), isCreature: false, item.Rarity.ToString(), tharnDb.FindDescription(item)?.DisplayName);
        ShowPrice(item, hint is { } type ? [type] : []);
        (content.DbId, content.Lock, content.OwnerTharnIsBought) = (item.DbId, item.Lock, item.IsTharnBought);
        (content.Rarity, content.Power, content.Stats) = (item.Rarity, item.Power, item.Stats);
        _showTooltip = tooltips =>
        {
            if (tharnDb.GetUi(item.TharnDbId) is { } owner) tooltips.ShowItem(content, owner);
        };
    }

    /// <param name="item">What is offered.</param>
    /// <param name="hints">Those that want it made.</param>
    private void ShowPrice(ContentViewModel item, params ReadOnlySpan<TutorialFlagType> hints)
    {
        Widget.SetPrice(tharnDb.GetUi(item.TharnDbId)?.DisplayName, item.Lock.UnlockPrice ?? default);
        if (ActiveTutorial is { } wanted && hints.Contains(wanted)) Widget.Tutorial.Show();
    }
}
