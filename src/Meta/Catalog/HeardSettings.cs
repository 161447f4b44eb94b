using System.Collections;
using Nexarch.Common.Logging;

namespace Tharn.Meta;

/// <summary>Settings that remember which of them somebody asked for. What nobody asks for changes nothing.</summary>
/// <param name="asked">Gets all that is asked for, there or not. Several may share it.</param>
public sealed class HeardSettings(IReadonlyBundle settings, HashSet<BundlePath>? asked = null) : IReadonlyBundle
{
    private readonly HashSet<BundlePath> _heard = new(BundlePathComparer.Instance);

    /// <summary>Those that are there.</summary>
    public IReadOnlyCollection<BundlePath> Heard => _heard;

    public bool IsEmpty => settings.IsEmpty;

    public BundleValue this[BundlePath path] => GetOptional(path).GetOr(() => settings[path]);

    public Option<BundleValue> GetOptional(BundlePath path)
    {
        asked?.Add(path);
        var value = settings.GetOptional(path);
        if (value.IsExists) _heard.Add(path);
        return value;
    }

    public Dictionary<BundlePath, BundleValue> ToDictionary() => settings.ToDictionary();

    public IEnumerator<KeyValuePair<BundlePath, BundleValue>> GetEnumerator() => settings.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public bool Equals(IReadonlyBundle? other) => settings.Equals(other);

    public override bool Equals(object? obj) => Equals(obj as IReadonlyBundle);

    public override int GetHashCode() => settings.GetHashCode();

    public LogPair ToLogPair() => settings.ToLogPair();
}
