using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Backend.Operators;

/// <summary>What an operator wants, as it travels.</summary>
/// <param name="Subject">The word after the order's name: most often a player's id.</param>
public sealed record Order(string Name, string Subject, IReadOnlyDictionary<string, string> Options)
{
    /// <summary>
    /// Belongs to this order alone. Given again after a failure, with the same id, it reaches only those whom it has not reached.
    /// </summary>
    public string Id { get; init; } = Guid.NewGuid().ToString("N");

    /// <summary>Who gives it, for the log.</summary>
    public string Operator { get; init; } = Environment.GetEnvironmentVariable("SUDO_USER") ?? Environment.UserName;

    /// <summary>What is ordered, whoever gives the order and however he sorts its options.</summary>
    internal string Content => OrderJson.Write<string[]>(
        [Name, Subject, .. Options.OrderBy(one => one.Key, StringComparer.Ordinal).SelectMany(one => new[] { one.Key, one.Value })]);

    /// <summary>After an accident nobody knows whom the order has reached. Under a new id, he would get everything twice.</summary>
    public string AskAgain(string accident) =>
        $"{accident.TrimEnd('.')}. Give the order again with --id {Id}, and nobody gets anything twice.";

    public string this[string option] => Options.GetValueOrDefault(option) ?? throw new ArgumentException($"--{option} is missing.");
}

/// <summary>What came of an order.</summary>
/// <param name="Text">A sentence for people.</param>
/// <param name="Rows">What was found, each an object with the same members.</param>
/// <param name="IsRefused">Nothing has happened, and the text says why.</param>
public sealed record OrderAnswer(string Text, JsonArray Rows, bool IsRefused = false)
{
    /// <summary>It was an accident that ended the order, and nobody knows when.</summary>
    [JsonInclude, JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    internal bool IsAccident { get; init; }

    public static OrderAnswer Refuse(string reason) => new(reason, [], IsRefused: true);
}

/// <summary>How an order is given.</summary>
/// <param name="Subject">Stands for the word after the name, such as PLAYER; empty for none.</param>
/// <param name="Loss">What can't be undone afterwards; empty for an order that may be given without another question.</param>
/// <param name="Options">Their names without dashes, each with the form of its value; in brackets where it may be left out.</param>
public sealed record OrderForm(string Name, string Subject, string Summary, string Loss, IReadOnlyDictionary<string, string> Options)
{
    /// <summary>Somebody has something else afterwards.</summary>
    public bool IsChange { get; init; }
}

/// <summary>Orders and answers are lines of JSON.</summary>
internal static class OrderJson
{
    private static readonly JsonSerializerOptions Options = new() { PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower };

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, Options);

    public static T Read<T>(string json) => JsonSerializer.Deserialize<T>(json, Options) ?? throw new JsonException("An empty line");

    /// <summary>Rows are told by the names and values of their members.</summary>
    public static JsonArray ToRows(IEnumerable<object> found) =>
        [.. found.Select(row => JsonSerializer.SerializeToNode(row, row.GetType(), Options))];
}
