using System.Net;
using Nexarch.Gateway.Protocol;

namespace Backend.Clients;

/// <summary>Has a say in who signs in, and when.</summary>
public interface IAdmission
{
    /// <summary>What he shares his address with; null where that says nothing.</summary>
    string? Network { get; }

    /// <summary>Before a new player is made. Throws what the client is told.</summary>
    void AdmitNewPlayer();

    /// <summary>Before a player signs in. Done when it is his turn.</summary>
    Task Admit(string playerId, AuthRequest request);

    /// <summary>A player has signed in.</summary>
    void NoteSignIn(string playerId);

    /// <summary>Something was refused.</summary>
    /// <param name="playerId">Null before somebody has signed in.</param>
    void NoteRefusal(string? playerId);

    /// <summary>He was shown the way into a match.</summary>
    void NoteMatch(string match);

    /// <summary>He has heard what a match has brought him, and so plays it no more.</summary>
    void NoteResult(string match);
}

/// <summary>
/// A client from the network, who waits whenever he asks or is told more than his share. That is counted on his connection and on his
/// account, however many connections have signed in to it. What he asks counts for his address too, however many accounts come from it.
/// </summary>
internal sealed class Guest(Shares shares, Places places, IPAddress address, Action sendAway, CancellationToken end)
    : IAdmission, IDisposable
{
    private const double RequestsPerSecond = 20;
    private const double BytesPerSecond = 64 * 1024;

    /// <summary>Honest clients make one player on a connection. Any other costs so many seconds.</summary>
    private const double AnotherPlayer = 15;

    /// <summary>In seconds. Each leaves a line in the log.</summary>
    private const double Refusal = 1;

    private readonly Allowance _connection = new(Shares.Work);
    private bool _hasMadePlayer;

    public string? Network { get; } = shares.FindNetwork(address);

    public bool HasSignedIn => PlayerId is not null;

    // What Places knows of him.

    /// <summary>With those who share his address.</summary>
    public Places.Network Home { get; set; } = null!;

    /// <summary>Who has signed in here last; null before.</summary>
    public string? PlayerId { get; set; }

    /// <summary>Whoever came later has a higher one.</summary>
    public long Number { get; set; }

    /// <summary>From then on he is idle.</summary>
    public DateTime BusyUntil { get; set; }

    /// <summary>Waits until he may ask that much.</summary>
    /// <param name="playerId">Null before he has signed in.</param>
    /// <param name="bytes">0 for a bare sign of life.</param>
    public Task Ask(string? playerId, int bytes)
    {
        if (bytes > 0) places.NoteRequest(this);
        // One question of each connection at most is counted ahead: whoever shares the address with a greedy one waits two seconds.
        var ofAll = bytes > 0 ? shares.Ask(address) : TimeSpan.Zero;
        var own = Take(playerId, Math.Max(1 / RequestsPerSecond, bytes / BytesPerSecond));
        return Wait(own > ofAll ? own : ofAll);
    }

    /// <summary>His next request waits for it.</summary>
    public void Tell(string? playerId, int bytes) => Take(playerId, bytes / BytesPerSecond);

    public void SendAway() => sendAway();

    public void Dispose() => places.Leave(this);

    public void AdmitNewPlayer()
    {
        shares.AdmitNewPlayer(address);
        if (_hasMadePlayer) _connection.Spend(AnotherPlayer);
        _hasMadePlayer = true;
    }

    public Task Admit(string playerId, AuthRequest request)
    {
        if (request.ProfileAttributes is not null && !shares.CanNameDevice(playerId)) request.ProfileAttributes = null;
        return Wait(Take(playerId, 1 / RequestsPerSecond));
    }

    public void NoteSignIn(string playerId) => places.NoteSignIn(this, playerId);

    public void NoteRefusal(string? playerId) => Take(playerId, Refusal);

    public void NoteMatch(string match) => places.NoteMatch(this, match);

    public void NoteResult(string match) => places.NoteResult(this, match);

    private Task Wait(TimeSpan time) => time > TimeSpan.Zero ? Task.Delay(time, end) : Task.CompletedTask;

    private TimeSpan Take(string? playerId, double seconds)
    {
        var (own, his) = (_connection.Spend(seconds), playerId is null ? TimeSpan.Zero : shares.WorkOf(playerId).Spend(seconds));
        return own > his ? own : his;
    }
}
