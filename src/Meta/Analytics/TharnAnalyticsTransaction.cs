namespace Tharn.Meta;

/// <summary>The operation that analytics files an action under. The id is that of a match or a reward, where there is one.</summary>
public sealed record TharnAnalyticsTransaction
{
    public TharnAnalyticsTransaction(string type)
        : this(type, type)
    {
    }

    public TharnAnalyticsTransaction(string type, string name) =>
        (Type, Name) = (Ensure.NotBlank(type, nameof(type)), Ensure.NotBlank(name, nameof(name)));

    public TharnAnalyticsTransaction(string id, string type, string name)
        : this(type, name) => Id = Option.Some(Ensure.NotBlank(id, nameof(id)));

    public Option<string> Id { get; }

    public string Type { get; }

    public string Name { get; }
}
