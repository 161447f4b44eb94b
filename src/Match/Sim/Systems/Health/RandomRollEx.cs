using Engine;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

public static class RandomRollEx
{
    /// <summary>Rolls a chance that cannot miss for ever: after enough misses in a row it hits without drawing.</summary>
    public static bool Roll(this RandomRoll roll, SeededRandom random)
    {
        if (roll.MissStreak < roll.MaxMissStreak && random.Value() > roll.Chance)
        {
            roll.MissStreak++;
            return false;
        }

        roll.MissStreak = 0;
        return true;
    }
}
