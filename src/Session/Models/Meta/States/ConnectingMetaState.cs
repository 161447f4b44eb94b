using Session.Analytics;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>Tries to reach the backend, every few seconds, for as long as it takes.</summary>
public sealed class ConnectingMetaState(MetaModel model) : MetaModelStateBase(model)
{
    /// <summary>Seconds from the start of one attempt to the next.</summary>
    private const double ReconnectDelay = 3;

    /// <summary>An attempt that takes so many seconds more is reported, and goes on.</summary>
    private const double ReconnectTaskFreezed = 12;

    private const int AttemptsByProxy = 3;

    private double _nextReconnectTime = model.Services.Time.UnscaledTime;
    private Task<bool> _connectionTask = Task.FromResult(false);
    private int _connectionAttempt;
    private bool _taskFreezeSentFlag;

    public override MetaState State => MetaState.Connecting;

    public override void Update(TimeData timeData)
    {
        var now = Services.Time.UnscaledTime;
        if (!_connectionTask.IsCompleted)
        {
            if (_taskFreezeSentFlag || now <= _nextReconnectTime + ReconnectTaskFreezed) return;
            _taskFreezeSentFlag = true;
            Fail("Freeze");
        }
        else if (_connectionTask.Result)
        {
            Services.Report(AppLaunchFunnelEvent.Connected);
            SetNewState(new CatalogReceivingMetaState(Model));
        }
        else if (_nextReconnectTime < now)
        {
            Services.Report(AppLaunchFunnelEvent.Connecting);
            (_nextReconnectTime, _taskFreezeSentFlag) = (now + ReconnectDelay, false);
            _connectionTask = Connect();
        }
    }

    private async Task<bool> Connect()
    {
        _connectionAttempt++;
        var started = Services.Time.ElapsedMilliseconds;
        try
        {
            await Services.Context.ConnectAsync();
            Services.Analytics?.SendEvent("connection_to_meta_success", new Dictionary<string, object>
            {
                ["attempt"] = _connectionAttempt, ["connection_duration_ms"] = Services.Time.ElapsedMilliseconds - started,
            });
            return true;
        }
        catch (Exception exception)
        {
            Log.Warning($"The backend can't be reached: {exception.Message}");
            Fail(exception.GetType().FullName!, ("message", exception.Message),
                ("connection_duration_ms", Services.Time.ElapsedMilliseconds - started));
            // From here on without the proxy.
            if (_connectionAttempt == AttemptsByProxy)
            {
                Services.Context.SetProxyAddress("", 0);
                Services.Context.Initialize();
            }

            return false;
        }
    }

    private void Fail(string type, params ReadOnlySpan<(string Name, object Value)> details)
    {
        var figures = new Dictionary<string, object> { ["type"] = type, ["attempt"] = _connectionAttempt };
        foreach (var (name, value) in details) figures[name] = value;
        Services.Analytics?.SendEvent("connection_to_meta_error", figures, flush: true);
    }
}
