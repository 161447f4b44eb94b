using Client.Screens;
using Client.Texts;
using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>What a reward says about itself when it is pressed, beside its cell.</summary>
internal sealed class RewardTooltips(
    ICommonTooltipPopup popup, WindowTooltipOrientationSettings sides, RectTransform cell, ITharnDb tharnDb)
{
    private const int LeastShownLevel = 2;

    public void ShowCurrency(BaseCurrencyRewardContent content)
    {
        var (color, text) = content.Type == TharnCurrency.Soft ? (RewardColor.Soft, LocalizationKeys.CurrencySoftTooltip)
            : content.Type == TharnCurrency.Hard ? (RewardColor.Hard, LocalizationKeys.CurrencyHardTooltip)
            : content.Type == TharnCurrency.GachaKey ? (RewardColor.Green, LocalizationKeys.GachaKeysHint) : (RewardColor.Soft, "");
        ShowSmall(color, text, content.GetHeaderLocalizationKey());
    }

    public void ShowAbilitySlot(AbilitySlotRewardContent content, TharnUiSettings owner) => ShowSmall(
        RewardColor.Hard, LocalizationKeys.TooltipTextAbilitySlot, LocalizationKeys.TooltipHeaderAbilitySlot,
        StringExtensions.IntToRoman(content.Number), "@" + owner.DisplayName);

    public void ShowTharnSlot(TharnSlotRewardContent content) => ShowSmall(
        RewardColor.Hard, LocalizationKeys.TooltipTextTharnSlot, LocalizationKeys.TooltipHeaderTharnSlot,
        StringExtensions.IntToRoman(content.Id.Number));

    public void ShowBattlePassPoints() => ShowSmall(
        RewardColor.BattlePass, LocalizationKeys.BattlePassPointsDescription, LocalizationKeys.BattlePassPointsHeader);

    public void ShowShards(BaseTharnShardRewardContent content, TharnUiSettings owner)
    {
        popup.ShardTooltip.SetTharn(owner.DisplayName, content.ShardRarity);
        if (content is TharnShardRewardContent exact) popup.ShardTooltip.SetCount(exact.Value, exact.OwnedCount);
        else if (content is TharnShardRangeRewardContent range)
            popup.ShardTooltip.SetCount(range.MinValue, range.MaxValue, range.OwnedCount);
        popup.ShowShardTooltip(cell, sides);
    }

    public void ShowPremium(PremiumRewardContent content)
    {
        popup.ShowPremiumTooltip(cell, sides);
        popup.PremiumTooltip.SetRewardData(content.ActingTill, content.KeysBonusEnabled, content.KeysBonus, content.SoftBonus);
        popup.PremiumTooltip.ButtonContainer.Active = false;
    }

    public void ShowBattlePass(BattlePassRewardContent content)
    {
        popup.ShowBattlePassTooltip(cell, sides);
        popup.BattlePassTooltip.Timer.TimeSpanToTimer(content.ActingTill);
    }

    public void ShowTharn(TharnRewardContent content)
    {
        if (tharnDb.GetUi(content.TharnDbId) is not { } settings) return;
        var (tooltip, faction) = (popup.ItemTooltip, tharnDb.GetFaction(content.TharnDbId));
        tooltip.SetCommonItemStats(StatsOf(content, settings, faction));
        tooltip.SetView(settings.DisplayName, content.Level, content.Power, settings.Description, null, content.Level == content.MaxLevel);
        tooltip.SetIcon(settings.TharnIcon);
        tooltip.SetTharnRankLabel(content.Rank);
        if (faction is not null) tooltip.SetTharnFactionLabel(faction.FactionName, (int)faction.Faction);
        tooltip.SetOwnershipBlock(true, content.IsBuyUnlock, content.IsTharnBought, settings.DisplayName);
        popup.ShowItemTooltip(cell, sides);
    }

    public void ShowItem(CommonItemRewardContent content, TharnUiSettings owner)
    {
        if (tharnDb.FindDescription(content) is not { } settings) return;
        var level = content is AbilityRewardContent { Level: var own } ? own : content.Lock.RequiredTharnLevel;
        var tooltip = popup.ItemTooltip;
        tooltip.SetCommonItemStats([.. Requirement(content), .. settings.Stats.Zip(content.Stats, StatLine)]);
        tooltip.SetView(settings.DisplayName, level, content.Power, settings.Description, content.DescriptionStats, false);
        tooltip.SetIcon(owner.TharnIcon);
        tooltip.SetOwnershipBlock(
            false, content is { Lock.LockReason: LockReason.LockedByPurchase, IsBought: false }, content.OwnerTharnIsBought,
            owner.DisplayName);
        switch (content)
        {
            case WeaponDetailRewardContent part:
                tooltip.SetWeaponRarityLabel(part.Rarity, part.Type);
                break;
            case ArmorDetailRewardContent part:
                tooltip.SetArmorRarityLabel(part.Rarity, part.Type);
                break;
            case AbilityRewardContent ability:
                tooltip.SetAbilityRarityLabel(ability.Rarity);
                break;
        }

        tooltip.SetIsBetter(content.IsBetter);
        popup.ShowItemTooltip(cell, sides);
    }

    private static (string Key, string Value, int Color) StatLine(string key, double number) =>
        (key, NumericFormatExtension.Format(number), 0);

    private static IEnumerable<(string Key, string Value, int Color)> Requirement(CommonItemRewardContent content)
    {
        var level = content.Lock.RequiredTharnLevel;
        if (level < LeastShownLevel || content.IsOffer) yield break;
        var isTold = content.Lock.LockReason is LockReason.LockedByPurchase or LockReason.LockedByTharnLevel;
        yield return (isTold ? LocalizationKeys.TharnRequiredLevelReached : LocalizationKeys.TharnRequiredLevelUnreached, level.ToString(),
            0);
    }

    private List<(string Key, string Value, int Color)> StatsOf(
        TharnRewardContent content, TharnUiSettings settings, FactionSettings? faction)
    {
        List<(string Key, string Value, int Color)> lines =
        [
            (LocalizationKeys.TharnRewardTooltipStatAbility, "@" + tharnDb.GetAbilitySettings(content.AbilityDbId)?.Ui?.Name, 0),
            (LocalizationKeys.TharnRewardTooltipStatWeapon, "@" + settings.WeaponName, 0),
            (LocalizationKeys.TharnRewardTooltipStatHp, NumericFormatExtension.Format(content.Health), 0),
            (LocalizationKeys.TharnRewardTooltipStatDps, NumericFormatExtension.Format(content.Dps), 0),
            (LocalizationKeys.TharnLevelLimit[content.MaxRank], NumericFormatExtension.Format(content.MaxLevel), 0),
        ];
        if (faction is not { HasFaction: true, UiSettings: { } words }) return lines;
        lines.Insert(3, (words.DefenceTooltipName, NumericFormatExtension.Format(content.FactionHp), (int)faction.Faction));
        lines.Insert(5, (words.AttackTooltipName, NumericFormatExtension.Format(content.FactionDMG), (int)faction.Faction));
        return lines;
    }

    private void ShowSmall(RewardColor color, string descriptionKey, string headerKey, params object?[] headerParameters)
    {
        popup.SmallTooltip.SetView(color, descriptionKey, headerKey, headerParameters);
        popup.ShowSmallTooltip(cell, sides);
    }
}
