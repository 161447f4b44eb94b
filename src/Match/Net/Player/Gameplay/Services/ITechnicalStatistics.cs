namespace Tharn.Net.Gameplay;

/// <summary>Takes a sample of each figure every frame of a match, for the statistics of how well the game runs.</summary>
public interface ITechnicalStatistics
{
    /// <summary>Both in seconds.</summary>
    void AddFrameTime(float value, double realTime);

    void AddPing(int milliseconds);

    void AddIncomingTraffic(int bytes);

    void AddOutgoingTraffic(int bytes);

    void AddSimulationTick(int milliseconds);

    void AddReplicationTick(int milliseconds);

    void AddPacketLoss(int percent);

    void AddLatency(int milliseconds);

    void AddMispredict(int count);

    void AddTimePad(int ticks);

    void AddTimePadDelta(int ticks);
}

/// <summary>For bots and headless clients.</summary>
public sealed class NoTechnicalStatistics : ITechnicalStatistics
{
    public void AddFrameTime(float value, double realTime)
    {
    }

    public void AddPing(int milliseconds)
    {
    }

    public void AddIncomingTraffic(int bytes)
    {
    }

    public void AddOutgoingTraffic(int bytes)
    {
    }

    public void AddSimulationTick(int milliseconds)
    {
    }

    public void AddReplicationTick(int milliseconds)
    {
    }

    public void AddPacketLoss(int percent)
    {
    }

    public void AddLatency(int milliseconds)
    {
    }

    public void AddMispredict(int count)
    {
    }

    public void AddTimePad(int ticks)
    {
    }

    public void AddTimePadDelta(int ticks)
    {
    }
}
