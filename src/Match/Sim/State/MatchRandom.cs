using Engine;

namespace Tharn.Sim;

/// <summary>All chance of one match, so that a seed repeats it. Shared by all states of the match.</summary>
public sealed class MatchRandom(int seed)
{
    public int Seed { get; } = seed;

    /// <summary>Spread of projectiles: seeded anew for every shot, so that server and client draw the same.</summary>
    public readonly SeededRandom Shots = new(seed);

    /// <summary>Critical hits, places to spawn, bots: only the server draws these.</summary>
    public readonly SeededRandom Chance = new(seed);
}
