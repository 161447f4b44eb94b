using System.Text.Encodings.Web;
using System.Text.Json;

namespace VX.NativeServices;

/// <summary>What a screen of the support desk is opened with.</summary>
public abstract record ZendeskConfiguration
{
    private static readonly JsonSerializerOptions Options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>The desk wants to see all fields, also the empty ones.</summary>
    public string Write() => JsonSerializer.Serialize(this, GetType(), Options);
}

/// <summary>Which articles the help centre has for the player.</summary>
public sealed record HelpCenterConfiguration : ZendeskConfiguration
{
    public IReadOnlyList<long>? ArticlesForCategoryIds { get; init; }

    public IReadOnlyList<long>? ArticlesForSectionIds { get; init; }

    public IReadOnlyList<string>? LabelNames { get; init; }

    public bool ContactUsButtonVisible { get; init; } = true;

    public bool ShowConversationsMenuButton { get; init; } = true;
}

/// <summary>How an article is shown.</summary>
public sealed record ArticleConfiguration : ZendeskConfiguration
{
    public bool ContactUsButtonVisible { get; init; } = true;
}

/// <summary>A question to the support desk, or what goes with those that the player asks there.</summary>
public sealed record RequestConfiguration : ZendeskConfiguration
{
    public long TicketFormId { get; init; }

    public IReadOnlyList<string>? Tags { get; init; }

    public string? RequestSubject { get; init; }

    /// <summary>Of a question that was asked before.</summary>
    public string? RequestId { get; init; }

    public string? RequestDescription { get; init; }

    /// <summary>By the desk's own numbers.</summary>
    public IReadOnlyDictionary<long, string>? CustomFields { get; init; }
}
