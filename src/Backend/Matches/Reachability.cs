namespace Backend.Matches;

/// <summary>Whether those who are sent to a match server get there. With a wrong address nobody does, and it is nobody's fault.</summary>
internal sealed class Reachability
{
    /// <summary>So many players who don't come are no accident.</summary>
    private const int Enough = 3;

    private readonly HashSet<string> _networks = [];
    private int _missing;
    private DateTime _missedAt;
    private DateTime? _visitedAt;

    /// <summary>
    /// Once somebody has been there, those of one network prove nothing: whoever never comes could bring a good server into disrepute.
    /// </summary>
    public bool IsDoubtful => _missing >= Enough && (_visitedAt is null || _networks.Count >= Enough);

    /// <summary>Whether it may be the server's fault that somebody doesn't play his match there.</summary>
    public bool MayBeToBlame => _visitedAt is null || IsDoubtful;

    /// <summary>Somebody was in one of its matches then.</summary>
    public void NoteVisit(DateTime time)
    {
        _visitedAt = time;
        if (time <= _missedAt) return;
        _missing = 0;
        _networks.Clear();
    }

    /// <summary>A player was sent to a match there, and has not played it.</summary>
    /// <param name="readyAt">Since when he could have come.</param>
    public void NoteMissing(DateTime readyAt, string? network)
    {
        if (_visitedAt > readyAt) return;
        _missing++;
        _missedAt = readyAt;
        if (_networks.Count < Enough) _networks.Add(network ?? "");
    }
}
