namespace Engine;

/// <summary>A long-lived object that works each frame without being a component. Put it into an <see cref="UpdateEntrance"/>.</summary>
public interface IUpdatable
{
    void Update();

    void OnQuit();

    void OnPause(bool isPaused);
}

/// <summary>
/// Passes the frame on to long-lived objects, in the order in which they were added. Nothing is ever taken off, and one that fails
/// keeps no other from its turn.
/// </summary>
public sealed class UpdateEntrance : Component
{
    public readonly List<IUpdatable> Updatables = [];

    protected override void OnUpdate() => Tell(static updatable => updatable.Update());

    protected override void OnApplicationPause(bool isPaused)
    {
        if (isPaused) Tell(static updatable => updatable.OnPause(true));
        else Tell(static updatable => updatable.OnPause(false));
    }

    protected override void OnApplicationQuit()
    {
        Tell(static updatable => updatable.OnQuit());
        EngineLog.Close();
    }

    private void Tell(Action<IUpdatable> what)
    {
        // Who joins during the pass starts in the next frame.
        var count = Updatables.Count;
        for (var index = 0; index < count; index++)
        {
            try
            {
                what(Updatables[index]);
            }
            catch (Exception exception)
            {
                EngineLog.Report(exception);
            }
        }
    }
}
