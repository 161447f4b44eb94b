using System.Diagnostics;
using Nexarch.Infrastructure.Time;

namespace Nexarch.Sandbox;

/// <summary>The backend's clock as it goes on after an answer, whatever the device's own clock does.</summary>
internal sealed class ServerTimeFactory(DateTime createdAt) : ITimeFactory
{
    private readonly long _started = Stopwatch.GetTimestamp();

    public DateTime UtcNow => createdAt + Stopwatch.GetElapsedTime(_started);
}
