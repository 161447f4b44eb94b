using Engine;

namespace ReactiveBindings;

/// <summary>Base of adapters that show the items of a collection in another way.</summary>
public abstract class CollectionAdapter() : Adapter(PropertyType.Collection), ICollection, IHoldsBindings
{
    [Authored]
    private CollectionBinding _collection = new();

    public abstract int Length { get; }

    protected ICollection? Source => _collection.BoundCollection;

    ISchema? IHoldsBindings.ItemSchema => _collection.Schema;

    public abstract IViewModel? GetItem(int index);

    public override ISchema? GetNestedSchema(PropertyKey key) => key == Key ? _collection.Schema : null;

    protected override bool CheckChanges() => true;
}

/// <summary>The last item first.</summary>
public sealed class CollectionInverseAdapter : CollectionAdapter
{
    public override int Length => Source?.Length ?? 0;

    public override IViewModel? GetItem(int index) => Source?.GetItem(Length - 1 - index);
}

/// <summary>At most so many items, from a place on.</summary>
public sealed class CollectionRangeAdapter : CollectionAdapter
{
    [Authored]
    private int _offset;

    [Authored]
    private int _length;

    public override int Length => Math.Clamp((Source?.Length ?? 0) - _offset, 0, _length);

    public override IViewModel? GetItem(int index) => index < Length ? Source?.GetItem(_offset + index) : null;
}

/// <summary>Only the items that pass its conditions.</summary>
public sealed class CollectionFilter : CollectionAdapter
{
    private readonly List<IViewModel> _passed = [];

    [Authored]
    private ConditionsRule _rule;

    [Authored]
    private ItemCondition[] _conditions = [];

    public override int Length => _passed.Count;

    public override IViewModel GetItem(int index) => _passed[index];

    protected override bool CheckChanges()
    {
        var hadAny = _passed.Count > 0;
        _passed.Clear();
        if (Source is not { } source) return hadAny;
        for (var index = 0; index < source.Length; index++)
        {
            if (source.GetItem(index) is { } item && _rule.Passes(_conditions, condition => condition.Holds(item))) _passed.Add(item);
        }

        return true;
    }

    public sealed class ItemCondition
    {
        [Authored]
        private ItemProperty _key = new();

        [Authored]
        private Condition _condition = new();

        public bool Holds(IViewModel item) => _condition.Match(_key.Of(item));
    }
}
