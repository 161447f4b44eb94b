using System.Numerics;

namespace Engine;

/// <summary>What a pointer did. The same object lives from press to release; read it, don't keep it.</summary>
public sealed class PointerEvent
{
    /// <summary>The finger; the left mouse button is finger 0.</summary>
    public int PointerId { get; internal set; }

    /// <summary>Screen pixels from the lower left corner.</summary>
    public Vector2 Position { get; internal set; }

    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    public Vector2 Wheel { get; internal set; }

    /// <summary>The topmost object under the pointer.</summary>
    public SceneObject? HitObject { get; internal set; }

    public bool IsDragging { get; internal set; }
}

/// <summary>Implement these on a component; it hears what happens on its object and on those below that don't listen themselves.</summary>
public interface IPointerDown
{
    void OnPointerDown(PointerEvent pointer);
}

public interface IPointerUp
{
    /// <summary>Comes to whoever heard the press, wherever the pointer is by then.</summary>
    void OnPointerUp(PointerEvent pointer);
}

public interface IPointerClick
{
    void OnPointerClick(PointerEvent pointer);
}

public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}

public interface IBeginDrag
{
    void OnBeginDrag(PointerEvent pointer);
}

public interface IDrag
{
    void OnDrag(PointerEvent pointer);
}

public interface IEndDrag
{
    void OnEndDrag(PointerEvent pointer);
}

public interface IWheel
{
    void OnWheel(PointerEvent pointer);
}

/// <summary>Hears that its object became the selected one; only one is at a time.</summary>
public interface ISelect
{
    void OnSelect();
}

public interface IDeselect
{
    void OnDeselect();
}
