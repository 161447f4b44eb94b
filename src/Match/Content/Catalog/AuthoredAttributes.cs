using Engine;
using Nexarch.Domain.Model.Bundles;

namespace Tharn.Content;

/// <summary>
/// Attributes as people write them. Objects group keys: <c>"parameters": { "speed": 12 }</c> is the attribute "parameters/speed". A number
/// with a decimal point is a fraction, one without is whole.
/// </summary>
public sealed class AuthoredAttributes : IReadsContent
{
    private readonly Dictionary<BundlePath, BundleValue> _values = new(BundlePathComparer.Instance);

    public IReadonlyBundle ToBundle() => new ReadonlyBundle(_values, copyOnWrite: true);

    void IReadsContent.Read(ContentNode node, ContentReader reader)
    {
        if (node.Kind == ContentKind.Object) Read(node, reader, "");
        else reader.Report(node, $"wants attributes in braces, not {node}");
    }

    private void Read(ContentNode group, ContentReader reader, string prefix)
    {
        foreach (var (name, node) in group.Members)
        {
            var path = prefix + name;
            if (node.Kind == ContentKind.Object)
            {
                Read(node, reader, path + "/");
            }
            else if (ToValue(node) is not { } value)
            {
                reader.Report(node, $"the attribute \"{path}\" can't be {node}");
            }
            else if (!_values.TryAdd(path, value))
            {
                reader.Report(node, $"the attribute \"{path}\" stands here twice; letter case does not count");
            }
        }
    }

    private static BundleValue? ToValue(ContentNode node) => node.Kind switch
    {
        ContentKind.Bool => node.Text == "true",
        ContentKind.Text => node.Text,
        ContentKind.Number when long.TryParse(node.Text, out var whole) => whole,
        ContentKind.Number when node.TryNumber(out var number) => number,
        _ => null,
    };
}
