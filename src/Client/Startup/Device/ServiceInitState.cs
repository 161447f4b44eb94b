using Engine;
using Tharn.Common.Logger;
using Tharn.Startup;

namespace Client.Startup;

/// <summary>Starts one service of the device and waits for it. One that fails is passed over: the game is to be played all the same.</summary>
/// <param name="name">What the statistics call it; null for a service that tells them more itself.</param>
/// <param name="start">Limits by itself how long it waits for others.</param>
public sealed class ServiceInitState(string? name, Func<Task> start, IStateAnalysis? analytics) : InitModelStateBase
{
    private static readonly Dictionary<string, string> NoParameters = [];

    public override InitState State => InitState.InProgress;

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

        if (name is not null) analytics?.SendEvent(name, NoParameters, flush: false);
        IsComplete = true;
    }
}
