namespace VX.NativeServices;

/// <summary>A question to the support desk.</summary>
public sealed record RequestConfiguration
{
    public IReadOnlyList<string>? Tags { get; init; }

    public string? RequestSubject { get; init; }

    public string? RequestDescription { get; init; }

    /// <summary>By the desk's own numbers.</summary>
    public IReadOnlyDictionary<long, string>? CustomFields { get; init; }
}

/// <summary>What has happened to the player's questions.</summary>
/// <param name="Updates">How many answers he has not seen, by question.</param>
public sealed record ZendeskUpdates(IReadOnlyDictionary<string, int> Updates);

/// <summary>The support desk: questions that a player has asked, and new ones.</summary>
public sealed class Zendesk(JniDispatcher device)
{
    private const string Plugin = "com.zendesk.engine.ZendeskPlugin";

    private bool _isInitialized;
    private bool _hasUserIdentity;

    public void Initialize(string zendeskUrl, string appId, string clientId)
    {
        ArgumentException.ThrowIfNullOrEmpty(zendeskUrl);
        ArgumentException.ThrowIfNullOrEmpty(appId);
        ArgumentException.ThrowIfNullOrEmpty(clientId);
        device.Call<object>(Plugin, "initialize", zendeskUrl, appId, clientId);
        _isInitialized = true;
    }

    public void SetUserIdentity(string userId)
    {
        ArgumentException.ThrowIfNullOrEmpty(userId);
        Call("setUserIdentity", userId, false);
        _hasUserIdentity = true;
    }

    public void SetUserLocale(string locale) => Call("setUserLocale", locale);

    public void ShowTicketList(RequestConfiguration configuration) => CallForUser("showTicketList", JavaJson.Write(configuration));

    public Task<ZendeskUpdates?> GetUpdatesForDeviceAsync() => Ask<ZendeskUpdates>(callback => CallForUser("getUpdatesForDevice", callback));

    /// <summary>Fails with the desk's own message.</summary>
    public Task CreateRequestAsync(RequestConfiguration request) => Ask<object>(callback =>
    {
        CheckUser();
        device.Call<object>("com.zendesk.engine.ZendeskRequestProvider", "createRequest", JavaJson.Write(request), callback);
    });

    private static Task<T?> Ask<T>(Action<IJavaCallback> call)
    {
        var answer = new TaskCompletionSource<T?>();
        call(JavaCallback.FromAction(NativeResult<T>.FromActions(value => answer.TrySetResult(value), error => answer.TrySetException(error))));
        return answer.Task;
    }

    private void Call(string method, params object?[] arguments)
    {
        if (!_isInitialized) throw new InvalidOperationException("Plugin doesn't initialized. Call Initialize first");
        device.Call<object>(Plugin, method, arguments);
    }

    private void CallForUser(string method, params object?[] arguments)
    {
        CheckUser();
        Call(method, arguments);
    }

    private void CheckUser()
    {
        if (!_hasUserIdentity) throw new InvalidOperationException("Need to set user identity first");
    }
}
