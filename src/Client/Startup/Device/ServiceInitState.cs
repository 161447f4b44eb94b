using Tharn.Common.Logger;
using Tharn.Startup;

namespace Client.Startup;

/// <summary>
/// Starts one service of the device and waits for it. One that fails is passed over: the game is to be played all the same.
/// </summary>
/// <param name="name">For the log.</param>
/// <param name="start">Limits by itself how long it waits for others.</param>
public sealed class ServiceInitState(string name, Func<Task> start) : InitModelStateBase
{
    public override InitState State => InitState.InProgress;

    public override string ToString() => name;

    public override void Initialize() => _ = Run();

    private async Task Run()
    {
        try
        {
            await start();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }

        IsComplete = true;
    }
}
