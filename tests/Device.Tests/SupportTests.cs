/*
 * Checks the support desk from the game's side, down to the calls it makes and the local support
 * that answers them. Open gives a desk that is ready for use, and Finish waits for a task before
 * it is awaited. Some tests use the fixture's own bridge and read its record; others build a
 * second bridge with a LocalSupport, so that they can choose its file, its sheet and its helpers.
 */
using Client.Testing;
using VX.NativeServices;

namespace Device.Tests;

public sealed class SupportTests() : DeviceFixture(0)
{
    /// <summary>
    /// Pairs a request with the one line it must leave in the record. Configurations that are left
    /// out are passed as null, a status goes over in lower case, and methods that return a task end
    /// with a callback.
    /// </summary>
    public static TheoryData<Action<Zendesk>, string> Screens { get; } = new()
    {
        { desk => desk.ShowHelpCenter(new ArticleConfiguration()),
            "ZendeskPlugin.showHelpCenter({\"ContactUsButtonVisible\":true}, null, null)" },
        { desk => desk.ShowArticle(7), "ZendeskPlugin.showArticle(7, null, null, null)" },
        { desk => desk.ShowTicketList(), "ZendeskPlugin.showTicketList(null)" },
        { desk => desk.RegisterDeviceTokenAsync("token"), "ZendeskPlugin.registerDeviceToken(token, callback)" },
        { desk => desk.UnregisterDeviceTokenAsync(), "ZendeskPlugin.unregisterDeviceToken(callback)" },
        { desk => desk.GetUpdatesForDeviceAsync(), "ZendeskPlugin.getUpdatesForDevice(callback)" },
        { desk => desk.RequestProvider.GetRequestsByStatusAsync(RequestStatus.Hold),
            "ZendeskRequestProvider.getRequestsByStatus(hold, callback)" },
        { desk => desk.RequestProvider.GetAllRequestsAsync(), "ZendeskRequestProvider.getAllRequests(callback)" },
        { desk => desk.RequestProvider.GetCommentsAsync("1"), "ZendeskRequestProvider.getComments(1, callback)" },
        { desk => desk.RequestProvider.AddCommentAsync("1", "Thanks"), "ZendeskRequestProvider.addComment(1, Thanks, callback)" },
        { desk => desk.RequestProvider.MarkRequestAsRead("1", 2), "ZendeskRequestProvider.markRequestAsRead(1, 2)" },
        { desk => desk.RequestProvider.MarkRequestAsUnread("1"), "ZendeskRequestProvider.markRequestAsUnread(1)" },
    };

    [Theory]
    [MemberData(nameof(Screens), DisableDiscoveryEnumeration = true)]
    public void TheDeskIsAskedInItsOwnWords(Action<Zendesk> ask, string expected)
    {
        ask(Open(Services));
        // Read without waiting: the call has to be noted by the time the method returns, also for
        // those that return a task.
        Assert.Equal(expected, Calls.Calls[^1]);
    }

    [Fact]
    public async Task AQuestionIsFoundAgainWithItsAnswers()
    {
        using var folder = new TemporaryFolder();
        var file = folder["support.json"];
        File.WriteAllText(file, "[]");
        using var bridge = new LocalBridge(Runtime.MainThread);
        new LocalSupport(bridge, Sheet, file, key => key).Add();
        using var services = new JniDispatcher(bridge);
        var desk = Open(services);
        var asked = await Finish(desk.RequestProvider.CreateRequestAsync(new RequestConfiguration
        {
            RequestSubject = "Lost",
            RequestDescription = "Where is it?"
        }));
        // What the player adds joins the first text: the two become one comment, divided by a line
        // break, and the helper's answer is a second one.
        await Finish(desk.RequestProvider.AddCommentAsync(asked!.Id!, "My creature."));
        // Whoever helps writes into the file.
        File.WriteAllText(file,
            File.ReadAllText(file).Replace("\"Answers\":[]", "\"Answers\":[\"In the bag.\"]").Replace("\"New\"", "\"Solved\""));
        // The file was changed behind the back of the running LocalSupport, so this count of 1
        // shows that it reads the file again.
        Assert.Equal(1, (await Finish(desk.GetUpdatesForDeviceAsync()))!.Updates![asked.Id!]);
        var comments = (await Finish(desk.RequestProvider.GetCommentsAsync(asked.Id!)))!.Comments!;
        Assert.Equal([("Where is it?\nMy creature.", false), ("In the bag.", true)],
            comments.Select(one => (one.Body, one.Author!.IsAgent)));
        // The 2 counts comments, the player's own and the answer. With both read, no update is
        // left.
        desk.RequestProvider.MarkRequestAsRead(asked.Id!, 2);
        Assert.Equal(0, (await Finish(desk.GetUpdatesForDeviceAsync()))!.Updates![asked.Id!]);
        Assert.Equal("Lost",
            (await Finish(desk.RequestProvider.GetRequestsByStatusAsync(RequestStatus.Solved)))!.Requests!.Single().Subject);
        Assert.Empty((await Finish(desk.RequestProvider.GetRequestsByStatusAsync(RequestStatus.Hold)))!.Requests!);
        // An unknown id makes the task fail with a message; it does not give an empty request.
        var missing = desk.RequestProvider.GetRequestAsync("another");
        Until(() => missing.IsCompleted);
        Assert.Equal("There is no such request.", (await Assert.ThrowsAsync<InvalidOperationException>(() => missing)).Message);
    }

    /// <summary>Each sheet has room for two questions: whatever it does not show stays unread.</summary>
    [Fact]
    public async Task EveryAnswerIsShownOnce()
    {
        using var bridge = new LocalBridge(Runtime.MainThread);
        var (helpers, sheet) = (new Helpers(), new ScriptedSheet());
        var support = new LocalSupport(bridge, sheet, null, key => key) { Helpers = helpers };
        support.Add();
        using var services = new JniDispatcher(bridge);
        var desk = Open(services);
        for (var number = 1; number <= 3; number++)
            await Finish(desk.RequestProvider.CreateRequestAsync(new RequestConfiguration { RequestDescription = $"Question {number}" }));
        helpers.Answers = ["First", "Second"];
        // Three questions with two answers each make 6 unread. The first sheet shows two questions
        // and leaves 2, the second shows the last one and leaves 0. The check within the loop ends
        // the test if answers stay unread, which would otherwise go on forever.
        for (var unread = 6; unread > 0; unread = (await Finish(desk.GetUpdatesForDeviceAsync()))!.Updates!.Values.Sum())
        {
            Assert.True(sheet.Asked.Count < 3);
            desk.ShowTicketList();
        }

        // Each answer stands on a line of its own below its question, and an empty line divides
        // the questions on a sheet.
        var answer = "\n– First\n– Second";
        Assert.Equal([$"Question 1{answer}\n\nQuestion 2{answer}", $"Question 3{answer}"], sheet.Asked.Select(asked => asked.Text));

        // Helpers that are away refuse the question, and the task has to fail. They have noted its
        // subject all the same: without a subject the tag takes its place, and without both it is
        // empty, as for the first three.
        helpers.IsAway = true;
        var lost = desk.RequestProvider.CreateRequestAsync(new RequestConfiguration { Tags = ["deleteaccount"] });
        Until(() => lost.IsCompleted);
        await Assert.ThrowsAsync<InvalidOperationException>(() => lost);
        Assert.Equal(["", "", "", "deleteaccount"], helpers.Subjects);
    }

    /// <summary>Who plays alone has only the file; a service's helpers have heard the question all the same.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoAsksOnAFullDiskHearsWhetherItHelped(bool hasHelpers)
    {
        using var folder = new TemporaryFolder();
        // "full" is made a file, so nothing can be stored at a path below it, and writing fails as
        // it would on a full disk. Without helpers the question is then lost and the task fails;
        // with them it has been heard and the task succeeds.
        File.WriteAllText(folder["full"], "");
        using var bridge = new LocalBridge(Runtime.MainThread);
        new LocalSupport(bridge, Sheet, folder["full/support.json"], key => key) { Helpers = hasHelpers ? new Helpers() : null }.Add();
        using var services = new JniDispatcher(bridge);
        var asked = Open(services).RequestProvider.CreateRequestAsync(new RequestConfiguration { RequestDescription = "Help" });
        Until(() => asked.IsCompleted);
        Assert.Equal(hasHelpers, asked.IsCompletedSuccessfully);
    }

    [Fact]
    public void WhatHappensOnTheDesksScreensIsToldOnTheMainThread()
    {
        var desk = Open(Services);
        var told = new List<string>();
        // The handlers note their thread, which must be the one the test runs on.
        desk.SubmitRequestCompleted += () => told.Add($"sent {Environment.CurrentManagedThreadId}");
        desk.SubmitRequestFailed += error => told.Add($"{error} {Environment.CurrentManagedThreadId}");
        Sheet.Typed = "Help";
        desk.ShowTicketList(new());
        Until(() => told.Count == 1);
        // The sheet that confirms the sending must have come up too before the next event is sent.
        Until(() => Sheet.Asked[^1].Title == "device.support.sent.header");
        // Sent from a pool thread on purpose: the handler must still run on the test's thread. The
        // event carries no error text, so "Unknown error" is told instead.
        Task.Run(() => Services.Messages.RouteMessage("Zendesk.Event", """{"Event":2}"""));
        Until(() => told.Count == 2);
        Assert.Equal([$"sent {Environment.CurrentManagedThreadId}", $"Unknown error {Environment.CurrentManagedThreadId}"], told);
    }

    /// <summary>
    /// Initialize must come before SetUserIdentity, which throws otherwise. The dispatcher is
    /// passed in, so tests with a bridge of their own can use this as well.
    /// </summary>
    private static Zendesk Open(JniDispatcher services)
    {
        var desk = new Zendesk(services);
        desk.Initialize("url", "app", "client");
        desk.SetUserIdentity("7");
        return desk;
    }

    /// <summary>
    /// Answers for the people at the desk: it gives the same answers for each id and keeps the
    /// subjects in the order in which they were asked.
    /// </summary>
    private sealed class Helpers : IHelpers
    {
        public bool IsAway { get; set; }

        public List<string> Subjects { get; } = [];

        public IEnumerable<string> Answers { get; set; } = [];

        public Task<bool> Ask(string id, string subject, string text)
        {
            // Noted before the result is given, so a refused question is listed too.
            Subjects.Add(subject);
            return Task.FromResult(!IsAway);
        }

        public IEnumerable<string> FindAnswers(string id) => Answers;
    }

    /// <summary>
    /// Returns the task once it is completed, so awaiting it goes on at once on the same thread. A
    /// failed task is returned as well and throws only when it is awaited.
    /// </summary>
    private Task<T> Finish<T>(Task<T> answer)
    {
        Until(() => answer.IsCompleted);
        return answer;
    }
}
