using System.Text.RegularExpressions;

namespace Service.Bench;

/// <summary>Ends each match of these servers when it has run for a while, so that a short trial has many of them.</summary>
internal sealed partial class Referee : IDisposable
{
    private static readonly TimeSpan Length = TimeSpan.FromSeconds(20);

    private readonly HttpClient _http = new() { Timeout = TimeSpan.FromSeconds(5) };
    private readonly Dictionary<string, DateTime> _seen = [];
    private readonly IReadOnlyList<int> _ports;
    private bool _isOver;

    /// <param name="ports">Where the servers' operators are.</param>
    public Referee(IReadOnlyList<int> ports)
    {
        _ports = ports;
        _ = Watch();
    }

    public void Dispose() => _isOver = true;

    private async Task Watch()
    {
        for (; !_isOver; await Task.Delay(TimeSpan.FromSeconds(2)))
        {
            foreach (var port in _ports)
            {
                try
                {
                    foreach (var id in GameId().Matches(await _http.GetStringAsync($"http://127.0.0.1:{port}/games"))
                        .Select(match => match.Value).Distinct())
                    {
                        if (_seen.TryAdd(id, DateTime.UtcNow) || DateTime.UtcNow - _seen[id] < Length) continue;
                        using var answer = await _http.PostAsync($"http://127.0.0.1:{port}/cheat/wingame/{id}/0", null);

                        // Once: the same again would take it back into its last second of fighting, and it would never be over.
                        _seen[id] = DateTime.MaxValue;
                    }
                }
                catch (Exception error) when (error is HttpRequestException or TaskCanceledException)
                {
                    // It was killed, and comes back.
                }
            }
        }
    }

    [GeneratedRegex("(?<=^Game )[0-9a-f]{32}", RegexOptions.Multiline)]
    private static partial Regex GameId();
}
