using System.Numerics;
using Client.Kit;
using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>
/// The cell that shows a reward of any kind. Take it from the pool, call <see cref="SetView"/> once, and give it back when it is done.
/// </summary>
public sealed class RewardItemContainerWidget : PoolObject
{
    private const float UsualAmountSize = 20, LabelSize = 16;
    private const string TapName = "RewardItem";

    [Authored]
    private RewardItemAnimation? _animation;

    [Authored]
    private Transform _rewardItemAnchor = null!;

    [Authored]
    private Transform _rewardSlotAnchor = null!;

    [Authored]
    private Transform _jokerAnchor = null!;

    [Authored]
    private SceneObject _freeBadge = null!;

    [Authored]
    private SceneObject _bonusBadge = null!;

    [Authored]
    private SceneObject _premiumBonusBadge = null!;

    /// <summary>Not the creature itself: from now on it can be bought.</summary>
    [Authored]
    private SceneObject _forSaleBadge = null!;

    [Authored]
    private StateStyleComponent _rarityStyleState = null!;

    [Authored]
    private StateStyleComponent _rankStyleState = null!;

    [Authored]
    private SceneObject _ownerIndicator = null!;

    [Authored]
    private Image _ownerIcon = null!;

    [Authored]
    private SceneObject _cornerDecor = null!;

    /// <summary>It has to be bought before it can be used.</summary>
    [Authored]
    private SceneObject _buyUnlock = null!;

    /// <summary>Its creature is not the player's.</summary>
    [Authored]
    private SceneObject _notBoughtOverlay = null!;

    [Authored]
    private SceneObject _lockIcon = null!;

    [Authored]
    private SceneObject _collected = null!;

    [Authored]
    private SceneObject _glare = null!;

    /// <summary>The whole cell.</summary>
    [Authored]
    private Button _tooltipButton = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    private IUiPoolManager _pools = null!;
    private ITharnDb _tharnDb = null!;
    private RewardTooltips? _tooltips;
    private JokerItemWidget? _joker;
    private PoolObject? _reward;

    public SceneObject Glare => _glare;

    public RewardItemAnimation? Animation => _animation;

    public Button Button => _tooltipButton;

    /// <summary>In a row that is shown smaller than its cells are laid out, amounts stay as large as other labels.</summary>
    private float AmountSize => MathF.Round(Math.Max(UsualAmountSize, LabelSize / Transform.Parent!.LocalScale.X));

    /// <param name="tooltipPopup">Null for cells that don't explain themselves.</param>
    /// <param name="isSmall">Without amounts.</param>
    public void SetView(
        IUiPoolManager uiPoolManager, ITharnDb tharnDb, BaseRewardContent content, ICommonTooltipPopup? tooltipPopup,
        WindowTooltipOrientationSettings? orientationSettings, bool isSmall)
    {
        (_pools, _tharnDb) = (uiPoolManager, tharnDb);
        _tooltips = tooltipPopup is null || orientationSettings is null ? null
            : new RewardTooltips(tooltipPopup, orientationSettings, RectTransform, tharnDb);
        (_freeBadge.Active, _bonusBadge.Active, _premiumBonusBadge.Active) = (content.IsFree, content.IsBonus, content.IsPremiumBonus);
        _forSaleBadge.Active = content is TharnRewardContent { IsBuyUnlock: true };
        _tooltipButton.Name = TapName;
        _canvasGroup.Interactable = true;
        _tooltipButton.Interactable = tooltipPopup is not null;
        switch (content)
        {
            case BaseCurrencyRewardContent currency:
                ShowCurrency(currency, isSmall);
                break;
            case TharnRewardContent tharn:
                ShowTharn(tharn);
                break;
            case WeaponDetailRewardContent part when tharnDb.GetWeaponDetailSettings(part.DbId)?.UiSettings is { } settings:
                ShowItem(part, part.Rarity, () => Take<DetailItemWidget>(UiPoolManager.DetailWidget).SetData(settings.Icon));
                break;
            case ArmorDetailRewardContent part when tharnDb.GetArmorDetailSettings(part.DbId)?.UiSettings is { } settings:
                ShowItem(part, part.Rarity, () => Take<DetailItemWidget>(UiPoolManager.DetailWidget).SetData(settings.Icon));
                break;
            case AbilityRewardContent ability when tharnDb.GetAbilitySettings(ability.DbId)?.Ui is { } settings:
                ShowItem(
                    ability, ability.Rarity,
                    () =>
                        Take<AbilityItemWidget>(UiPoolManager.AbilityWidget).SetView(settings.Icon, (int)ability.Rarity, isNative: false));
                break;
            case AbilitySlotRewardContent slot when tharnDb.GetUi(slot.OwnerTharnDbId) is { } owner:
                ShowSlot("skill.name", slot.Number, EmptySlotType.EmptyAbility, tooltips => tooltips.ShowAbilitySlot(slot, owner));
                ShowOwner(slot.ShowOwnerTharn, owner);
                break;
            case JokerRewardContent joker:
                ShowJoker(joker);
                break;
            case BaseTharnShardRewardContent shards when tharnDb.GetUi(shards.TharnDbId) is { } owner:
                ShowShards(shards, owner, isSmall);
                break;
            case PremiumRewardContent premium:
                Take<PremiumItem>(UiPoolManager.PremiumItem).SetDuration(premium.ActingTill);
                _rarityStyleState.ApplyStyle(1);
                OnTap(tooltips => tooltips.ShowPremium(premium));
                break;
            case BattlePassRewardContent pass:
                Take<BattlePassRewardWidget>(UiPoolManager.BattlePassReward);
                _rarityStyleState.ApplyStyle(3);
                OnTap(tooltips => tooltips.ShowBattlePass(pass));
                break;
            case BattlePassPointsRewardContent points:
                Take<BattlePassPointsWidget>(UiPoolManager.BattlePassPointsReward).Count.Write(points.RewardCount);
                _rarityStyleState.ApplyStyle(3);
                OnTap(static tooltips => tooltips.ShowBattlePassPoints());
                break;
            case TharnSlotRewardContent slot:
                ShowSlot("kit.reward.teamslot", slot.Id.Number, EmptySlotType.Default, tooltips => tooltips.ShowTharnSlot(slot));
                break;
        }
    }

    /// <summary>Takes over new amounts of strands, for a screen that stays open while they change. None of today's does.</summary>
    public void UpdateView(BaseRewardContent? content, out bool hasChangesInTooltipButton)
    {
        hasChangesInTooltipButton = false;
        if (content is not BaseTharnShardRewardContent shards || _tharnDb.GetUi(shards.TharnDbId) is not { } owner) return;
        _tooltipButton.Name = TapName + "|Shards";
        if (_tooltips is null) return;
        _tooltipButton.Clicked.RemoveAllListeners();
        OnTap(tooltips => tooltips.ShowShards(shards, owner));
        hasChangesInTooltipButton = true;
    }

    public void SetCollected(bool isCollected) => _collected.Active = isCollected;

    public void SetNotInteractable() => _canvasGroup.Interactable = false;

    /// <summary>Shows what was in the joker, once its video has been seen.</summary>
    public void OpenJoker(BaseRewardContent content)
    {
        _tooltipButton.Clicked.RemoveAllListeners();
        _joker?.PlayOpenAnimation();
        _bonusBadge.Active = true;
        if (content is BaseCurrencyRewardContent currency) ShowCurrency(currency, isSmall: false);
    }

    public void ClearReward()
    {
        if (_reward is null) return;
        _pools.ReturnToPool(_reward);
        if (_joker is not null && _joker != _reward) _pools.ReturnToPool(_joker);
        _tooltipButton.Clicked.RemoveAllListeners();
        (_reward, _joker) = (null, null);
    }

    public override void Clear()
    {
        base.Clear();
        _notBoughtOverlay.Active =
            _glare.Active = _lockIcon.Active = _buyUnlock.Active = _collected.Active = _ownerIndicator.Active = false;
        _rewardItemAnchor.SceneObject.Active = _rewardSlotAnchor.SceneObject.Active = _cornerDecor.Active = true;
        _rarityStyleState.ApplyStyle(0);
        _animation?.Clear();
        ClearReward();
    }

    private void ShowCurrency(BaseCurrencyRewardContent content, bool isSmall)
    {
        var widget = Take<CurrencyItemWidget>(UiPoolManager.CurrencyReward);
        if (content is CurrencyRewardContent exact) widget.SetValue(exact.Value);
        else if (content is CurrencyRangeRewardContent range) widget.SetValue(range.MinValue, range.MaxValue);
        widget.SetWidgetSize(content.Type, isSmall, AmountSize);
        _rarityStyleState.ApplyStyle(StyleEnumsExtensions.RarityToRarityRewardStyle(content.Rarity));
        SetMarks(null, hasCorner: true, false, false);
        if (content.Type == TharnCurrency.GachaKey) _tooltipButton.Name = TapName + "|Keys";
        OnTap(tooltips => tooltips.ShowCurrency(content));
    }

    private void ShowTharn(TharnRewardContent content)
    {
        if (_tharnDb.GetUi(content.TharnDbId) is not { } settings || _tharnDb.GetWeaponSettings(content.TharnDbId) is null
            || _tharnDb.GetAbilitySettings(content.AbilityDbId) is null)
        {
            return;
        }

        var widget = Take<TharnItemWidget>(UiPoolManager.TharnReward);
        var picture = settings.TharnIconBig ?? settings.TharnIcon;
        if (content.WithLevel) widget.SetView(picture, content.Rank, content.Level, content.Level == content.MaxLevel);
        else widget.SetView(picture, content.Rank);
        _rankStyleState.ApplyStyle(StyleEnumsExtensions.RankToRankRewardStyle(content.Rank));
        SetMarks(null, false, false, false);
        OnTap(tooltips => tooltips.ShowTharn(content));
    }

    private void ShowItem(CommonItemRewardContent content, Rarity rarity, Action show)
    {
        if (_tharnDb.GetUi(content.OwnerTharnDbId) is not { } owner) return;
        show();
        _rarityStyleState.ApplyStyle(StyleEnumsExtensions.RarityToRarityRewardStyle(rarity));
        SetMarks(
            content.ShowOwnerTharn ? owner : null, true, content is { Lock.LockReason: LockReason.LockedByPurchase, IsBought: false },
            content is { OwnerTharnIsBought: false, IsOffer: false });
        OnTap(tooltips => tooltips.ShowItem(content, owner));
    }

    private void ShowSlot(string nameKey, int number, EmptySlotType type, Action<RewardTooltips> tap)
    {
        _rewardItemAnchor.SceneObject.Active = false;
        var slot = Take<EmptySlotWidget>(UiPoolManager.EmptySlotWidget, _rewardSlotAnchor);
        slot.Initialize(number, type, 0);
        slot.SetView(EmptySlotState.EmptyHighlighted, EmptySlotSelectionState.Default);
        slot.ShowName(nameKey, number);
        slot.Button.SceneObject.Active = false;
        _rarityStyleState.ApplyStyle(0);
        SetMarks(null, true, false, false);
        OnTap(tap);
    }

    private void ShowJoker(JokerRewardContent content)
    {
        _joker = Take<JokerItemWidget>(UiPoolManager.JokerReward, _jokerAnchor);
        _joker.SetView(content.ItemId, content.Rarity);
        SetMarks(null, false, false, false);
        _tooltipButton.Name = TapName + "|Jocker";
    }

    private void ShowShards(BaseTharnShardRewardContent content, TharnUiSettings owner, bool isSmall)
    {
        var widget = Take<TharnShardItemWidget>(UiPoolManager.TharnShardReward);
        widget.SetTharn(owner.TharnIcon, content.ShardRarity);
        if (content is TharnShardRewardContent exact) widget.SetCount(exact.Value);
        else if (content is TharnShardRangeRewardContent range) widget.SetCount(range.MinValue, range.MaxValue);
        widget.SetWidgetSize(isSmall, AmountSize);
        _rarityStyleState.ApplyStyle(StyleEnumsExtensions.RarityToRarityRewardStyle(content.ShardRarity));
        SetMarks(null, false, false, false);
        _tooltipButton.Name = TapName + "|Shards";
        OnTap(tooltips => tooltips.ShowShards(content, owner));
    }

    /// <summary>Fills the whole cell, whatever size its template has.</summary>
    private T Take<T>(string template, Transform? parent = null) where T : PoolObject
    {
        var widget = _pools.Get<T>(template, parent ?? _rewardItemAnchor, true);
        widget.RectTransform.Stretch();
        widget.Transform.LocalScale = Vector3.One;
        _reward = widget;
        return widget;
    }

    private void OnTap(Action<RewardTooltips> show)
    {
        if (_tooltips is { } tooltips) _tooltipButton.Clicked.AddListener(() => show(tooltips));
    }

    private void ShowOwner(bool isShown, TharnUiSettings owner)
    {
        _ownerIndicator.Active = isShown;
        _ownerIcon.Sprite = owner.TharnIcon;
    }

    private void SetMarks(TharnUiSettings? owner, bool hasCorner, bool needsPurchase, bool lacksOwner)
    {
        _ownerIndicator.Active = owner is not null;
        if (owner is not null) _ownerIcon.Sprite = owner.TharnIcon;
        (_cornerDecor.Active, _buyUnlock.Active, _notBoughtOverlay.Active) = (hasCorner, needsPurchase, lacksOwner);
    }
}
