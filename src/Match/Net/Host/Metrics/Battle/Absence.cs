namespace Tharn.Net.Metrics;

/// <summary>How long a bot played in a player's place, and what it did there: all that counts for the team, and not for him.</summary>
public sealed class Absence
{
    private Deeds _before;
    private bool _hasLedCreature;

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

    public void Begin(Deeds soFar) => (IsOn, _hasLedCreature, _before) = (true, true, soFar);

    public void End(Deeds soFar, bool isCreatureInPlay) =>
        (IsOn, _hasLedCreature, ByBot) = (false, isCreatureInPlay, ByBot + (soFar - _before));

    /// <summary>True if the bot has led the creature, were it for a moment.</summary>
    public bool EndLife()
    {
        var hasLed = _hasLedCreature;
        _hasLedCreature = IsOn;
        return hasLed;
    }
}
