/*
 * Pins down the rules by which reactive properties tell their watchers, above all when a watcher
 * interferes while it is being told. The constructor instantiates a bare view model with a
 * property of several types, and the tests write down in _told who was called and in which order.
 * Several tests dispose subscriptions or destroy the model from inside a callback, and then check
 * that what has ended refuses new watchers.
 */
using Client.Testing;
using Engine;
using ReactiveBindings;

namespace Client.Tests.Binding;

/// <summary>Who is told of a change, when, and in which order.</summary>
public sealed class PropertyTests : IDisposable
{
    private readonly ScreenFixture _fixture = new();
    private readonly List<string> _told = [];
    /// <summary>
    /// Gathers subscriptions that should last as long as the test. It is disposed before the
    /// fixture, so that they end first.
    /// </summary>
    private readonly DisposableCollection _lifetime = new();
    private readonly ViewModel _model;

    public PropertyTests()
    {
        var files = new TextSource
        {
            ["model.prefab"] = """{ "components": [{ "type": "ViewModel", "_table": { "a": "String", "b": "Boolean", "e": "Event", "c": "Integer", "l": { "item": { "n": "Integer" } }, "d": "Boolean" } }] }""",
        };
        _model = new ContentLibrary(_fixture.Types, files).Load<SceneObject>("model.prefab").Instantiate().GetComponent<ViewModel>()!;
    }

    public void Dispose()
    {
        _lifetime.Dispose();
        _fixture.Dispose();
    }

    [Fact]
    public void HeldBackChangesAreToldOnceAndByType()
    {
        // Subscribed in the order l, a, c, d, which differs from the order expected below. The
        // outcome can't come from the order of subscribing.
        foreach (var (name, property) in new (string, IReactive)[]
                 {
                     ("l", _model.GetMutableCollection("l")), ("a", _model.GetString("a")), ("c", _model.GetInteger("c")),
                     ("d", _model.GetBoolean("d")),
                 })
        {
            _lifetime.Retain(property.Subscribe(() => _told.Add(name)));
        }

        // Until the lock is disposed, changes are only kept. The integer is set to 1 and then 2
        // but told once.
        using (_model.Lock())
        {
            _model.GetString("a").Value = "x";
            _model.GetMutableCollection("l").Fill(1, static (_, _) => { });
            (_model.GetInteger("c").Value, _model.GetInteger("c").Value) = (1, 2);
            _model.GetBoolean("d").Value = true;
            Assert.Empty(_told);
        }

        // Booleans come first, then integers, strings and collections, although the string was
        // changed first.
        Assert.Equal(["d", "c", "a", "l"], _told);
        // The integer is 2 already, and an equal value tells nobody: the count stays at 4.
        _model.GetInteger("c").Value = 2;
        Assert.Equal(4, _told.Count);
    }

    [Fact]
    public void WatchersMayComeAndGoWhileOneIsTold()
    {
        var fired = _model.GetEvent("e");
        // Declared before the first watcher, whose callback needs it, and set only after that
        // watcher has subscribed.
        IDisposable? second = null;
        var isFirst = true;
        _lifetime.Retain(fired.Subscribe(() =>
        {
            _told.Add("first");
            // Only the first round changes the watchers; otherwise the second would add another
            // "late".
            if (!isFirst) return;
            isFirst = false;
            second!.Dispose();
            _lifetime.Retain(fired.Subscribe(() => _told.Add("late")));
        }));
        second = fired.Subscribe(() => _told.Add("second"));
        fired.Dispatch();
        fired.Dispatch();
        // "second" was removed before its turn and is never told. "late" joined during the first
        // round and is told in that same round.
        Assert.Equal(["first", "late", "first", "late"], _told);
    }

    [Fact]
    public void AWatcherMayEndWhatItWatches()
    {
        var fired = _model.GetEvent("e");
        fired.Subscribe(() =>
        {
            _told.Add("first");
            // The event goes down with its object while it is being dispatched, and the remaining
            // watcher must not be called any more.
            _model.SceneObject.DestroyNow();
        });
        fired.Subscribe(() => _told.Add("second"));
        fired.Dispatch();
        Assert.Equal(["first"], _told);
    }

    [Fact]
    public void AWatcherCantChangeWhatItIsToldOf()
    {
        var number = _model.GetInteger("c");
        // The watcher writes to the property that is telling it, and the exception comes out of
        // the outer assignment.
        using (number.Subscribe(value => number.Value = value + 1)) Assert.Throws<InvalidOperationException>(() => number.Value = 5);
        // Once that watcher is gone the property must work again; the failed round may not leave
        // it refusing changes.
        number.Value = 7;
        Assert.Equal(7, number.Value);
    }

    /// <summary>As a screen that closes itself when its list has changed.</summary>
    [Fact]
    public void AWatcherMayEndTheListThatItWatchesAndAllElseEndsWithIt()
    {
        var (list, number) = (_model.GetMutableCollection("l"), _model.GetInteger("c"));
        IDisposable? token = null;
        // The watcher first ends its own subscription and then the whole model, all while Fill is
        // still telling. Afterwards the list is empty and other properties of the model refuse
        // watchers.
        token = list.Subscribe(() =>
        {
            token!.Dispose();
            _model.SceneObject.DestroyNow();
        });
        list.Fill(2, static (_, _) => { });
        Assert.Equal(0, list.Length);
        Assert.Throws<InvalidOperationException>(() => number.Subscribe(() => { }));
        Assert.Empty(_fixture.Errors);
    }

    [Fact]
    public void ARemovedItemLivesUntilEverybodyHasSeenTheNewList()
    {
        var list = _model.GetMutableCollection("l");
        list.Fill(2, static (item, index) => item.GetInteger("n").Value = index);
        var number = list.GetItem(0)!.GetInteger("n");
        var token = number.Subscribe(() => _told.Add("n"));
        // The list's watcher lets go of the item when it hears of the new list, as a view would.
        // This must not be too late.
        _lifetime.Retain(list.Subscribe(() => token!.Dispose()));
        list.Remove(0, 1);
        // Item 0 is out of the list, but Notify has not been called, so its watcher still hears
        // the 8. That is the one entry in _told.
        number.Value = 8;
        list.Notify();
        // Its watcher is gone now, so the 9 is told to nobody. The write itself does no harm, but
        // a new subscription is refused.
        number.Value = 9;
        Assert.Equal((1, 1, 1), (list.Length, list.GetItem(0)!.GetInteger("n").Value, _told.Count));
        Assert.Throws<InvalidOperationException>(() => number.Subscribe(() => { }));
        Assert.Empty(_fixture.Errors);
    }

    /// <summary>
    /// "a" exists, but as a String. The type is part of the search, and the message gives both name
    /// and type.
    /// </summary>
    [Fact]
    public void AMissingPropertyIsNamed() =>
        Assert.Equal("Property 'a' of type Integer not found",
            Assert.Throws<BindingNotFoundException>(() => _model.GetInteger("a")).Message);
}
