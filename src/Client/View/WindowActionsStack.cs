using Engine;

namespace Client.View;

/// <summary>
/// What the back key does: it undoes what was opened last. Whoever opens something that can be closed adds an action, and takes it
/// off when it is closed in another way.
/// </summary>
public static class WindowActionsStack
{
    // The interface lives on one thread; tests run several side by side.
    [ThreadStatic]
    private static List<Action>? _buffer;

    private static List<Action> Buffer => _buffer ??= [];

    public static void AddAction(Action action) => Buffer.Add(action);

    /// <summary>Runs the newest action, which is off the stack by then.</summary>
    public static void PlayLast()
    {
        if (Buffer.Count == 0) return;
        var action = Buffer[^1];
        Buffer.RemoveAt(Buffer.Count - 1);
        action();
    }

    /// <summary>Undoes this one thing, whatever was opened since. Does nothing where that has happened.</summary>
    public static void Play(Action action)
    {
        var index = Buffer.LastIndexOf(action);
        if (index < 0) return;
        Buffer.RemoveAt(index);
        action();
    }

    public static void ClearLast()
    {
        if (Buffer.Count > 0) Buffer.RemoveAt(Buffer.Count - 1);
    }

    /// <summary>Takes the newest entry of this action off, wherever it is: popups do not always close in the order of opening.</summary>
    public static void Remove(Action action)
    {
        var index = Buffer.LastIndexOf(action);
        if (index >= 0) Buffer.RemoveAt(index);
    }

    public static void ClearAll() => Buffer.Clear();
}

/// <summary>Turns the back key into <see cref="WindowActionsStack.PlayLast"/>. It has to run before the frame driver.</summary>
public sealed class PhysicalBackButtonHandler : IUpdatable
{
    public void Update()
    {
        if (Runtime.Current.Input.WasPressed(Key.Escape)) WindowActionsStack.PlayLast();
    }

    public void OnQuit()
    {
    }

    public void OnPause(bool isPaused)
    {
    }
}
