using Nexarch.Sandbox;
using Tharn.Sim;

namespace Tharn.Net.Metrics;

/// <summary>Counts what one match is reported by.</summary>
public interface IMetricsService
{
    IGameStatistics GameStatistics { get; }

    /// <summary>Call after each tick.</summary>
    void Update(float deltaTime, GameState gameState);
}
