using Nexarch.Common;
using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.Bundles;

/// <summary>Anything that has attributes; read them with the typed operations of <see cref="BundleAttributeProviderCompanion"/>.</summary>
public interface IBundleAttributeProvider
{
    Option<BundleValue> GetOptional(BundlePath path);
}

/// <summary>The least that stored attributes offer: a look-up, and a copy of all.</summary>
public interface IReadonlyBundleData
{
    Option<BundleValue> GetOptional(BundlePath path);

    Dictionary<BundlePath, BundleValue> ToDictionary();
}

/// <summary>A table of attributes that nobody changes.</summary>
public interface IReadonlyBundle
    : IBundleAttributeProvider, IEnumerable<KeyValuePair<BundlePath, BundleValue>>, IEquatable<IReadonlyBundle>, ILoggable
{
    /// <summary>The value, which must be there.</summary>
    BundleValue this[BundlePath path] { get; }

    bool IsEmpty { get; }

    Dictionary<BundlePath, BundleValue> ToDictionary();
}

/// <summary>A table of attributes that can be changed; a value at a path never changes its type.</summary>
public interface IMutableBundle : IBundleAttributeProvider
{
    BundleValue this[BundlePath path] { get; set; }

    IMutableBundle Set(BundlePath path, BundleValue newValue);

    IMutableBundle Remove(BundlePath path);

    Dictionary<BundlePath, BundleValue> ToDictionary();

    IReadonlyBundle ToReadonly();
}
