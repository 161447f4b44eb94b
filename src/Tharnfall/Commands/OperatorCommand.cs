using System.Globalization;
using System.Net.Sockets;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Backend.Operators;
using Engine;

namespace Tharnfall.Commands;

/// <summary>Gives orders to the backend that runs on this machine: helps its players, and looks things up.</summary>
public static class OperatorCommand
{
    /// <summary>No id is longer.</summary>
    private const int MaxWidth = 70;

    private static readonly JsonSerializerOptions ForScripts = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static readonly Command Command = new(
        "operator", "help players of the backend on this machine: operator find Ann; without more it lists its orders", Run);

    /// <summary>Somebody sees a question, and can answer it. Where a program writes or reads, it would wait for ever.</summary>
    private static bool IsAtTerminal => !Console.IsInputRedirected && !Console.IsOutputRedirected && !Console.IsErrorRedirected;

    private static int Run(Arguments arguments)
    {
        var socket = OperatorSocket.FileIn(BackendCommand.Folder);
        var (isForScript, isSure) = (arguments.Flag("json", "the answer for a script"), arguments.Flag("yes", "goes on without a question"));
        var id = arguments.Text("id", about: "that of an order that broke off: nobody gets anything twice. Scripts choose their own");
        var name = arguments.Word();
        // The running backend knows what else there is.
        if (name is null) arguments.End();
        try
        {
            var orders = OperatorSocket.ListOrders(socket);
            if (name is not null) return Give(arguments, orders, name, socket, (isForScript, isSure, id));
            foreach (var order in orders) Console.WriteLine($"{Describe(order),-60} {order.Summary}".TrimEnd());
            return 0;
        }
        catch (SocketException failure)
        {
            Console.Error.WriteLine(failure.SocketErrorCode == SocketError.AccessDenied
                ? $"Only the user who runs the backend may give it orders ({socket})."
                : $"No backend hears orders at {socket}. Start it, or give them as the user who runs it, with the same XDG_DATA_HOME.");
            return 1;
        }
        catch (PathTooLongException failure)
        {
            Console.Error.WriteLine($"No backend can hear orders at {socket}: {failure.Message}");
            return 1;
        }
        catch (Exception failure) when (failure is IOException or JsonException)
        {
            Console.Error.WriteLine($"Nobody knows what came of it: {failure.Message}");
            return 1;
        }
    }

    private static int Give(
        Arguments arguments, IReadOnlyList<OrderForm> orders, string name, string socket, (bool IsForScript, bool IsSure, string? Id) way)
    {
        var form = orders.FirstOrDefault(order => order.Name == name)
            ?? throw new UsageException($"there is no order \"{name}\"{Spelling.Suggest(name, orders.Select(order => order.Name))}");
        if (arguments.AsksForHelp)
        {
            Console.WriteLine($"{Describe(form)}\n\n{form.Summary} {form.Loss}".TrimEnd());
            return 0;
        }

        var options = new Dictionary<string, string>();
        foreach (var (option, value) in form.Options)
        {
            if (arguments.Text(option, value) is { } given) options[option] = given;
            else if (!value.StartsWith('[')) throw new UsageException($"say {Describe(form)}");
        }

        var subject = form.Subject.Length == 0 ? "" : arguments.Word();
        arguments.End();
        if (subject is null) throw new UsageException($"say {Describe(form)}");
        var risk = form.Loss;
        // Whoever types it may have meant one player. A script was written to reach all.
        if (risk.Length == 0 && form.IsChange && subject == OrderBook.All && IsAtTerminal) risk = "It is for every player.";
        if (risk.Length > 0 && !way.IsSure && !IsSure(risk, subject, socket)) return 1;
        var order = new Order(name, subject, options);
        if (way.Id is not null) order = order with { Id = way.Id };
        else if (subject == OrderBook.All) Console.Error.WriteLine($"If this order breaks off, give it again with --id {order.Id}.");
        var answer = Send(socket, order, form.IsChange);
        if (way.IsForScript) Console.WriteLine(JsonSerializer.Serialize(answer, ForScripts));
        else Print(answer);
        return answer.IsRefused ? 1 : 0;
    }

    private static OrderAnswer Send(string socket, Order order, bool isChange)
    {
        try
        {
            return OperatorSocket.Give(socket, order);
        }
        catch (Exception failure) when (isChange && failure is IOException or JsonException)
        {
            throw new IOException(order.AskAgain(failure.Message), failure);
        }
    }

    private static string Describe(OrderForm order) =>
        string.Join(' ', new[] { order.Name, order.Subject }.Where(word => word.Length > 0).Concat(order.Options.Select(Describe)));

    private static string Describe(KeyValuePair<string, string> option) =>
        option.Value.StartsWith('[') ? $"[--{option.Key} {option.Value[1..]}" : $"--{option.Key} {option.Value}";

    /// <summary>Says whom it is about, since an id is soon mistaken.</summary>
    private static bool IsSure(string risk, string subject, string socket)
    {
        if (!IsAtTerminal) throw new UsageException($"{risk} A script says --yes.");
        if (subject != OrderBook.All) Print(OperatorSocket.Give(socket, new Order("find", subject, new Dictionary<string, string>())));
        Console.Error.Write($"{risk} Go on? [yes/no] ");
        return Console.ReadLine()?.Trim().ToLowerInvariant() is "yes" or "y";
    }

    /// <summary>Letters stand last. In any other column a player could make the table as wide as he likes; scripts get all.</summary>
    private static void Print(OrderAnswer answer)
    {
        if (answer.Text.Length > 0) (answer.IsRefused ? Console.Error : Console.Out).WriteLine(answer.Text);
        if (answer.Rows.Count == 0) return;
        var names = answer.Rows[0]!.AsObject().Select(cell => cell.Key).ToList();
        List<string[]> lines = [[.. names.Select(name => name.ToUpperInvariant().Replace('_', ' '))]];
        lines.AddRange(answer.Rows.Select(row => names.Select(name => Cut(Write(row![name]), name == names[^1])).ToArray()));
        var widths = names.Select((_, column) => lines.Max(line => line[column].Length)).ToList();
        foreach (var line in lines)
            Console.WriteLine(string.Join("  ", line.Select((cell, column) => cell.PadRight(widths[column]))).TrimEnd());
    }

    private static string Cut(string cell, bool isLast) => isLast || cell.Length <= MaxWidth ? cell : $"{cell[..(MaxWidth - 1)]}…";

    /// <summary>What players have typed must not change the terminal.</summary>
    private static string Write(JsonNode? value)
    {
        var text = value?.ToString() ?? "";
        if (value?.GetValueKind() == JsonValueKind.String && value.AsValue().TryGetValue<DateTime>(out var time))
            text = $"{time:yyyy-MM-dd HH:mm:ss}";
        return string.Concat(text.Select(character => IsSeen(character) ? character : ' '));
    }

    /// <summary>Some characters only turn the direction of those after them, or begin a line.</summary>
    private static bool IsSeen(char character) => char.GetUnicodeCategory(character)
        is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);
}
