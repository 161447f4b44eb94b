using Nexarch.Domain.Events;

namespace Nexarch.Domain.Model;

/// <summary>
/// Everything that some rules have ever looked at, for whichever player: it only grows, so what is not in it did not matter to any earlier
/// run. Attributes are known by their paths, whatever they belong to; money, items and tasks always count.
/// </summary>
public sealed class ObservedThings
{
    /// <summary>Who looks at more than that looks at everything.</summary>
    private const int Limit = 5000;

    private volatile HashSet<object> _things = [];

    public void Add(object thing)
    {
        if (_things.Contains(thing) || _things.Count >= Limit) return;

        lock (this)
        {
            _things = [.. _things, thing];
        }
    }

    public bool IsChangedBy(IEvent change) => _things.Count >= Limit || change switch
    {
        BundleValueChanged value => _things.Contains(value.Path) || _things.Contains(typeof(BundleValueChanged)),
        BundleValueRemoved value => _things.Contains(value.Path) || _things.Contains(typeof(BundleValueChanged)),
        NameChanged or LocaleChanged or NewLogin => _things.Contains(change.GetType()),
        _ => true,
    };
}
