namespace Tharn.Meta;

// What a match gives a player.

internal sealed partial class FinishedMatchHandler
{
    /// <summary>What a match takes stays whole: otherwise players would leave before they lose.</summary>
    private IReadOnlyList<Achievement> PayOwnShare(IReadOnlyList<Achievement> achievements)
    {
        if (_share >= 1) return achievements;
        foreach (var achievement in achievements)
        {
            var (rating, money) = achievement.Reward;
            achievement.ChangeReward(new GameReward(
                rating.Value > 0 ? new LeagueRatingImpact(TakeOwnShare(rating.Value)) : rating,
                Multiply(money, sum => TakeOwnShare(sum.Amount))));
        }

        return HasFoughtMost ? achievements : [.. achievements.Where(achievement => achievement.Kind == AchievementKind.None)];
    }

    private int TakeOwnShare(int amount) => (int)Math.Round(amount * _share);

    /// <summary>A player who can earn no more today still sees what he has achieved.</summary>
    private List<Money> GrantMoney(IReadOnlyList<Achievement> achievements)
    {
        Player.RewardLimit.TryClampRewardByLimit(achievements);
        if (Catalog.RewardLimitConfig.CurrencyLimits.Count > 0) Player.RewardLimit.RegisterTask();
        var money = achievements
            .SelectMany(achievement => achievement.Reward.Money)
            .GroupBy(part => part.Currency)
            .Select(parts => new Money(parts.Key, parts.Select(part => part.Amount).Aggregate(MoneyUtils.Add)))
            .ToList();
        foreach (var sum in money)
        {
            Analytics.TrackIncome(Player.RewardLimit.GrantWithLimit(sum, CurrencySource.Farm));
        }

        // Waits for the player to watch a video. A match that he has left may end while he looks at the next one's result.
        if (_me.LeaveReason == GameLeaveReason.Leave) return money;
        var percent = Catalog.BattleResultVideoAdSettings.RewardBonusPercent.GetOrElse(0);
        var bonus = Multiply(money, sum => (int)((long)sum.Amount * percent / 100));
        Player.BattleResultVideoAd.Bonus =
            bonus.Count > 0 ? Option.Some(new BattleResultVideoAd.VideoAdBonus(_gameId, bonus)) : default;
        return money;
    }

    /// <summary>The whole team learns from a battle, those who fought learn more, and with premium all do.</summary>
    private IReadOnlyList<TharnExpReward> GrantExp(DirezIrorodedGameRewardsConfig config, List<Money> money)
    {
        Profile.Progression.Just(progression => progression.AddExp(Analytics, TakeOwnShare(config.GetPlayerExp(_result))));
        var owned = Inventory.FindAllTharn().ToDictionary(tharn => tharn.Id.Value);
        var team = new List<(Tharn Tharn, int Slot, int Amount)>();
        foreach (var (index, member) in (_me.DropTeam ?? []).Index())
        {
            if (!owned.TryGetValue(member.Id, out var tharn)) continue;
            var slot = DropTeam.FindSlotWith(tharn).Map(slot => slot.Number).GetOrElse(index + 1);
            var exp = config.TharnExpForBattle + (member.Spawned ? config.TharnExpForSpawn : 0);
            team.Add((tharn, slot, tharn.AddExp(TakeOwnShare(exp), Analytics)));
        }

        var premium = GrantPremiumBonus([.. team.Select(member => member.Tharn)], money);
        return
        [
            .. team.Select(member => new TharnExpReward(
                member.Tharn.Id.Value,
                member.Slot,
                member.Tharn.Exp,
                member.Amount,
                premium.Map(added => added.GetExp(member.Tharn.Id)).GetOrElse(0))),
        ];
    }

    /// <summary>A player without premium can still have the bonus, if he buys premium from the result of this match.</summary>
    private Option<PremiumBonus.AddedExp> GrantPremiumBonus(IReadOnlyCollection<Tharn> team, List<Money> money)
    {
        if (_share == 0) return default;
        var config = Catalog.PremiumConfig;
        var bonus = new PremiumBonus(Multiply(money, sum => config.PostcombatBonusFor(sum.Currency, sum.Amount)), config.AddExp);
        if (Premium.IsActive)
        {
            var transaction = new TharnAnalyticsTransaction(_gameId.Value, "battle_end_premium", _gameType);
            return Option.Some(bonus.ApplyTo(Player.RewardLimit, team, Analytics, transaction));
        }

        Player.Premium.SetPendingBonusForGame(_gameId, _gameType, bonus);
        return default;
    }

    private void RegisterBattleForChest()
    {
        if (Catalog.BattleChest.TryGetValue(out var chest) && (!chest.RegisterOnlyWins || _result == PlayerGameResult.Win))
            Player.BattleChest.RegisterBattle(Analytics);
    }

    private LeagueTransition ChangeRating(IReadOnlyList<Achievement> achievements)
    {
        if (Catalog.Leagues.Groups.Groups.Count == 0) return LeagueTransition.None;
        var league = Profile.League;
        var (before, highestBefore, hadAllChests) = (league.Group, league.MaxGroup, Player.BattleChest.IsFinished);
        var impact = achievements.Sum(achievement => (long)achievement.Reward.RatingImpact.Value);
        league.ModifyRatingWith(new LeagueRatingImpact((int)Math.Clamp(impact, int.MinValue, int.MaxValue)));
        var after = league.Group;
        if (after.Id == before.Id) return new LeagueTransition(Option.Some(before.Id), default, false);
        Player.BattleChest.FollowLeague(Analytics, hadAllChests);
        var isNew = after.RatingLeftBound > before.RatingLeftBound && !league.MaxGroup.Equals(highestBefore);
        return new LeagueTransition(Option.Some(before.Id), Option.Some(after.Id), isNew);
    }

    private static IReadOnlyCollection<Money> Multiply(IEnumerable<Money> money, Func<Money, int> amount) =>
        [.. money.Select(sum => new Money(sum.Currency, amount(sum))).Where(sum => sum.Amount > 0)];
}
