using Client.Testing;
using Engine;
using VX.NativeServices;

namespace Device.Tests;

/// <summary>A device whose calls are written down, and a person who answers from a script.</summary>
public abstract class DeviceFixture : IDisposable
{
    private protected DeviceFixture(params int[] buttons)
    {
        Runtime = new Runtime();
        Bridge = new LocalBridge(Runtime.MainThread);
        Calls = new RecordedBridge(Bridge);
        Services = new JniDispatcher(Calls);
        Sheet = new ScriptedSheet(buttons);
        LocalServices.AddTo(Bridge, Sheet, Runtime, null, key => key);
    }

    private protected Runtime Runtime { get; }

    private protected LocalBridge Bridge { get; }

    private protected RecordedBridge Calls { get; }

    private protected JniDispatcher Services { get; }

    private protected ScriptedSheet Sheet { get; }

    public void Dispose()
    {
        Services.Dispose();
        Bridge.Dispose();
        Runtime.Dispose();
        GC.SuppressFinalize(this);
    }

    private protected void Until(Func<bool> isDone)
    {
        for (var frame = 0; !isDone(); frame++)
        {
            Assert.True(frame < 1000, "Waited in vain.");
            Runtime.Step(0.01);
            Thread.Sleep(1);
        }
    }
}
