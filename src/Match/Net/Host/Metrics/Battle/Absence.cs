namespace Tharn.Net.Metrics;

/// <summary>How long a bot played in a player's place, and what it did there: all that counts for the team, and not for him.</summary>
public sealed class Absence
{
    private Deeds _soFar;
    private int _killStreak;

    public bool IsOn { get; private set; }

    public int Ticks { get; private set; }

    public bool WasEverHere { get; private set; }

    public Deeds ByBot { get; private set; }

    /// <summary>The longest of the player himself, without the kills that a bot added to it.</summary>
    public int OwnKillStreak { get; private set; }

    /// <summary>Books a tick on whoever led the creature until now, and tells what was done in it.</summary>
    public Deeds Tick(Deeds soFar, int killStreak, bool isAway)
    {
        var deeds = soFar - _soFar;
        _soFar = soFar;
        if (IsOn)
        {
            Ticks++;
            ByBot += deeds;
        }
        else
        {
            _killStreak += deeds.Kills;
            OwnKillStreak = Math.Max(OwnKillStreak, _killStreak);
        }

        // It ends for both.
        _killStreak = Math.Min(_killStreak, killStreak);
        (IsOn, WasEverHere) = (isAway, WasEverHere || !isAway);
        return deeds;
    }
}
