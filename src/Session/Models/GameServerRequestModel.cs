/*
 * Sends HTTP requests to a game server and returns an AsyncResult at once, to be filled in later.
 * Each request runs as a task, queued beside its result; Update polls that queue and copies
 * finished outcomes over, so without repeated calls to it no result leaves its initial state. The
 * queue has no lock, so requests and Update belong on one thread.
 */
using Engine;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>Asks a game server's management interface. There is no second try, and no limit to the wait.</summary>
/// <param name="port">Of that interface.</param>
public sealed class GameServerRequestModel(int port) : IGameServerRequestModel
{
    /// <summary>
    /// Shared by all instances, so connections are reused; created by the first request.
    /// </summary>
    private static readonly Lazy<HttpClient> Http = new(static () => new HttpClient { Timeout = Timeout.InfiniteTimeSpan });

    private readonly List<(Task<string> Response, AsyncResult<string> Result)> _pendingResponses = [];

    public AsyncResult<string> GetRoomList(string ip) => Ask(HttpMethod.Get, ip, "games");

    /// <summary>
    /// Client 7 with type 2 posts to cheat/kill/{instanceId}/7/2.
    /// </summary>
    public AsyncResult<string> ExecuteKillCheatCommand(string ip, string instanceId, ulong clientId, int type) =>
        Cheat(ip, "kill", instanceId, $"{clientId}/{type}");

    public AsyncResult<string> ExecuteSetTokensCommand(string ip, string instanceId, ulong clientId, uint quantity) =>
        Cheat(ip, "tokens", instanceId, $"{clientId}/{quantity}");

    public AsyncResult<string> ExecuteHasteCheatCommand(string ip, string instanceId, ulong clientId) =>
        Cheat(ip, "haste", instanceId, $"{clientId}");

    public AsyncResult<string> ExecuteTeleportToSpawnCheatCommand(string ip, string instanceId, ulong clientId, ushort spawnIndex) =>
        Cheat(ip, "teleporttonextspawn", instanceId, $"{clientId}/{spawnIndex}");

    public AsyncResult<string> ExecuteGameEndCommand(string ip, string instanceId, uint teamId) =>
        Cheat(ip, "wingame", instanceId, $"{teamId}");

    public AsyncResult<string> ExecuteSetBotActiveCommand(string ip, string instanceId, bool active) =>
        Cheat(ip, "bots", instanceId, active ? "1" : "0");

    /// <summary>Answers are handed out here alone, so that they change on the main thread only.</summary>
    public void Update()
    {
        // Runs backwards because RemoveAt shifts only the entries behind the index, which have
        // been visited already.
        for (var index = _pendingResponses.Count - 1; index >= 0; index--)
        {
            var (response, result) = _pendingResponses[index];
            if (!response.IsCompleted) continue;
            _pendingResponses.RemoveAt(index);
            // A faulted task leaves its exception's text as the result; a cancelled one has no
            // Exception, hence the fixed text.
            if (response.IsCompletedSuccessfully)
            {
                (result.Result, result.AsyncResultType) = (response.Result, AsyncResultType.Complete);
                Log.Debug(response.Result);
            }
            else
            {
                (result.Result, result.AsyncResultType) = (response.Exception?.ToString() ?? "Task was canceled", AsyncResultType.Error);
            }
        }
    }

    private static async Task<string> SendAsync(HttpMethod method, string ip, int port, string path)
    {
        // The builder's Uri ends in a slash, so paths come without a leading one.
        using var request = new HttpRequestMessage(method, new UriBuilder(Uri.UriSchemeHttp, ip, port).Uri + path);
        // An unsuccessful status throws here, and so reaches the caller as an Error.
        using var response = (await Http.Value.SendAsync(request).ConfigureAwait(false)).EnsureSuccessStatusCode();
        return await response.Content.ReadAsStringAsync().ConfigureAwait(false);
    }

    /// <summary>The match's id is the server's word, and stays one step of the path whatever it holds.</summary>
    private AsyncResult<string> Cheat(string ip, string command, string instanceId, string arguments) =>
        Ask(HttpMethod.Post, ip, $"cheat/{command}/{Uri.EscapeDataString(instanceId)}/{arguments}");

    private AsyncResult<string> Ask(HttpMethod method, string ip, string path)
    {
        var result = new AsyncResult<string> { Result = "" };
        // SendAsync is async, so even a malformed address is kept in the task and surfaces through
        // Update, not as an exception here.
        _pendingResponses.Add((SendAsync(method, ip, port, path), result));
        return result;
    }
}
