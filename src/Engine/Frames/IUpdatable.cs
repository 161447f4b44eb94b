namespace Engine;

/// <summary>A long-lived object that works each frame without being a component. Put it into an <see cref="UpdateEntrance"/>.</summary>
public interface IUpdatable
{
    void Update();

    void OnQuit();

    void OnPause(bool isPaused);
}

/// <summary>Passes the frame on to long-lived objects, in the order in which they were added. Nothing is ever taken off.</summary>
public sealed class UpdateEntrance : Component
{
    public readonly List<IUpdatable> Updatables = [];

    protected override void OnUpdate()
    {
        // Who joins during the pass starts in the next frame.
        var count = Updatables.Count;
        for (var index = 0; index < count; index++)
        {
            try
            {
                Updatables[index].Update();
            }
            catch (Exception exception)
            {
                EngineLog.Report(exception);
            }
        }
    }

    protected override void OnApplicationPause(bool isPaused)
    {
        for (var index = 0; index < Updatables.Count; index++) Updatables[index].OnPause(isPaused);
    }

    protected override void OnApplicationQuit()
    {
        for (var index = 0; index < Updatables.Count; index++) Updatables[index].OnQuit();
        EngineLog.Close();
    }
}
