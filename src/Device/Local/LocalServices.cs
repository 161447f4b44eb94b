using System.Text;
using System.Text.Json;
using Engine;

namespace VX.NativeServices;

/// <summary>Answers for the device's small services: dialogs, sharing, the motor, and a support desk whose questions lie in a file.</summary>
public static class LocalServices
{
    /// <summary>One question and its answers; whoever helps writes them into the file.</summary>
    private sealed record Ticket(string Id, string Subject, string Text, int SeenAnswers, IReadOnlyList<string> Answers);

    /// <param name="tickets">The file of questions; null to forget them with the process.</param>
    public static void AddTo(LocalBridge bridge, ISheet sheet, Runtime runtime, string? tickets, Func<string, string> texts)
    {
        var store = tickets ?? "";
        var copy = CopyTo(runtime, sheet, texts);
        bridge.Add("com.velmora.nativeservices.NativeDialog", new JavaClass { { "ShowDialog", arguments => ShowDialog(bridge, sheet, arguments) } });
        bridge.Add("com.velmora.nativeservices.tools.ShareApi", new JavaClass
        {
            { "shareText", arguments => copy((string)arguments[0]!) },
            { "shareResource", arguments => copy($"{arguments[1]} {arguments[0]}") },
            { "shareData", arguments => copy((string)arguments[2]!) },
        });
        bridge.Add("com.velmora.nativeservices.vibrations.Vibrations", new JavaClass { { "vibrate", _ => { } }, { "cancel", _ => { } } });
        bridge.Add("com.zendesk.engine.ZendeskPlugin", new JavaClass
        {
            { "initialize", _ => { } },
            { "setUserIdentity", _ => { } },
            { "setUserLocale", _ => { } },
            { "showTicketList", _ => ShowTickets(sheet, store, texts) },
            { "getUpdatesForDevice", arguments => bridge.Answer(arguments[0], new NativeResult<ZendeskUpdates>
                {
                    Success = true, Result = new(Read(store).ToDictionary(ticket => ticket.Id, ticket => ticket.Answers.Count - ticket.SeenAnswers)),
                }) },
        });
        bridge.Add("com.zendesk.engine.ZendeskRequestProvider", new JavaClass
        {
            { "createRequest", arguments =>
                {
                    var request = JavaJson.Read<RequestConfiguration>((string)arguments[0]!)!;
                    Add(store, request.RequestSubject ?? "", request.RequestDescription ?? "");
                    bridge.Answer(arguments[1], new NativeResult<object> { Success = true });
                } },
        });
    }

    /// <summary>Whoever wants to send something on finds it on the clipboard.</summary>
    internal static Action<string> CopyTo(Runtime runtime, ISheet sheet, Func<string, string> texts) => text => runtime.MainThread.Post(() =>
    {
        runtime.Outside.Clipboard = text;
        _ = sheet.Ask(new SheetQuestion(texts("device.share.header"), text, texts("common.button.ok")));
    });

    private static async void ShowDialog(LocalBridge bridge, ISheet sheet, object?[] arguments)
    {
        var (fourth, fifth) = ((string)arguments[3]!, (string)arguments[4]!);
        // Without a fifth text the fourth is the button that says no.
        (string Text, NativeDialogResult Result)[] buttons =
        [
            ((string)arguments[2]!, NativeDialogResult.Positive),
            (fourth, fifth.Length > 0 ? NativeDialogResult.Neutral : NativeDialogResult.Negative),
            (fifth, NativeDialogResult.Negative),
        ];
        buttons = [.. buttons.Where(button => button.Text.Length > 0)];
        var answer = await sheet.Ask(new SheetQuestion((string)arguments[0]!, (string)arguments[1]!, [.. buttons.Select(button => button.Text)]));
        bridge.Answer(arguments[6], new { Success = true, Result = new { DialogResult = buttons[answer.Button].Result } });
    }

    private static async void ShowTickets(ISheet sheet, string file, Func<string, string> texts)
    {
        var tickets = Read(file);
        var newest = string.Join("\n\n", tickets.TakeLast(2).Select(ticket => string.Join("\n", [ticket.Text, .. ticket.Answers.TakeLast(1).Select(text => "– " + text)])));
        Write(file, [.. tickets.Select(ticket => ticket with { SeenAnswers = ticket.Answers.Count })]);
        var answer = await sheet.Ask(new SheetQuestion(
            texts("device.support.header"), newest.Length > 0 ? newest : texts("device.support.text"), texts("device.support.send"), texts("common.button.cancel"))
        {
            Field = "",
        });
        if (answer.Button == 0 && answer.Text.Length > 0) Add(file, "", answer.Text);
    }

    private static void Add(string file, string subject, string text) =>
        Write(file, [.. Read(file), new Ticket(Guid.NewGuid().ToString(), subject, text, 0, [])]);

    private static List<Ticket> Read(string file)
    {
        try
        {
            return File.Exists(file) ? JavaJson.Read<List<Ticket>>(File.ReadAllText(file)) ?? [] : [];
        }
        catch (JsonException exception)
        {
            EngineLog.Error($"The questions to the support desk can't be read: {exception.Message}");
            StoredFile.PutAside(file);
            return [];
        }
    }

    private static void Write(string file, List<Ticket> tickets)
    {
        if (file.Length > 0) StoredFile.Replace(file, Encoding.UTF8.GetBytes(JavaJson.Write(tickets)));
    }
}
