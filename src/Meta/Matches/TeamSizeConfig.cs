namespace Tharn.Meta;

/// <summary>How many players make a team. The least number grows with the time that they have waited.</summary>
public sealed class TeamSizeConfig(int minTeamSize, int maxTeamSize, IReadOnlyList<TeamSizeConfig.TeamSizeLimit> limits)
{
    public static readonly BundlePath MinTeamSizePath = "mm/min_team_size";
    public static readonly BundlePath MaxTeamSizePath = "mm/max_team_size";

    /// <summary>Far more than any arena has room for; each place is filled with a bot.</summary>
    private const int Most = 50;

    public int MaxTeamSize { get; } = maxTeamSize;

    public IReadOnlyList<TeamSizeLimit> Limits { get; } = limits;

    public static TeamSizeConfig Create(IReadonlyBundle settings)
    {
        var min = settings.GetInt(MinTeamSizePath, 1);
        Ensure.That(min > 0, $"Invalid min team size: (minTeamSize={min})");
        var max = settings.GetInt(MaxTeamSizePath, 6);
        Ensure.That(max >= min && max <= Most, $"Invalid max team size: {max}");
        var limits = new List<TeamSizeLimit>();
        for (var size = min + 1; size <= max; size++)
        {
            if (settings.GetIntOptional(TeamSizeLimitPrefix(size)).TryGetValue(out var seconds))
                limits.Add(new TeamSizeLimit(size, TimeSpan.FromSeconds(seconds)));
        }

        return new TeamSizeConfig(min, max, limits);
    }

    public static BundlePath TeamSizeLimitPrefix(int teamSize) => $"mm/team_size_limit_seconds_{teamSize}";

    public int MinTeamSize(TimeSpan age) =>
        Limits.Where(limit => limit.Limit <= age).Select(limit => limit.TeamSize).DefaultIfEmpty(minTeamSize).Max();

    public sealed record TeamSizeLimit(int TeamSize, TimeSpan Limit);
}
