using Engine;

namespace ReactiveBindings;

/// <summary>Makes an event of the view model happen, for whatever a template wires to it.</summary>
public sealed class DispatchEventCommand : Component, IHoldsBindings
{
    [Authored]
    private EventBinding _target = new();

    public void Dispatch() => _target.BoundEvent?.Dispatch();
}

/// <summary>A click on the button beside it makes an event of the view model happen.</summary>
public sealed class ButtonCommand : Component, IHoldsBindings
{
    [Authored]
    private EventBinding _target = new();

    private Subscription _subscription;

    public void Dispatch() => _target.BoundEvent?.Dispatch();

    protected override void OnEnabled() => _subscription.Retain(GetComponent<Button>()?.Clicked.Subscribe(Dispatch));

    protected override void OnDisabled() => _subscription.Release();
}

/// <summary>Each change of one property makes an event happen.</summary>
public sealed class RedirectEventCommand : Component, ISubscriber, IHoldsBindings
{
    [Authored]
    private Binding _source = new();

    [Authored]
    private EventBinding _target = new();

    private Subscription _subscription;

    public void OnChanged() => _target.BoundEvent?.Dispatch();

    protected override void OnEnabled()
    {
        var (source, target) = (_source.LookupProperty(), _target.LookupProperty());
        // One that is its own target would call itself for ever.
        if (source is not null && target is not null && source != target) _subscription.Retain(source.Subscribe(this));
    }

    protected override void OnDisabled() => _subscription.Release();
}
