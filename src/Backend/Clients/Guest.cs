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

    /// <summary>Something was refused.</summary>
    /// <param name="playerId">Null before somebody has signed in.</param>
    void NoteRefusal(string? playerId);

    /// <summary>He was shown the way into a match.</summary>
    void NoteMatch();
}

/// <summary>
/// A client from the network, who waits whenever he asks or is told more than his share. That is counted on his connection and on his
/// account, however many connections have signed in to it. What he asks counts for his address too, however many accounts come from it.
/// </summary>
internal sealed class Guest(Shares shares, IPAddress address, Action sendAway, CancellationToken end) : IAdmission, IDisposable
{
    private const double RequestsPerSecond = 20;
    private const double BytesPerSecond = 64 * 1024;

    /// <summary>Honest clients make one player on a connection. Any other costs so many seconds.</summary>
    private const double AnotherPlayer = 15;

    /// <summary>In seconds. Each leaves a line in the log.</summary>
    private const double Refusal = 1;

    /// <summary>Whoever looks for a match or at his squad asks oftener.</summary>
    public static readonly TimeSpan Pause = TimeSpan.FromSeconds(10);

    /// <summary>Longer than any, with what it has brought. Whoever plays asks for nothing.</summary>
    private static readonly TimeSpan Match = TimeSpan.FromMinutes(20);

    private readonly Allowance _connection = new(Shares.Work);
    private bool _hasMadePlayer;

    public IPAddress Address => address;

    public string? Network { get; } = shares.FindNetwork(address);

    public bool HasSignedIn { get; private set; }

    /// <summary>From then on he is idle, and makes room in a full house.</summary>
    public DateTime BusyUntil { get; private set; } = shares.Now + Pause;

    /// <summary>Waits until he may ask that much.</summary>
    /// <param name="playerId">Null before he has signed in.</param>
    /// <param name="bytes">0 for a bare sign of life.</param>
    public Task Ask(string? playerId, int bytes)
    {
        if (bytes > 0) KeepBusy(Pause);
        // One question of each connection at most is counted ahead: whoever shares the address with a greedy one waits two seconds.
        var ofAll = bytes > 0 ? shares.Ask(address) : TimeSpan.Zero;
        var own = Take(playerId, Math.Max(1 / RequestsPerSecond, bytes / BytesPerSecond));
        return Wait(own > ofAll ? own : ofAll);
    }

    /// <summary>His next request waits for it.</summary>
    public void Tell(string? playerId, int bytes)
    {
        HasSignedIn |= playerId is not null;
        Take(playerId, bytes / BytesPerSecond);
    }

    public void SendAway() => sendAway();

    public void Dispose() => shares.Leave(this);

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

    public void NoteRefusal(string? playerId) => Take(playerId, Refusal);

    public void NoteMatch() => KeepBusy(Match);

    private void KeepBusy(TimeSpan time)
    {
        if (shares.Now + time is var end && end > BusyUntil) BusyUntil = end;
    }

    private Task Wait(TimeSpan time) => time > TimeSpan.Zero ? Task.Delay(time, end) : Task.CompletedTask;

    private TimeSpan Take(string? playerId, double seconds)
    {
        var (own, his) = (_connection.Spend(seconds), playerId is null ? TimeSpan.Zero : shares.WorkOf(playerId).Spend(seconds));
        return own > his ? own : his;
    }
}
