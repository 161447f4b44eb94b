/*
 * Wraps either a stored or a live bundle behind one set of operations. Reads choose between
 * Snapshot and Live by IsReadonly, while Set and Remove go through Mutable. Being an attribute
 * provider itself, it can be used with the typed reads, and a failed one then records this union
 * as the owner.
 */
using Nexarch.Common;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Bundles;

/// <summary>Attributes of a stored or of a live player: read both alike, change only the live ones.</summary>
public sealed class BundleUnion : AggregateUnion<IReadonlyBundle, IMutableBundle>, IBundleAttributeProvider
{
    private const string ReadonlyMessage = "Can't mutate readonly bundle.";

    public BundleUnion(IMutableBundle bundle)
        : base(Either<IReadonlyBundle, IMutableBundle>.Right(bundle), ReadonlyMessage)
    {
    }

    public BundleUnion(IReadonlyBundle bundle)
        : base(Either<IReadonlyBundle, IMutableBundle>.Left(bundle), ReadonlyMessage)
    {
    }

    public BundleValue this[BundlePath path]
    {
        get => Get(path);
        set => Set(path, value);
    }

    public Option<BundleValue> GetOptional(BundlePath path) => IsReadonly ? Snapshot.GetOptional(path) : Live.GetOptional(path);

    public BundleValue Get(BundlePath path) => GetOptional(path).OrNotFound(path);

    /// <summary>
    /// Returns this union and not the result of the inner Set, so that calls can be chained on it.
    /// </summary>
    public BundleUnion Set(BundlePath path, BundleValue newValue)
    {
        Mutable.Set(path, newValue);
        return this;
    }

    public BundleUnion Remove(BundlePath path)
    {
        Mutable.Remove(path);
        return this;
    }

    /// <summary>
    /// A stored bundle is handed out as it is; a live one makes a read-only view first.
    /// </summary>
    public IReadonlyBundle ToReadonly() => IsReadonly ? Snapshot : Live.ToReadonly();

    public Dictionary<BundlePath, BundleValue> ToDictionary() => ToReadonly().ToDictionary();
}
