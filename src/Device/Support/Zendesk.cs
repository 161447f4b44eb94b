using VX.Common.Extensions;

namespace VX.NativeServices;

/// <summary>The support desk: its screens, and who stands before them. What it refuses fails with its own message.</summary>
public sealed class Zendesk(JniDispatcher device)
{
    private const string Plugin = "com.zendesk.engine.ZendeskPlugin";

    private bool _isInitialized;
    private bool _hasUserIdentity;

    // What the player does on the desk's screens. Told on the main thread.

    public event Action? SubmitRequestCompleted;

    public event Action<string>? SubmitRequestFailed;

    public event Action? CommentListSuccess;

    public event Action<string>? CommentListFailed;

    /// <summary>The player's questions, for the game itself.</summary>
    public ZendeskRequestProvider RequestProvider
    {
        get
        {
            CheckUser();
            return field ??= new ZendeskRequestProvider(device);
        }
    }

    /// <summary>Once, when the game starts.</summary>
    public void Initialize(string zendeskUrl, string appId, string clientId)
    {
        ArgumentException.ThrowIfNullOrEmpty(zendeskUrl);
        ArgumentException.ThrowIfNullOrEmpty(appId);
        ArgumentException.ThrowIfNullOrEmpty(clientId);
        device.Call<object>(Plugin, "initialize", zendeskUrl, appId, clientId);
        _isInitialized = true;
        device.Messages.Register("Zendesk.Event", text => device.DispatchOnEngine(() => Tell(JavaJson.Read<ZendeskEventMessage>(text))));
    }

    public void SetUserIdentity(string userId, bool useJwt = false)
    {
        ArgumentException.ThrowIfNullOrEmpty(userId);
        Call("setUserIdentity", userId, useJwt);
        _hasUserIdentity = true;
    }

    public void SetUserLocale(string locale)
    {
        ArgumentException.ThrowIfNullOrEmpty(locale);
        Call("setUserLocale", locale);
    }

    public void ShowHelpCenter(
        ArticleConfiguration? article = null, HelpCenterConfiguration? helpCenter = null, RequestConfiguration? request = null) =>
        Call("showHelpCenter", article?.Write(), helpCenter?.Write(), request?.Write());

    public void ShowArticle(
        long articleId, ArticleConfiguration? article = null, HelpCenterConfiguration? helpCenter = null,
        RequestConfiguration? request = null) =>
        Call("showArticle", articleId, article?.Write(), helpCenter?.Write(), request?.Write());

    public void ShowTicketForm(RequestConfiguration configuration) =>
        CallForUser("showTicketForm", configuration.RequestId, configuration.Write());

    public void ShowTicketList(RequestConfiguration? configuration = null) => CallForUser("showTicketList", configuration?.Write());

    /// <param name="token">The address at which this installation gets its messages.</param>
    public Task RegisterDeviceTokenAsync(string token) => Ask<object>(callback => Call("registerDeviceToken", token, callback));

    public Task UnregisterDeviceTokenAsync() => Ask<object>(callback => Call("unregisterDeviceToken", callback));

    public Task<ZendeskUpdates?> GetUpdatesForDeviceAsync() =>
        Ask<ZendeskUpdates>(callback => CallForUser("getUpdatesForDevice", callback));

    internal static Task<T?> Ask<T>(Action<IJavaCallback> call)
    {
        var answer = new TaskCompletionSource<T?>();
        call(JavaCallback.FromAction(NativeResult<T>.FromActions(value => answer.TrySetResult(value),
            error => answer.TrySetException(error))));
        return answer.Task;
    }

    private void Tell(ZendeskEventMessage? message)
    {
        var error = message?.Error ?? "Unknown error";
        switch (message?.Event)
        {
            case ZendeskEventName.RequestCompleted:
                SubmitRequestCompleted.InvokeSafe();
                break;
            case ZendeskEventName.RequestFailed:
                SubmitRequestFailed.InvokeSafe(error);
                break;
            case ZendeskEventName.CommentListSuccess:
                CommentListSuccess.InvokeSafe();
                break;
            case ZendeskEventName.CommentListFailed:
                CommentListFailed.InvokeSafe(error);
                break;
        }
    }

    private void Call(string method, params object?[] arguments)
    {
        CheckInitialized();
        device.Call<object>(Plugin, method, arguments);
    }

    private void CallForUser(string method, params object?[] arguments)
    {
        CheckUser();
        Call(method, arguments);
    }

    private void CheckInitialized()
    {
        if (!_isInitialized) throw new InvalidOperationException("Plugin doesn't initialized. Call Initialize first");
    }

    private void CheckUser()
    {
        CheckInitialized();
        if (!_hasUserIdentity) throw new InvalidOperationException("Need to set user identity first");
    }
}
