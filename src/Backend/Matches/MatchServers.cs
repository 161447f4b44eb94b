using Nexarch.Common.Logging;
using Nexarch.Domain.Model.Bundles;
using Nexarch.GameGateway.Client.Domain.Model;

namespace Backend.Matches;

/// <summary>Match servers that offer themselves to one lobby, and which of them gets the next match.</summary>
internal sealed class MatchServers(string lobby, DateTime now)
{
    /// <summary>Whoever has not offered himself for so long is gone.</summary>
    public static readonly TimeSpan Silence = TimeSpan.FromSeconds(10);

    /// <summary>A busy one does not offer itself, and then nobody hears who came.</summary>
    private static readonly TimeSpan NewsLifetime = TimeSpan.FromSeconds(3);

    private static readonly TimeSpan RestAfterRejection = TimeSpan.FromSeconds(2);

    /// <summary>One that is busy offers itself again. For so long players wait for it rather than go where nobody gets in.</summary>
    private static readonly TimeSpan Memory = TimeSpan.FromMinutes(1);

    /// <summary>So often one match finds out whether players get to a server again that others stand in for.</summary>
    private static readonly TimeSpan TrialInterval = TimeSpan.FromMinutes(5);

    /// <summary>After so long without a match server an operator has to know.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    private static readonly TimeSpan ComplaintInterval = TimeSpan.FromMinutes(1);

    private static readonly ILog Log = LastingLog.Of<MatchServers>();

    private readonly Dictionary<string, Known> _known = [];
    private DateTime _lastOfferAt = now;
    private DateTime _lastComplaintAt;

    /// <param name="said">Its <see cref="HostAttributes"/>.</param>
    public void Greet(GameHost host, IReadonlyBundle said, DateTime now)
    {
        if (!_known.TryGetValue(host.Id, out var server))
        {
            _known.Add(host.Id, server = new());
            Log.Info($"A match server offers itself (address={host.Reporter},host={host.Host},port={host.Port})");
        }

        server.LastOfferAt = _lastOfferAt = now;
        if (said.GetIntOptional(HostAttributes.Unvisited).TryGetValue(out var seconds))
        {
            var wasDoubtful = server.IsDoubtful;
            server.Reachability ??= new();
            if (seconds >= 0) server.Reachability.NoteVisit(now.AddSeconds(-seconds));
            if (wasDoubtful && !server.IsDoubtful) Log.Warn($"Players get into the matches of {host.Host}:{host.Port} again");
        }
    }

    public bool IsThere(string id, DateTime now) => _known.TryGetValue(id, out var server) && now - server.LastOfferAt <= Silence;

    /// <summary>Whether it is to get another match now. Where players don't get to it, others come first.</summary>
    public bool IsNext(string id, DateTime now) => _known.TryGetValue(id, out var server) && now >= server.FreeAt
        && (!server.IsDoubtful || now >= server.NextTrialAt || _known.Values.All(other => other.IsDoubtful));

    public void NoteMatch(string id, DateTime now)
    {
        if (_known.TryGetValue(id, out var server)) server.NextTrialAt = now + TrialInterval;
    }

    /// <summary>A player who has heard of his match doesn't play it.</summary>
    /// <returns>Whether that may be the server's fault.</returns>
    public bool NoteMissing(OpenGame game, Search player, DateTime now)
    {
        if (player.ToldAt is null || game.ReadyAt is not { } readyAt
            || !_known.TryGetValue(game.Host.Id, out var server) || server.Reachability is not { } reachability)
        {
            return false;
        }

        if (now - server.LastOfferAt < NewsLifetime) reachability.NoteMissing(readyAt, player.Network);
        if (server.IsDoubtful)
        {
            Log.Warn($"No player gets into the matches of {game.Host.Host}:{game.Host.Port}: start that match server with an address in "
                + "vel_host that players can reach, and let UDP through its firewall. Until somebody comes, others get its matches");
        }

        return reachability.MayBeToBlame;
    }

    /// <summary>It has just rejected a match.</summary>
    public void LetRest(string id, DateTime now)
    {
        if (_known.TryGetValue(id, out var server)) server.FreeAt = now + RestAfterRejection;
    }

    public void Remove(string id) => _known.Remove(id);

    public void ForgetSilent(DateTime now)
    {
        foreach (var (id, server) in _known)
        {
            if (now - server.LastOfferAt > Memory) _known.Remove(id);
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

        public DateTime NextTrialAt { get; set; }

        /// <summary>Null where the server doesn't say whether anybody comes, as older ones.</summary>
        public Reachability? Reachability { get; set; }

        public bool IsDoubtful => Reachability is { IsDoubtful: true };
    }
}
