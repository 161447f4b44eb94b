namespace Tharn.Meta;

/// <summary>Where a player stands among all players; matches are made of those who stand close to each other.</summary>
public sealed class MatchmakingVector(double gearScore, WinRate winRate, IReadOnlyList<double> components)
{
    public double GearScore { get; } = gearScore;

    public WinRate WinRate { get; } = winRate;

    public IReadOnlyList<double> Components { get; } = components;

    public static MatchmakingVector Create(MatchingConfig config, GearScore gearScore, Option<WinRate> winRate)
    {
        var rate = winRate.GetOrElse(config.DefaultWinRate);
        return new MatchmakingVector(
            gearScore.Value, rate, [gearScore.Value, gearScore.Value * rate.Value * config.WinRateMatchmakingVectorK]);
    }

    public static double Distance(IReadOnlyCollection<double> v1, IReadOnlyCollection<double> v2)
    {
        Ensure.NotNull(v1, nameof(v1));
        Ensure.NotNull(v2, nameof(v2));
        Ensure.That(
            v1.Count == v2.Count, nameof(v1), $"Unexpected components count: (v1Dimensions={v1.Count},v2Dimensions={v2.Count})");
        return Math.Sqrt(v1.Zip(v2, (a, b) => (b - a) * (b - a)).Sum());
    }

    public double Distance(MatchmakingVector that) => Distance(Components, that.Components);

    /// <summary>For matchmakers that only ask whether two may meet.</summary>
    public bool IsWithinDistance(MatchmakingVector that, double distance) => distance >= Distance(that);

    public override string ToString() => $"Components={string.Join(",", Components)}";
}
