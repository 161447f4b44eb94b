namespace Tharn.Net.Metrics;

/// <summary>How long a bot played in a player's place, and what it did there: all that counts for the team, and not for him.</summary>
public sealed class Absence
{
    private Deeds _before;

    public bool IsOn { get; private set; }

    public int Ticks { get; private set; }

    public bool WasEverHere { get; private set; }

    public Deeds ByBot { get; private set; }

    /// <summary>The longest that the player himself was seen with.</summary>
    public uint OwnKillStreak { get; private set; }

    public void Tick(uint killStreak)
    {
        if (IsOn)
        {
            Ticks++;
            return;
        }

        WasEverHere = true;
        OwnKillStreak = Math.Max(OwnKillStreak, killStreak);
    }

    public void Begin(Deeds soFar) => (IsOn, _before) = (true, soFar);

    public void End(Deeds soFar) => (IsOn, ByBot) = (false, ByBot + (soFar - _before));
}
