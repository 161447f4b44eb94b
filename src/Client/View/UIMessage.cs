using Engine;

namespace Client.View;

/// <summary>What all messages of screens share: the frame in which they count.</summary>
public abstract class FrameMessage
{
    [ThreadStatic]
    private static FrameMessage? _last;

    private int _eventFrame;

    /// <summary>The player has asked for something in this frame. He hasn't if he only wants something to go.</summary>
    public static bool HasAsked => _last is { IsNew: true, IsFarewell: false };

    /// <summary>It only sends something away. What comes up then comes by itself.</summary>
    public bool IsFarewell { get; init; }

    protected bool IsNew => Runtime.Current.Clock.Frame == _eventFrame;

    /// <summary>Nobody could act on what the player did last: it counts as done now, unless it is older than the frame.</summary>
    public static void RepeatLast(int sinceFrame)
    {
        if (_last?._eventFrame >= sinceFrame) _last.Mark();
    }

    /// <summary>A movement ends after the updates, when nobody asks any more: what comes of it counts in the next frame.</summary>
    protected void Mark()
    {
        var runtime = Runtime.Current;
        (_eventFrame, _last) = (runtime.HasUpdated ? runtime.Clock.Frame + 1 : runtime.Clock.Frame, this);
    }
}

/// <summary>
/// Something that a person did on a screen, such as a press of a button. Whoever asks in the same frame hears of it, as often as
/// they ask; in the next frame it is over. Nobody has to register or to clear anything.
/// </summary>
public sealed class UIMessage : FrameMessage
{
    public void Set() => Mark();

    public bool TryGet() => IsNew;
}

/// <summary>A <see cref="UIMessage"/> with a value. It means something only after a true answer.</summary>
public sealed class UIMessage<T1> : FrameMessage
{
    private T1 _value1 = default!;

    public void Set(T1 value1)
    {
        Mark();
        _value1 = value1;
    }

    public bool TryGet(out T1 value1)
    {
        value1 = _value1;
        return IsNew;
    }
}

/// <summary>A <see cref="UIMessage"/> with two values.</summary>
public sealed class UIMessage<T1, T2> : FrameMessage
{
    private T1 _value1 = default!;
    private T2 _value2 = default!;

    public void Set(T1 value1, T2 value2)
    {
        Mark();
        (_value1, _value2) = (value1, value2);
    }

    public bool TryGet(out T1 value1, out T2 value2)
    {
        (value1, value2) = (_value1, _value2);
        return IsNew;
    }
}

/// <summary>A <see cref="UIMessage"/> with three values.</summary>
public sealed class UIMessage<T1, T2, T3> : FrameMessage
{
    private T1 _value1 = default!;
    private T2 _value2 = default!;
    private T3 _value3 = default!;

    public void Set(T1 value1, T2 value2, T3 value3)
    {
        Mark();
        (_value1, _value2, _value3) = (value1, value2, value3);
    }

    public bool TryGet(out T1 value1, out T2 value2, out T3 value3)
    {
        (value1, value2, value3) = (_value1, _value2, _value3);
        return IsNew;
    }
}

/// <summary>A <see cref="UIMessage"/> with four values.</summary>
public sealed class UIMessage<T1, T2, T3, T4> : FrameMessage
{
    private T1 _value1 = default!;
    private T2 _value2 = default!;
    private T3 _value3 = default!;
    private T4 _value4 = default!;

    public void Set(T1 value1, T2 value2, T3 value3, T4 value4)
    {
        Mark();
        (_value1, _value2, _value3, _value4) = (value1, value2, value3, value4);
    }

    public bool TryGet(out T1 value1, out T2 value2, out T3 value3, out T4 value4)
    {
        (value1, value2, value3, value4) = (_value1, _value2, _value3, _value4);
        return IsNew;
    }
}
