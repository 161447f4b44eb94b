namespace Tharn.Meta;

/// <summary>How a match went for one participant, as it is stored with the match's result and read by the result screens.</summary>
public sealed class DirezIrorodedGameSummary(BundleUnion bundle)
{
    private const string LeagueRoot = "league";

    private readonly BundleCollection _achievements = new(bundle, "achievement");
    private readonly BundleCollection _tharnExp = new(bundle, "tharn_exp");
    private readonly BundleGroup _league = bundle.With(LeagueRoot);

    // Kept only while nobody can change what they were read from.
    private IReadOnlyList<Achievement>? _readAchievements;
    private IReadOnlyList<TharnExpReward>? _readTharnExp;
    private LeagueTransition? _readLeagueTransition;

    public DirezIrorodedGameSummary()
        : this(new BundleUnion(new DetachedMutableBundle()))
    {
    }

    public DirezIrorodedGameSummary(IReadonlyBundle data)
        : this(new BundleUnion(data))
    {
    }

    public string Team
    {
        get => bundle["team"].AsString();
        set => bundle["team"] = value;
    }

    /// <summary>Null after a draw.</summary>
    public string? WinnerTeam
    {
        get => bundle.GetString("win_team", null);
        set
        {
            if (!string.IsNullOrWhiteSpace(value)) bundle["win_team"] = value;
        }
    }

    public int WinnerTeamScores
    {
        get => bundle.GetInt("win_team_scores", 0);
        set => bundle["win_team_scores"] = value;
    }

    public int LoseTeamScores
    {
        get => bundle.GetInt("lose_team_scores", 0);
        set => bundle["lose_team_scores"] = value;
    }

    public int KillsCount
    {
        get => bundle.GetInt("kills", 0);
        set => bundle["kills"] = value;
    }

    public int DeathsCount
    {
        get => bundle.GetInt("deaths", 0);
        set => bundle["deaths"] = value;
    }

    public int AssistsCount
    {
        get => bundle.GetInt("assists", 0);
        set => bundle["assists"] = value;
    }

    public int LongestKillStreak
    {
        get => bundle.GetInt("kill_streak_size", 0);
        set => bundle["kill_streak_size"] = value;
    }

    /// <summary>1 for the best.</summary>
    public int PlaceInTeam
    {
        get => bundle["place_in_team"].AsInt();
        set
        {
            Ensure.That(value > 0, nameof(value), "Place in team should be greater then zero.");
            bundle["place_in_team"] = value;
        }
    }

    /// <summary>As they are shown. Those of an unknown type are left out: a newer backend may know more of them.</summary>
    public IReadOnlyList<Achievement> Achievements
    {
        get => Read(ref _readAchievements, () => [.. _achievements.Select(AchievementFormat.Read).Flat()]);
        set
        {
            _achievements.Clean();
            _achievements.AddAll(value.OrderBy(achievement => achievement.Priority), AchievementFormat.Write);
        }
    }

    public IReadOnlyList<TharnExpReward> TharnExp
    {
        get => Read(ref _readTharnExp, () =>
        [
            .. _tharnExp.Select(group => new TharnExpReward(
                group["id"].AsInt(), group["slot"].AsInt(), group["after"].AsInt(), group["amount"].AsInt(), group["premium"].AsInt())),
        ]);
        set
        {
            _tharnExp.Clean();
            _tharnExp.AddAll(value, (reward, group) =>
            {
                group["id"] = reward.TharnId;
                group["slot"] = reward.SlotNumber;
                group["after"] = reward.After;
                group["amount"] = reward.Amount;
                group["premium"] = reward.PremiumAmount;
            });
        }
    }

    public LeagueTransition LeagueTransition
    {
        get => Read(ref _readLeagueTransition, () => new LeagueTransition(
            _league.GetStringOptional("old_group_id").Map(id => new LeagueGroupId(id)),
            _league.GetStringOptional("new_group_id").Map(id => new LeagueGroupId(id)),
            _league.GetBool("new_group_achieved_first_time", false)));
        set
        {
            value.OldLeague.Just(id => _league["old_group_id"] = id.Value);
            value.NewLeague.Just(id => _league["new_group_id"] = id.Value);
            if (value.AchievedFirstTime) _league["new_group_achieved_first_time"] = true;
        }
    }

    public IReadonlyBundle ToBundle() => bundle.ToReadonly();

    private T Read<T>(ref T? kept, Func<T> read)
        where T : class => bundle.IsReadonly ? kept ??= read() : read();
}
