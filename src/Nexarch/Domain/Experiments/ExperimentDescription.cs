using Nexarch.Common;

namespace Nexarch.Domain.Model.Experiments;

/// <summary>The group of an experiment that a player was drawn into.</summary>
public enum ExperimentGroup
{
    None = 0,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
}

/// <summary>One group of an experiment and its share of the players.</summary>
public sealed class ExperimentRule
{
    public ExperimentRule(ExperimentGroup group, int weight)
    {
        Ensure.That(group != ExperimentGroup.None, nameof(group), "Experiment group in rule can't be none.");
        Ensure.That(weight > 0, nameof(weight), "Weight in experiment rule should be greater then zero.");
        Group = group;
        Weight = weight;
    }

    public ExperimentGroup Group { get; }

    public int Weight { get; }
}

/// <summary>An A/B experiment of the catalog: its groups, its time, and whom it takes.</summary>
public sealed class ExperimentDescription
{
    private const int Scale = 100;

    private readonly long _totalWeight;

    public ExperimentDescription(
        ExperimentId experimentId,
        IEnumerable<ExperimentRule> rules,
        bool newPlayersOnly,
        Option<DateTimeOffset> startsAt,
        Option<DateTimeOffset> endsAt)
    {
        ExperimentId = experimentId;
        Rules = [.. rules];
        NewPlayersOnly = newPlayersOnly;
        StartsAt = startsAt;
        EndsAt = endsAt;
        var groups = new HashSet<ExperimentGroup>();
        foreach (var rule in Rules)
        {
            if (!groups.Add(rule.Group))
                throw new NexarchException($"Duplicated groups specified in experiment rules set (group={rule.Group})");

            _totalWeight += (long)rule.Weight * Scale;
        }
    }

    public ExperimentId ExperimentId { get; }

    public IReadOnlyList<ExperimentRule> Rules { get; }

    public bool NewPlayersOnly { get; }

    public Option<DateTimeOffset> StartsAt { get; }

    public Option<DateTimeOffset> EndsAt { get; }

    /// <summary>Draws a group by weight; a caller may supply the roll.</summary>
    public ExperimentGroup ResolveGroup(Func<int>? random = null)
    {
        var roll = random?.Invoke() ?? Random.Shared.NextInt64(_totalWeight);
        var sum = 0L;
        foreach (var rule in Rules)
        {
            sum += (long)rule.Weight * Scale;
            if (roll < sum) return rule.Group;
        }

        return Rules.Count > 0 ? Rules[^1].Group : ExperimentGroup.None;
    }
}
