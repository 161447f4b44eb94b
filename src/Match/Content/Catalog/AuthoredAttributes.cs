using Engine;
using Nexarch.Domain.Model.Bundles;

namespace Tharn.Content;

/// <summary>
/// Attributes as people write them. Objects group keys: <c>"parameters": { "speed": 12 }</c> is the attribute "parameters/speed". A number
/// with a decimal point is a fraction, one without is whole. A list of texts is one text with a line for each.
/// </summary>
public class AuthoredAttributes : IReadsContent
{
    private readonly Dictionary<BundlePath, Entry> _values = new(BundlePathComparer.Instance);

    /// <summary>Where they begin in their file.</summary>
    public int Line { get; private set; }

    public IReadonlyBundle ToBundle() =>
        new ReadonlyBundle(_values.ToDictionary(one => one.Key, one => one.Value.Value, BundlePathComparer.Instance), copyOnWrite: false);

    /// <summary>The line of one attribute, or of them all where it isn't written.</summary>
    public int LineOf(BundlePath path) => _values.TryGetValue(path, out var entry) ? entry.Line : Line;

    /// <summary>Takes over what isn't set here.</summary>
    public void AddMissing(AuthoredAttributes others)
    {
        if (Line == 0) Line = others.Line;
        foreach (var (path, entry) in others._values) _values.TryAdd(path, entry);
    }

    /// <summary>For what a set of things gives each of its own.</summary>
    public void AddMissing(BundlePath path, BundleValue value) => _values.TryAdd(path, new Entry(value, Line));

    /// <summary>
    /// Takes over what the base says, or else a number of either by another name, to a tenth. False where there is no such number.
    /// </summary>
    public bool AddMissing(BundlePath path, BundlePath number, AuthoredAttributes @base)
    {
        if (_values.ContainsKey(path)) return true;
        if (!@base._values.TryGetValue(path, out var entry))
        {
            if (!_values.TryGetValue(number, out entry) && !@base._values.TryGetValue(number, out entry)) return false;
            if (entry.Value.AsObject() is double exact) entry = entry with { Value = Math.Round(exact, 1, MidpointRounding.AwayFromZero) };
        }

        _values[path] = entry;
        return true;
    }

    void IReadsContent.Read(ContentNode node, ContentReader reader) => ReadAttributes(node, reader);

    protected void ReadAttributes(ContentNode node, ContentReader reader)
    {
        Line = node.Line;
        if (node.Kind == ContentKind.Object) Read(node, reader, "");
        else reader.Report(node, $"wants attributes in braces, not {node}");
    }

    /// <summary>Whether this member is something else than an attribute.</summary>
    protected virtual bool TryRead(string name, ContentNode node, ContentReader reader) => false;

    private void Read(ContentNode group, ContentReader reader, string prefix)
    {
        foreach (var (name, node) in group.Members)
        {
            var path = prefix + name;
            if (prefix.Length == 0 && TryRead(name, node, reader)) continue;

            if (node.Kind == ContentKind.Object) Read(node, reader, path + "/");
            else if (ToValue(node) is not { } value) reader.Report(node, $"the attribute \"{path}\" can't be {node}");
            else if (!_values.TryAdd(path, new Entry(value, node.Line)))
                reader.Report(node, $"the attribute \"{path}\" stands here twice; letter case does not count");
        }
    }

    private static BundleValue? ToValue(ContentNode node) => node.Kind switch
    {
        ContentKind.Bool => node.Text == "true",
        ContentKind.Text => node.Text,
        ContentKind.List when node.Items.All(line => line.Kind == ContentKind.Text) =>
            string.Join('\n', node.Items.Select(line => line.Text)),
        ContentKind.Number when long.TryParse(node.Text, out var whole) => whole,
        ContentKind.Number when node.TryNumber(out var number) => number,
        _ => null,
    };

    private sealed record Entry(BundleValue Value, int Line);
}
