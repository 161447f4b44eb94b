namespace Tharn.Meta;

public readonly record struct TutorialStepId
{
    public TutorialStepId(string value) => Value = Ensure.NotBlank(value, nameof(value)).ToLowerInvariant();

    public string Value { get; }

    public override string ToString() => Value;
}

/// <summary>When and how often the client may show a step, and whether it comes back when the tutorial is reset.</summary>
public sealed record TutorialStep(
    TutorialStepId Id,
    bool Enabled,
    int Priority,
    int AttemptsCount,
    int MinBattleCount,
    TimeSpan DelayBeforeNextAttempt,
    TimeSpan ShowTime,
    bool AllowReset)
{
    public bool Disabled => !Enabled;
}
