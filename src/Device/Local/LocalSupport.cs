using System.Text;
using Engine;

namespace VX.NativeServices;

/// <summary>
/// Stands for the support desk: the player's questions lie in a file with their answers. Those of a service's player also go to its
/// helpers; who plays alone can have somebody write the answers into the file.
/// </summary>
/// <param name="file">Null to forget them with the process.</param>
/// <param name="texts">Writes a text of the sheet by its key.</param>
public sealed class LocalSupport(LocalBridge bridge, ISheet sheet, string? file, Func<string, string> texts)
{
    private const int MostShown = 2;

    private List<Ticket> _unwritten = [];

    /// <summary>Null for a player of his own.</summary>
    public IHelpers? Helpers { get; set; }

    /// <param name="Text">All that the player has written to it.</param>
    /// <param name="Answers">Those of the helpers.</param>
    private sealed record Ticket(string Id, string Subject, string Text, int SeenAnswers, IReadOnlyList<string> Answers)
    {
        public RequestStatus Status { get; init; }

        public long CreatedAt { get; init; }
    }

    public void Add()
    {
        bridge.Add("com.zendesk.engine.ZendeskPlugin", new JavaClass
        {
            { "initialize", _ => { } },
            { "setUserIdentity", _ => { } },
            { "setUserLocale", _ => { } },
            { "registerDeviceToken", arguments => Answer<object>(arguments[1], null) },
            { "unregisterDeviceToken", arguments => Answer<object>(arguments[0], null) },
            { "getUpdatesForDevice", arguments => Answer(arguments[0], DescribeUpdates()) },
            { "showTicketList", _ => ShowTickets() },
            { "showTicketForm", _ => ShowTickets() },
            // There are no articles here. Who looks for help can ask for it.
            { "showHelpCenter", _ => ShowTickets() },
            { "showArticle", _ => ShowTickets() },
        });
        bridge.Add("com.zendesk.engine.ZendeskRequestProvider", new JavaClass
        {
            { "createRequest", arguments => Create(JavaJson.Read<RequestConfiguration>((string)arguments[0]!)!, arguments[1]) },
            { "getAllRequests", arguments => Answer(arguments[0], new ZendeskRequests([.. Read().Select(Describe)])) },
            { "getRequestsByStatus", arguments => Answer(arguments[1], new ZendeskRequests(
                [.. Read().Where(ticket => ticket.Status.ToString().Equals((string)arguments[0]!, StringComparison.OrdinalIgnoreCase))
                    .Select(Describe)])) },
            { "getRequest", arguments => Ask(arguments, Describe) },
            { "getComments", arguments => Ask(arguments, ticket => new ZendeskComments(ListComments(ticket))) },
            { "addComment", arguments =>
                {
                    Change(arguments[0], ticket => ticket with { Text = $"{ticket.Text}\n{arguments[1]}" });
                    Ask(arguments, ticket => ListComments(ticket)[0] with { Body = (string)arguments[1]! });
                } },
            { "markRequestAsRead",
                arguments =>
                    Change(arguments[0],
                        ticket => ticket with { SeenAnswers = Math.Clamp((int)arguments[1]! - 1, 0, ticket.Answers.Count) }) },
            { "markRequestAsUnread", arguments => Change(arguments[0], ticket => ticket with { SeenAnswers = 0 }) },
        });
    }

    /// <summary>The player's words come first, as one comment.</summary>
    private static List<ZendeskComment> ListComments(Ticket ticket) =>
    [
        .. ticket.Answers.Prepend(ticket.Text).Select((text, index) => new ZendeskComment
        {
            Id = index, Body = text, RequestId = ticket.Id, IsPublic = true,
            Author = new ZendeskUser(index == 0 ? 0 : 1, null, IsAgent: index > 0),
        }),
    ];

    private static ZendeskRequest Describe(Ticket ticket)
    {
        var comments = ListComments(ticket);
        return new ZendeskRequest
        {
            Id = ticket.Id, Subject = ticket.Subject, Description = ticket.Text, Status = ticket.Status, CreatedAt = ticket.CreatedAt,
            CommentCount = comments.Count, FirstComment = comments[0], LastComment = comments[^1],
        };
    }

    private void Answer<T>(object? callback, T? result) => bridge.Answer(callback, new NativeResult<T> { Success = true, Result = result });

    /// <param name="arguments">Begin with a question's id, and end with who wants to know.</param>
    private void Ask<T>(object?[] arguments, Func<Ticket, T> describe)
    {
        if (Read().Find(ticket => ticket.Id.Equals(arguments[0])) is { } found) Answer(arguments[^1], describe(found));
        else bridge.Answer(arguments[^1], new NativeResult { Error = "There is no such request." });
    }

    private ZendeskUpdates DescribeUpdates()
    {
        var tickets = Read();
        return new(tickets.ToDictionary(ticket => ticket.Id, ticket => ticket.Answers.Count - ticket.SeenAnswers),
            [.. tickets.Select(Describe)]);
    }

    private async void ShowTickets()
    {
        var tickets = Read();
        // What does not fit stays unread, and comes the next time.
        var unread = tickets.Where(ticket => ticket.SeenAnswers < ticket.Answers.Count).Take(MostShown).ToList();
        var shown = unread.Count > 0 ? unread : tickets.TakeLast(MostShown).ToList();
        var newest = string.Join("\n\n", shown.Select(Write));
        Write([.. tickets.Select(ticket => shown.Contains(ticket) ? ticket with { SeenAnswers = ticket.Answers.Count } : ticket)]);
        Tell(ZendeskEventName.CommentListSuccess);
        var question = new SheetQuestion(
            texts("device.support.header"), newest.Length > 0 ? newest : texts("device.support.text"), texts("device.support.send"),
            texts("common.button.cancel"))
        {
            Field = "",
        };
        // Whoever has sent nothing still wants to.
        while (await sheet.Ask(question) is { Button: 0, Text: var text })
        {
            if (string.IsNullOrWhiteSpace(text)) continue;
            if (await TryCreate("", text.Trim()) is not null)
            {
                Tell(ZendeskEventName.RequestCompleted);
                await sheet.Ask(new SheetQuestion(texts("device.support.sent.header"), texts("device.support.sent"), texts("common.button.ok")));
                return;
            }

            question = question with { Text = texts("device.support.failed"), Field = text };
        }
    }

    /// <summary>A question with the answers that the player has not seen, and in any case with the last one.</summary>
    private static string Write(Ticket ticket) => string.Join(
        "\n", [ticket.Text, .. ticket.Answers.Skip(Math.Min(ticket.SeenAnswers, ticket.Answers.Count - 1)).Select(text => "– " + text)]);

    private void Tell(ZendeskEventName happened) => bridge.Send("Zendesk.Event", new ZendeskEventMessage(happened));

    private async void Create(RequestConfiguration request, object? callback)
    {
        // Whoever sorts the questions goes by the tag.
        var (subject, tag) = (request.RequestSubject ?? "", request.Tags?.FirstOrDefault());
        if (await TryCreate(subject, request.RequestDescription ?? "", tag) is { } ticket) Answer(callback, Describe(ticket));
        else bridge.Answer(callback, new NativeResult { Error = "The request did not arrive." });
    }

    /// <summary>Null when it did not reach those who are to answer.</summary>
    private async Task<Ticket?> TryCreate(string subject, string text, string? tag = null)
    {
        var ticket = new Ticket(
            Guid.NewGuid().ToString("N"), subject, text, 0, [])
        { CreatedAt = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() };
        if (Helpers is not null && !await Helpers.Ask(ticket.Id, tag ?? subject, text)) return null;
        return Write([.. Read(), ticket]) || Helpers is not null ? ticket : null;
    }

    private void Change(object? id, Func<Ticket, Ticket> change) =>
        Write([.. Read().Select(ticket => ticket.Id.Equals(id) ? change(ticket) : ticket)]);

    private List<Ticket> Read() => Helpers is { } helpers
        ? [.. Load().Select(ticket => ticket with { Answers = [.. ticket.Answers.Union(helpers.FindAnswers(ticket.Id))] })]
        : Load();

    private List<Ticket> Load() => file is null ? _unwritten : JavaJson.Load<List<Ticket>>(file) ?? [];

    /// <summary>False where the disk takes nothing.</summary>
    private bool Write(List<Ticket> tickets)
    {
        if (file is not null) return StoredFile.TryReplace(file, Encoding.UTF8.GetBytes(JavaJson.Write(tickets)));
        _unwritten = tickets;
        return true;
    }
}
