/*
 * Builds a complete local device for each test and takes it down afterwards. Calls from the
 * services run through the dispatcher into a recorder, which wraps the bridge where the local
 * implementations are registered. Tests read the record, the scripted sheet or the machine, and
 * use Until to let frames pass while they wait.
 */
using System.Runtime.CompilerServices;
using Client.Testing;
using Engine;
using VX.NativeServices;

namespace Device.Tests;

/// <summary>A device whose calls are written down, and a person who answers from a script.</summary>
public abstract class DeviceFixture : IDisposable
{
    private readonly LocalNotifications _notifications;
    private readonly LocalEvents _events = new(null);

    private protected DeviceFixture(params int[] buttons)
    {
        Runtime = new Runtime();
        Bridge = new LocalBridge(Runtime.MainThread);
        // Only what goes through this wrapper is recorded, so the dispatcher gets Calls and not
        // Bridge.
        Calls = new RecordedBridge(Bridge);
        Services = new JniDispatcher(Calls);
        Sheet = new ScriptedSheet(buttons);
        LocalServices.AddTo(Bridge, Sheet, Runtime, null, key => key);
        Machine = new LocalDevice(Bridge, Runtime, Sheet, key => key);
        _notifications = new LocalNotifications(Bridge, Machine, Runtime.Preferences);
        LocalAnalytics.AddTo(Bridge, _events, () => "key", null);
        Platform = new PlatformManagement(Services, Runtime);
    }

    private protected Runtime Runtime { get; }

    private protected LocalBridge Bridge { get; }

    private protected RecordedBridge Calls { get; }

    private protected JniDispatcher Services { get; }

    private protected ScriptedSheet Sheet { get; }

    private protected LocalDevice Machine { get; }

    private protected PlatformManagement Platform { get; }

    public void Dispose()
    {
        _notifications.Dispose();
        Machine.Dispose();
        _events.Dispose();
        Services.Dispose();
        Bridge.Dispose();
        // The runtime goes last, because the bridge was built on its main thread.
        Runtime.Dispose();
    }

    /// <summary>
    /// Steps the runtime by 0.01 while waiting. The compiler fills in the awaited condition's
    /// source text, which names the wait.
    /// </summary>
    private protected void Until(Func<bool> isDone, [CallerArgumentExpression(nameof(isDone))] string awaited = "") =>
        Waiting.Until(isDone, () => Runtime.Step(0.01), awaited);
}
