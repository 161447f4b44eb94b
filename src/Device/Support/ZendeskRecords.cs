using System.Text.Json.Serialization;

namespace VX.NativeServices;

[JsonConverter(typeof(JsonStringEnumConverter<RequestStatus>))]
public enum RequestStatus
{
    New = 0,
    Open = 1,
    Pending = 2,
    Hold = 3,
    Solved = 4,
    Closed = 5,
    None = 6,
}

/// <summary>A question to the support desk, with what became of it. Times are the desk's own numbers.</summary>
public sealed record ZendeskRequest
{
    public string? Id { get; init; }

    public int CommentCount { get; init; }

    public long CreatedAt { get; init; }

    public string? Description { get; init; }

    public string? Priority { get; init; }

    public long PublicUpdatedAt { get; init; }

    public long RequesterId { get; init; }

    public string? Subject { get; init; }

    public string? Type { get; init; }

    public long UpdatedAt { get; init; }

    public RequestStatus Status { get; init; } = RequestStatus.None;

    public string? Url { get; init; }

    public ZendeskComment? FirstComment { get; init; }

    public ZendeskComment? LastComment { get; init; }

    public IReadOnlyList<ZendeskUser>? LastCommentingAgents { get; init; }
}

/// <summary>What the player or a helper has written to a question.</summary>
public sealed record ZendeskComment
{
    public long Id { get; init; }

    public long AuthorId { get; init; }

    public ZendeskUser? Author { get; init; }

    public string? Body { get; init; }

    public long CreatedAt { get; init; }

    public string? HtmlBody { get; init; }

    public string? RequestId { get; init; }

    public string? Url { get; init; }

    public bool IsPublic { get; init; }
}

public sealed record ZendeskUser(long Id, string? Name, bool IsAgent);

public sealed record ZendeskRequests(IReadOnlyList<ZendeskRequest>? Requests);

public sealed record ZendeskComments(IReadOnlyList<ZendeskComment>? Comments);

/// <summary>What has happened to the player's questions.</summary>
/// <param name="Updates">How many answers he has not seen, by question.</param>
public sealed record ZendeskUpdates(IReadOnlyDictionary<string, int>? Updates, IReadOnlyList<ZendeskRequest>? Requests = null);

[JsonConverter(typeof(JsonStringEnumConverter<ZendeskEventName>))]
public enum ZendeskEventName
{
    Unknown = 0,
    RequestCompleted = 1,
    RequestFailed = 2,
    CommentListSuccess = 3,
    CommentListFailed = 4,
}

/// <summary>What happens on the desk's own screens.</summary>
public sealed record ZendeskEventMessage(ZendeskEventName Event, string? Error = null);
