using Session.Models;
using Tharn.Net.Gameplay;

namespace Session.Tests;

public sealed class MetaServerClockTests
{
    private static readonly DateTimeOffset Evening = new(2027, 1, 31, 22, 0, 0, TimeSpan.Zero);

    /// <summary>Its backend may be in the same process, which no sign-in tells that a night has gone by.</summary>
    [Fact]
    public void AMachineThatHasSleptKnowsWhatDayItIs()
    {
        var device = new SetClock { Time = Evening };
        var clock = new MetaServerClock(() => Task.FromResult(device.Time), device);
        clock.Synchronize();
        Pass(60);
        Assert.Equal(Evening.AddMinutes(1), clock.Time);

        device.Time += TimeSpan.FromHours(10);
        Pass(1);
        Assert.Equal(device.Time, clock.Time);
        device.Time -= TimeSpan.FromDays(400);
        Pass(1);
        Assert.Equal(device.Time, clock.Time);

        void Pass(int seconds)
        {
            for (var second = 0; second < seconds; second++)
            {
                device.Time += TimeSpan.FromSeconds(1);
                clock.Update(new TimeData(1, ++device.Awake, 0));
            }
        }
    }

    private sealed class SetClock : TimeProvider
    {
        public DateTimeOffset Time { get; set; }

        /// <summary>Seconds that the client has lived through.</summary>
        public int Awake { get; set; }

        public override DateTimeOffset GetUtcNow() => Time;
    }
}
