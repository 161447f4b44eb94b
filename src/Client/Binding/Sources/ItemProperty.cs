/*
 * Finds one authored property name in each item of a collection, without the author having to
 * state its type. Reading stores the name and the node it came from. Check later compares the name
 * with the schema of the items and reports at that node, while Of looks the property up in a live
 * item and KeyOf turns its value into a key.
 */
using Engine;

namespace ReactiveBindings;

/// <summary>Names a property that each item of a collection has: <c>"_key": "slot/number"</c>.</summary>
public sealed class ItemProperty : IReadsContent
{
    /// <summary>
    /// The order matters: an item with this name both as an integer and as a text answers the
    /// integer.
    /// </summary>
    private static readonly PropertyType[] WithValue = [PropertyType.Integer, PropertyType.String, PropertyType.Float,
        PropertyType.Boolean];

    [Authored]
    private string _name = "";

    private ContentNode? _text;

    public bool IsNamed => _name.Length > 0;

    public IReactive? Of(IViewModel? item)
    {
        foreach (var type in IsNamed ? WithValue : [])
        {
            if (item?.LookupProperty(new PropertyKey(_name, type)) is { } found) return found;
        }

        return null;
    }

    /// <summary>An integer or a text; empty where the item has neither.</summary>
    public ItemKey KeyOf(IViewModel? item) =>
        Of(item) is { } found ? new ItemKey(found.GetValueOrDefault<int>(), found.GetValueOrDefault<string>()) : new ItemKey(0, "");

    void IReadsContent.Read(ContentNode node, ContentReader reader) => (_name, _text) = (reader.Read<string>(node) ?? "", node);

    internal void Check(ISchema? schema, string field, ContentReader reader)
    {
        if (!IsNamed || schema is null) return;
        var known = new List<PropertyKey>();
        schema.GetProperties(known);
        if (!known.Exists(key => key.Name == _name))
            reader.Report(field, $"the items have no \"{_name}\"" + Spelling.Suggest(_name, known.Select(key => key.Name)), _text);
    }
}

/// <summary>What tells an item from others.</summary>
public readonly record struct ItemKey(int Number, string? Text)
{
    /// <summary>
    /// An integer property of 5 makes the key (5, null), which prints "5"; a text prints itself.
    /// </summary>
    public override string ToString() => Text ?? $"{Number}";
}
