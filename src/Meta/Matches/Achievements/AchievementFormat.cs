namespace Tharn.Meta;

/// <summary>How an achievement stands in a stored result.</summary>
internal static class AchievementFormat
{
    private static readonly BundlePath TypeAttr = "type";
    private static readonly BundlePath RatingAttr = "rating";
    private static readonly BundlePath MainRewardCurrencyAttr = "main_reward_currency";

    public static void Write(Achievement achievement, BundleGroup group)
    {
        group[TypeAttr] = achievement.Type.ToString();
        group[RatingAttr] = achievement.Reward.RatingImpact.Value;
        if (achievement.MainRewardCurrency is { } main) group[MainRewardCurrencyAttr] = main.Name;
        foreach (var money in achievement.Reward.Money)
        {
            if (!TharnCurrency.All.Contains(money.Currency))
                throw new TharnException($"Unexpected reward currency '{money.Currency.Name}'");

            group[money.Currency.Name] = money.Amount;
        }

        if (achievement.Type.DataKey is { } key) group[key] = achievement.Value;
    }

    /// <summary>Nothing for a type that nobody knows here.</summary>
    public static Option<Achievement> Read(BundleGroup group)
    {
        if (!AchievementType.TryParse(group.GetString(TypeAttr, ""), out var type)) return default;
        var value = type == AchievementType.PlaceInTeam ? group[type.DataKey!].AsInt()
            : type.DataKey is { } key ? group.GetInt(key, 0)
            : 0;
        var reward = new GameReward(
            group.GetInt(RatingAttr, 0),
            group.GetInt(TharnCurrency.Soft.Name, 0),
            group.GetInt(TharnCurrency.Hard.Name, 0),
            group.GetInt(TharnCurrency.GachaKey.Name, 0));
        return Option.Some(new Achievement(type, value, reward)
        {
            MainRewardCurrency = group.GetStringOptional(MainRewardCurrencyAttr).Map(Currency.ValueOf).GetOrElse(null),
        });
    }
}
