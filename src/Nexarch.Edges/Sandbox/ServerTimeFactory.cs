using Nexarch.Infrastructure.Time;

namespace Nexarch.Sandbox;

/// <summary>The backend's clock as it goes on after an answer, whatever the device's own clock does.</summary>
internal sealed class ServerTimeFactory(DateTime createdAt, TimeProvider? clock = null) : ITimeFactory
{
    private readonly TimeProvider _clock = clock ?? TimeProvider.System;
    private readonly long _started = (clock ?? TimeProvider.System).GetTimestamp();

    public DateTime UtcNow => createdAt + _clock.GetElapsedTime(_started);
}
