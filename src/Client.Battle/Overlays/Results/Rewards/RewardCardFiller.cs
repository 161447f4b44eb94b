using Client.Content;
using Client.Texts;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>Writes an achievement on its card.</summary>
internal static class RewardCardFiller
{
    public static void Fill(RewardCardWidget card, Achievement achievement, AchievementDb.AchievementItem item)
    {
        var type = achievement.Type;
        var isBonus = type == AchievementType.WinTeam || type == AchievementType.Participation;
        card.CurrentAchievementName.Localize(isBonus ? "achievement.bonus" : item.NameKey);
        if (isBonus) card.CurrentAchievementValue.Localize(item.NameKey);
        else card.CurrentAchievementValue.Value = GetValue(achievement);
        card.CurrentAchievementDescription.Localize(item.DescriptionKey);
        card.MedalImage.Sprite = item.Icon;
        card.MedalStyle.ApplyStyle((int)item.SmallMedal);
        card.TextColors.ApplyStyle(type == AchievementType.Mvp ? 1 : 0);
        card.SetRating(achievement.Reward.RatingImpact.Value);

        var money = achievement.Reward.Money;
        var (hard, keys) = (money.Hard(), money.GachaKey());
        // There is room for two, and the rarer ones come first.
        var hasPaid = card.Rewards.Show(hard > 0 && keys > 0 ? 0 : money.Soft(), hard, keys);
        var limitKey = hasPaid ? null : GetRewardLimitKey(achievement);
        card.LimitReached.SceneObject.Active = limitKey is not null;
        card.LimitReached.Localize(limitKey);
    }

    private static string GetValue(Achievement achievement) =>
        achievement.Type == AchievementType.Mvp ? "MvP"
        : achievement.Type == AchievementType.BestInTeam ? "#1"
        : achievement.Type == AchievementType.PlaceInTeam ? $"#{achievement.Value + 1}"
        : achievement.Value.ToString();

    private static string? GetRewardLimitKey(Achievement achievement) =>
        achievement.MainRewardCurrency == TharnCurrency.GachaKey ? "postcombat.limit.keys"
        : achievement.MainRewardCurrency == TharnCurrency.Soft ? "postcombat.limit.soft"
        : achievement.MainRewardCurrency == TharnCurrency.Hard ? "postcombat.limit.hard"
        : null;
}
