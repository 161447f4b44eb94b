using Nexarch.Common;

namespace Nexarch.Domain.Model.Experiments;

/// <summary>The experiments that a player takes part in, with the group of each.</summary>
public sealed class ExperimentsSnapshot(IEnumerable<KeyValuePair<ExperimentId, ExperimentGroup>> experiments)
{
    public static readonly ExperimentsSnapshot Empty = new([]);

    public IReadOnlyDictionary<ExperimentId, ExperimentGroup> Experiments { get; } = experiments.ToDictionary();

    public Option<ExperimentGroup> GetExperimentGroup(ExperimentId id) => Experiments.GetOptional(id);

    public override string ToString() => "Experiments=" + string.Join(",", Experiments.Select(entry => $"{entry.Key}={entry.Value}"));
}
