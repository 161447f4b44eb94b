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
    private const string TapName = "RewardItem", ShardsTapName = TapName + "|Shards";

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

    [Authored]
    private SceneObject _buyUnlock = null!;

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

    /// <param name="tooltipPopup">Null for cells that don't explain themselves: clicks go to what they lie on.</param>
    /// <param name="isSmall">Without amounts.</param>
    public void SetView(
        IUiPoolManager uiPoolManager, ITharnDb tharnDb, BaseRewardContent content, ICommonTooltipPopup? tooltipPopup,
        WindowTooltipOrientationSettings? orientationSettings, bool isSmall)
    {
        (_pools, _tharnDb) = (uiPoolManager, tharnDb);
        _tooltips = tooltipPopup is null || orientationSettings is null ? null
            : new RewardTooltips(tooltipPopup, orientationSettings, RectTransform, tharnDb);
        (_freeBadge.Active, _bonusBadge.Active, _premiumBonusBadge.Active) = (content.IsFree, content.IsBonus, content.IsPremiumBonus);
        _forSaleBadge.Active = content is TharnRewardContent { IsOnlyForSale: true };
        _tooltipButton.Name = TapName;
        _canvasGroup.Interactable = true;
        _canvasGroup.BlocksInput = tooltipPopup is not null;
        Frame(Fill(content, isSmall));
    }

    /// <summary>Takes over new amounts of strands, for a screen that stays open while they change. None of today's does.</summary>
    public void UpdateView(BaseRewardContent? content, out bool hasChangesInTooltipButton)
    {
        hasChangesInTooltipButton = false;
        if (content is not BaseTharnShardRewardContent shards || _tharnDb.GetUi(shards.TharnDbId) is not { } owner) return;
        _tooltipButton.Name = ShardsTapName;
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
        if (content is BaseCurrencyRewardContent currency) Frame(FillWith(currency, isSmall: false));
    }

    public void ClearReward()
    {
        // Also of a reward of which there was nothing to show: the next one in this cell would be pressed twice.
        _tooltipButton.Clicked.RemoveAllListeners();
        if (_reward is null) return;
        _pools.ReturnToPool(_reward);
        if (_joker is not null && _joker != _reward) _pools.ReturnToPool(_joker);
        (_reward, _joker) = (null, null);
    }

    public override void Clear()
    {
        base.Clear();
        _notBoughtOverlay.Active =
            _glare.Active = _lockIcon.Active = _buyUnlock.Active = _collected.Active = _ownerIndicator.Active = false;
        _rewardItemAnchor.SceneObject.Active = _rewardSlotAnchor.SceneObject.Active = _cornerDecor.Active = true;
        _rarityStyleState.ApplyStyle(0);
        _rankStyleState.ApplyStyle(0);
        _animation?.Clear();
        ClearReward();
    }

    /// <summary>Puts the reward's own widget into the cell.</summary>
    /// <returns>What belongs around it; null for a reward of which there is nothing to show.</returns>
    private Surroundings? Fill(BaseRewardContent content, bool isSmall) => content switch
    {
        BaseCurrencyRewardContent currency => FillWith(currency, isSmall),
        TharnRewardContent tharn => FillWith(tharn),
        CommonItemRewardContent item => FillWith(item),
        BaseTharnShardRewardContent shards => FillWith(shards, isSmall),
        AbilitySlotRewardContent slot => FillWith(slot),
        TharnSlotRewardContent slot =>
            FillWithSlot("kit.reward.teamslot", slot.Id.Number, EmptySlotType.Default, tooltips => tooltips.ShowTharnSlot(slot)),
        JokerRewardContent joker => FillWith(joker),
        PremiumRewardContent premium => FillWith(premium),
        BattlePassRewardContent pass => FillWith(pass),
        BattlePassPointsRewardContent points => FillWith(points),
        _ => null,
    };

    private Surroundings FillWith(BaseCurrencyRewardContent content, bool isSmall)
    {
        var widget = Take<CurrencyItemWidget>(UiPoolManager.CurrencyReward);
        if (content is CurrencyRewardContent exact) widget.SetValue(exact.Value);
        else if (content is CurrencyRangeRewardContent range) widget.SetValue(range.MinValue, range.MaxValue);
        widget.SetWidgetSize(content.Type, isSmall, AmountSize);
        return new(tooltips => tooltips.ShowCurrency(content))
        {
            Rarity = content.Rarity, TapName = content.Type == TharnCurrency.GachaKey ? TapName + "|Keys" : null,
        };
    }

    private Surroundings? FillWith(TharnRewardContent content)
    {
        if (_tharnDb.GetUi(content.TharnDbId) is not { } settings || _tharnDb.GetWeaponSettings(content.TharnDbId) is null
            || _tharnDb.GetAbilitySettings(content.AbilityDbId) is null)
        {
            return null;
        }

        var widget = Take<TharnItemWidget>(UiPoolManager.TharnReward);
        var picture = settings.TharnIconBig ?? settings.TharnIcon;
        if (content.WithLevel) widget.SetView(picture, content.Rank, content.Level, content.Level == content.MaxLevel);
        else widget.SetView(picture, content.Rank);
        return new(tooltips => tooltips.ShowTharn(content)) { Rank = content.Rank, HasCorner = false };
    }

    private Surroundings? FillWith(CommonItemRewardContent content)
    {
        if (_tharnDb.GetUi(content.OwnerTharnDbId) is not { } owner) return null;
        if (_tharnDb.FindDescription(content) is not { } description) return null;
        var icon = description.GetIcon();
        if (content is AbilityRewardContent)
            Take<AbilityItemWidget>(UiPoolManager.AbilityWidget).SetView(icon, (int)content.Rarity, isNative: false);
        else Take<DetailItemWidget>(UiPoolManager.DetailWidget).SetData(icon);
        return new(tooltips => tooltips.ShowItem(content, owner))
        {
            Rarity = content.Rarity, Owner = content.ShowOwnerTharn ? owner : null,
            NeedsPurchase = content is { Lock.LockReason: LockReason.LockedByPurchase, IsBought: false },
            LacksOwner = content is { OwnerTharnIsBought: false, IsOffer: false },
        };
    }

    private Surroundings? FillWith(BaseTharnShardRewardContent content, bool isSmall)
    {
        if (_tharnDb.GetUi(content.TharnDbId) is not { } owner) return null;
        var widget = Take<TharnShardItemWidget>(UiPoolManager.TharnShardReward);
        widget.SetTharn(owner.TharnIcon, content.ShardRarity);
        if (content is TharnShardRewardContent exact) widget.SetCount(exact.Value);
        else if (content is TharnShardRangeRewardContent range) widget.SetCount(range.MinValue, range.MaxValue);
        widget.SetWidgetSize(isSmall, AmountSize);
        return new(tooltips => tooltips.ShowShards(content, owner))
        {
            Rarity = content.ShardRarity, HasCorner = false, TapName = ShardsTapName,
        };
    }

    private Surroundings? FillWith(AbilitySlotRewardContent content)
    {
        if (_tharnDb.GetUi(content.OwnerTharnDbId) is not { } owner) return null;
        var surroundings = FillWithSlot(
            "skill.name", content.Number, EmptySlotType.EmptyAbility, tooltips => tooltips.ShowAbilitySlot(content, owner));
        return surroundings with { Owner = content.ShowOwnerTharn ? owner : null };
    }

    private Surroundings FillWithSlot(string nameKey, int number, EmptySlotType type, Action<RewardTooltips> explain)
    {
        _rewardItemAnchor.SceneObject.Active = false;
        var slot = Take<EmptySlotWidget>(UiPoolManager.EmptySlotWidget, _rewardSlotAnchor);
        slot.Initialize(number, type, 0);
        slot.SetView(EmptySlotState.EmptyHighlighted, EmptySlotSelectionState.Default);
        slot.ShowName(nameKey, number);
        slot.Button.SceneObject.Active = false;
        return new(explain);
    }

    /// <summary>What is in it stays a secret.</summary>
    private Surroundings FillWith(JokerRewardContent content)
    {
        _joker = Take<JokerItemWidget>(UiPoolManager.JokerReward, _jokerAnchor);
        _joker.SetView(content.ItemId, content.Rarity);
        return new(Explain: null) { HasCorner = false, TapName = TapName + "|Jocker" };
    }

    private Surroundings FillWith(PremiumRewardContent content)
    {
        Take<PremiumItem>(UiPoolManager.PremiumItem).SetDuration(content.ActingTill);
        return new(tooltips => tooltips.ShowPremium(content)) { Rarity = Rarity.Base };
    }

    private Surroundings FillWith(BattlePassRewardContent content)
    {
        Take<BattlePassRewardWidget>(UiPoolManager.BattlePassReward);
        return new(tooltips => tooltips.ShowBattlePass(content)) { Rarity = Rarity.Rare };
    }

    private Surroundings FillWith(BattlePassPointsRewardContent content)
    {
        Take<BattlePassPointsWidget>(UiPoolManager.BattlePassPointsReward).Count.Write(content.RewardCount);
        return new(static tooltips => tooltips.ShowBattlePassPoints()) { Rarity = Rarity.Rare };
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

    private void Frame(Surroundings? surroundings)
    {
        if (surroundings is not { Owner: var owner }) return;
        _rankStyleState.ApplyStyle(surroundings.Rank is { } rank ? StyleEnumsExtensions.RankToRankRewardStyle(rank) : 0);
        _rarityStyleState.ApplyStyle(surroundings.Rarity is { } rarity ? StyleEnumsExtensions.RarityToRarityRewardStyle(rarity) : 0);
        _ownerIndicator.Active = owner is not null;
        if (owner is not null) _ownerIcon.Sprite = owner.TharnIcon;
        (_cornerDecor.Active, _buyUnlock.Active, _notBoughtOverlay.Active) =
            (surroundings.HasCorner, surroundings.NeedsPurchase, surroundings.LacksOwner);
        if (surroundings.TapName is { } name) _tooltipButton.Name = name;
        if (surroundings.Explain is { } explain) OnTap(explain);
    }

    private void OnTap(Action<RewardTooltips> explain)
    {
        if (_tooltips is { } tooltips) _tooltipButton.Clicked.AddListener(() => explain(tooltips));
    }

    /// <summary>What a cell shows around the widget of its reward.</summary>
    /// <param name="Explain">What a tap tells; null for nothing.</param>
    private sealed record Surroundings(Action<RewardTooltips>? Explain)
    {
        /// <summary>Colours the cell, as a creature's rank does.</summary>
        public Rarity? Rarity { get; init; }

        public TharnRank? Rank { get; init; }

        /// <summary>The creature that it is for, where that has to be said.</summary>
        public TharnUiSettings? Owner { get; init; }

        public bool HasCorner { get; init; } = true;

        /// <summary>It has to be bought before it can be used.</summary>
        public bool NeedsPurchase { get; init; }

        /// <summary>Its creature is not the player's.</summary>
        public bool LacksOwner { get; init; }

        /// <summary>Under which taps are counted; null for the usual name.</summary>
        public string? TapName { get; init; }
    }
}
