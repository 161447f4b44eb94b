namespace VX.NativeServices;

/// <summary>Asks the support desk, and reads what was asked, without its screens. <see cref="Zendesk"/> has it.</summary>
public sealed class ZendeskRequestProvider(JniDispatcher device)
{
    public Task<ZendeskComment?> AddCommentAsync(string requestId, string comment) => Ask<ZendeskComment>("addComment", requestId, comment);

    public Task<ZendeskRequest?> CreateRequestAsync(RequestConfiguration request) => Ask<ZendeskRequest>("createRequest", request.Write());

    public Task<ZendeskRequests?> GetAllRequestsAsync() => Ask<ZendeskRequests>("getAllRequests");

    public Task<ZendeskComments?> GetCommentsAsync(string requestId) => Ask<ZendeskComments>("getComments", requestId);

    public Task<ZendeskRequest?> GetRequestAsync(string requestId) => Ask<ZendeskRequest>("getRequest", requestId);

    public Task<ZendeskRequests?> GetRequestsByStatusAsync(RequestStatus status) =>
        Ask<ZendeskRequests>("getRequestsByStatus", status.ToString().ToLowerInvariant());

    /// <param name="commentCount">So many of them the player has seen.</param>
    public void MarkRequestAsRead(string requestId, int commentCount) => Call("markRequestAsRead", requestId, commentCount);

    public void MarkRequestAsUnread(string requestId) => Call("markRequestAsUnread", requestId);

    private Task<T?> Ask<T>(string method, params object?[] arguments) =>
        Zendesk.Ask<T>(callback => Call(method, [.. arguments, callback]));

    private void Call(string method, params object?[] arguments) =>
        device.Call<object>("com.zendesk.engine.ZendeskRequestProvider", method, arguments);
}
