using Nexarch.Common;
using Nexarch.Common.Logging;

namespace Backend.Matches;

/// <summary>Match servers that offer themselves to one lobby.</summary>
internal sealed class MatchServers(string lobby, DateTime now)
{
    /// <summary>Whoever has not offered himself for so long is gone.</summary>
    public static readonly TimeSpan Silence = TimeSpan.FromSeconds(10);

    private static readonly TimeSpan RestAfterRejection = TimeSpan.FromSeconds(2);

    /// <summary>After so long without a match server an operator has to know.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    private static readonly TimeSpan ComplaintInterval = TimeSpan.FromMinutes(1);

    private static readonly ILog Log = LogManager.Create<MatchServers>();

    private readonly Dictionary<string, Known> _known = [];
    private DateTime _lastOfferAt = now;
    private DateTime _lastComplaintAt;

    public void Greet(GameHost server, DateTime now)
    {
        if (!_known.TryGetValue(server.Id, out var known))
        {
            _known.Add(server.Id, known = new());
            Log.Info($"A match server offers itself (address={server.Reporter},host={server.Host},port={server.Port})");
        }

        known.LastOfferAt = _lastOfferAt = now;
    }

    public bool IsThere(string id) => _known.ContainsKey(id);

    /// <summary>Whether it wants another match now.</summary>
    public bool IsFree(string id, DateTime now) => _known.TryGetValue(id, out var server) && now >= server.FreeAt;

    /// <summary>It has just rejected a match.</summary>
    public void LetRest(string id, DateTime now)
    {
        if (_known.TryGetValue(id, out var server)) server.FreeAt = now + RestAfterRejection;
    }

    public void Remove(string id) => _known.Remove(id);

    public void RemoveSilent(DateTime now)
    {
        foreach (var (id, server) in _known)
        {
            if (now - server.LastOfferAt > Silence) _known.Remove(id);
        }
    }

    /// <summary>Somebody has waited since then. If no match server comes, an operator hears of it.</summary>
    public void ComplainIfNone(DateTime waitingSince, int players, DateTime now)
    {
        if (now - waitingSince < Patience || now - _lastOfferAt < Patience || now - _lastComplaintAt < ComplaintInterval) return;
        _lastComplaintAt = now;
        Log.Warn("Players wait, and no match server has room for them: start another, or see on its status pages why it takes no matches "
            + $"(lobby={LogQuote.Of(lobby)},players={players})");
    }

    private sealed class Known
    {
        public DateTime LastOfferAt { get; set; }

        public DateTime FreeAt { get; set; }
    }
}
