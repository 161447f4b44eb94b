using System.Collections;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Keeps who takes part in a frame, in the order in which components went on.</summary>
internal sealed class StepRunner
{
    /// <summary>More than are on at once in the thick of a fight.</summary>
    private const int Room = 2048;

    private readonly List<Component?> _updates = new(Room);
    private readonly List<Component?> _lateUpdates = new(Room);
    private readonly List<Component> _waitingForStart = new(Room);
    private readonly Dictionary<Type, IList> _tracked = [];

    public void Add(Component component)
    {
        var kind = component.Class;
        if (kind.TrackedAs is { } type)
        {
            var list = TrackedList(type);
            component.TrackedSlot = list.Count;
            list.Add(component);
        }

        if (kind.HasRectChanged && component.Rect is { } rect) component.Runtime.Layout.Queue(rect);
        if (component.Is(ComponentLife.Started))
        {
            AddUpdates(component);
        }
        else if ((kind.HasStart || kind.HasUpdate || kind.HasLateUpdate) && !component.Is(ComponentLife.WaitsForStart))
        {
            component.Life |= ComponentLife.WaitsForStart;
            _waitingForStart.Add(component);
        }
    }

    public void Remove(Component component)
    {
        if (component.TrackedSlot >= 0)
        {
            var list = TrackedList(component.Class.TrackedAs!);
            var last = (Component)list[^1]!;
            list[component.TrackedSlot] = last;
            last.TrackedSlot = component.TrackedSlot;
            list.RemoveAt(list.Count - 1);
            component.TrackedSlot = -1;
        }

        if (component.UpdateSlot >= 0) _updates[component.UpdateSlot] = null;
        if (component.LateUpdateSlot >= 0) _lateUpdates[component.LateUpdateSlot] = null;
        component.UpdateSlot = component.LateUpdateSlot = -1;
    }

    public ReadOnlySpan<T> Tracked<T>() where T : Component =>
        _tracked.TryGetValue(typeof(T), out var list) ? CollectionsMarshal.AsSpan((List<T>)list) : [];

    public void RunUpdates()
    {
        for (var index = 0; index < _waitingForStart.Count; index++)
        {
            var component = _waitingForStart[index];
            component.Life &= ~ComponentLife.WaitsForStart;
            if (!component.Is(ComponentLife.On)) continue;
            component.Life |= ComponentLife.Started;
            if (component.Class.HasStart) component.Run(Step.Started);
            if (component.Is(ComponentLife.On) && component.UpdateSlot < 0 && component.LateUpdateSlot < 0) AddUpdates(component);
        }

        _waitingForStart.Clear();
        RunAll(_updates, Step.Update);
    }

    public void RunLateUpdates() => RunAll(_lateUpdates, Step.LateUpdate);

    private static void RunAll(List<Component?> components, Step step)
    {
        // Who joins during the pass waits for the next frame; who leaves is skipped and its gap closed.
        var count = components.Count;
        for (var index = 0; index < count; index++)
        {
            if (components[index] is { } component) component.Run(step);
        }

        var kept = 0;
        for (var index = 0; index < components.Count; index++)
        {
            if (components[index] is not { } component) continue;
            if (kept != index)
            {
                components[kept] = component;
                if (step == Step.Update) component.UpdateSlot = kept;
                else component.LateUpdateSlot = kept;
            }

            kept++;
        }

        components.RemoveRange(kept, components.Count - kept);
    }

    private void AddUpdates(Component component)
    {
        if (component.Class.HasUpdate)
        {
            component.UpdateSlot = _updates.Count;
            _updates.Add(component);
        }

        if (!component.Class.HasLateUpdate) return;
        component.LateUpdateSlot = _lateUpdates.Count;
        _lateUpdates.Add(component);
    }

    private IList TrackedList(Type type)
    {
        if (!_tracked.TryGetValue(type, out var list))
            _tracked[type] = list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(type), Room)!;
        return list;
    }
}
