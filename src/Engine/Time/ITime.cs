namespace Engine;

/// <summary>The clock that game code reads. All times are seconds; they change only when the frame's driver advances the clock.</summary>
public interface ITime
{
    double TimeScale { get; set; }

    /// <summary>Between the last two updates.</summary>
    double UnscaledDeltaTime { get; }

    double ScaledTime { get; }

    double UnscaledTime { get; }

    long ElapsedMilliseconds { get; }

    /// <summary>Makes scaled and unscaled time equal again.</summary>
    void ResetScaledTime();
}

/// <summary>A clock as its driver sees it.</summary>
public interface ITimeService : ITime
{
    /// <summary>Call once at the start of each frame.</summary>
    void UpdateCurrentTime();
}
