using Nexarch.Common;
using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.Experiments;

/// <summary>An A/B experiment; letter case counts.</summary>
public readonly record struct ExperimentId : ILoggable
{
    public ExperimentId(string value) => Value = Ensure.NotBlank(value, nameof(value));

    public string Value { get; }

    public override int GetHashCode() => Value?.GetHashCode() ?? 0;

    public override string ToString() => Value;

    public LogPair ToLogPair() => new("experiment_id", Value);
}
