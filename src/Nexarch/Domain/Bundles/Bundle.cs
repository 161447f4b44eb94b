/*
 * Keeps a table of attributes whose changes go through events. Set and Remove read the present
 * value first, then pass an event that carries both the path and the old value; within this class
 * only Play writes to the table. Reads report what was seen to Observation, either one path or,
 * for a read of the whole table, the type BundleValueChanged.
 */
using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Bundles;

/// <summary>The attributes of a live profile or item: every change is recorded as an event.</summary>
public sealed class Bundle : EventsPlayerEntity<IReadonlyBundle>, IMutableBundle
{
    private readonly Dictionary<BundlePath, BundleValue> _data;

    private Bundle(IOperationContext context, EventPath path, Dictionary<BundlePath, BundleValue> data)
        : base(context, path) => _data = data;

    public BundleValue this[BundlePath path]
    {
        get => Get(path);
        set => Set(path, value);
    }

    public static Bundle Restore(IOperationContext context, EventPath path, IReadonlyBundle snapshot) =>
        new(context, path, snapshot.ToDictionary());

    public Option<BundleValue> GetOptional(BundlePath path)
    {
        Observation.Saw(path);
        return _data.GetOptional(path);
    }

    public BundleValue Get(BundlePath path) => GetOptional(path).OrNotFound(path);

    public IMutableBundle Set(BundlePath path, BundleValue newValue)
    {
        // Reading through GetOptional also marks the path as observed, so a write counts as a read
        // too. The type check comes before the event, so a refused value is never passed on.
        var exist = GetOptional(path);
        BundleTable.EnsureCompatible(exist, newValue);
        if (!exist.Match(newValue)) Pass(new BundleValueChanged(path, exist, newValue));

        return this;
    }

    public IMutableBundle Remove(BundlePath path)
    {
        // A path without a value passes no event.
        GetOptional(path).Just(exist => Pass(new BundleValueRemoved(path, exist)));
        return this;
    }

    public Dictionary<BundlePath, BundleValue> ToDictionary() => BundleTable.Create(All());

    public IReadonlyBundle ToReadonly() => new ReadonlyBundle(All(), copyOnWrite: true);

    public override IReadonlyBundle CreateSnapshot() => ToReadonly();

    public override void Play(IEvent @event)
    {
        switch (@event)
        {
            case BundleValueChanged changed:
                _data[changed.Path] = changed.NewValue;
                break;
            case BundleValueRemoved removed:
                _data.Remove(removed.Path);
                break;
            default:
                throw EventsPlayerExtensions.Unexpected(@event);
        }
    }

    /// <summary>
    /// Returns the live table itself, not a copy. Callers must copy it, as ToDictionary does, or
    /// ask for copy on write, as ToReadonly does.
    /// </summary>
    private Dictionary<BundlePath, BundleValue> All()
    {
        Observation.Saw(typeof(BundleValueChanged));
        return _data;
    }
}
