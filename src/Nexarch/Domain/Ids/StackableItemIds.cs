using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.StackableItems;

/// <summary>A catalog item that players hold by count.</summary>
public sealed class StackableItemId(string id) : StringId<StackableItemId>(id), ILoggable
{
    private static readonly Interner<StackableItemId> Known = new(text => new StackableItemId(text));

    public static StackableItemId ValueOf(string text) => Known.Get(text);

    public LogPair ToLogPair() => new("stackable_item_blueprint_id", Value);
}
