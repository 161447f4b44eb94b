namespace Tharn.Meta;

/// <summary>A player's rating and league.</summary>
public sealed class PlayerLeague(ProfileUnion profile, LeaguesConfig config)
{
    private static readonly BundlePath RatingAttr = "league/rating";
    private static readonly BundlePath RatingMaxAttr = "league/rating_max";
    private static readonly BundlePath InitAtAttr = "league/init_at";
    private static readonly BundlePath MaxGroupAttr = "league/max_group_id";
    private static readonly BundlePath ResetRatingFlagAttr = "league/rating_was_reset";

    private BundleUnion Attributes => profile.Attributes;

    /// <summary>Stays within the bounds of the catalog, whatever it is set to.</summary>
    public LeagueRating Rating
    {
        get => new(Attributes.GetInt(RatingAttr, 0));
        set
        {
            var rating = config.GetBondedRating(value);
            Attributes[RatingAttr] = rating.Value;
            if (RatingMax < rating) RatingMax = rating;
        }
    }

    /// <summary>The highest since the last reset.</summary>
    public LeagueRating RatingMax
    {
        get => new(Attributes.GetInt(RatingMaxAttr, 0));
        set => Attributes[RatingMaxAttr] = value.Value;
    }

    public LeagueGroup Group => config.Groups.GetGroupBy(Rating);

    /// <summary>The highest league ever reached.</summary>
    public Option<LeagueGroupId> MaxGroup
    {
        get => Attributes.GetStringOptional(MaxGroupAttr).Map(id => new LeagueGroupId(id));
        set => Attributes.SetOrRemove(MaxGroupAttr, value.Map(id => (BundleValue)id.Value));
    }

    /// <summary>When the rating began, or was last reset.</summary>
    public Option<DateTimeOffset> InitAt
    {
        get => Attributes.GetOptional(InitAtAttr).Map(time => time.AsDateTime());
        set => Attributes.SetOrRemove(InitAtAttr, value.Map(time => (BundleValue)time));
    }

    /// <summary>The player has not been told yet that the rating was reset.</summary>
    public bool ResetRatingFlag
    {
        get => Attributes.GetBool(ResetRatingFlagAttr, false);
        set => Attributes.SetOrRemove(ResetRatingFlagAttr, value ? Option.Some<BundleValue>(true) : default);
    }

    public void ResetRating(DateTimeOffset now, LeagueRating newRating, bool withPlayerNotification)
    {
        RatingMax = LeagueRating.Zero;
        Rating = newRating;
        InitAt = Option.Some(now);
        if (withPlayerNotification) ResetRatingFlag = true;
    }

    /// <summary>Returns the new rating as it would be without the catalog's bounds.</summary>
    public LeagueRating ModifyRatingWith(LeagueRatingImpact impact)
    {
        var sum = Rating + impact;
        Rating = sum;
        var group = config.Groups.GetGroupBy(sum);
        if (!MaxGroup.FlatMap(config.Groups.GetGroupBy).TryGetValue(out var highest)
            || (highest.Id != group.Id && highest.RatingLeftBound < group.RatingLeftBound))
        {
            MaxGroup = Option.Some(group.Id);
        }

        return sum;
    }
}
