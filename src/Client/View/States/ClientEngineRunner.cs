using System.Diagnostics;
using Client.Profiling;
using Client.Quality;
using Client.Startup;
using Engine;
using Session.Models;
using Tharn.Net.Gameplay;

namespace Client.View;

/// <summary>
/// Drives the client, one step a frame: clock, the view state's commands, the model, the view state's screens. It starts by itself
/// and stays until it is disposed of or the program ends.
/// </summary>
public sealed class ClientEngineRunner : IUpdatable, IDisposable
{
    private const int FreezeMilliseconds = 1000;
    private const int FreezeCheckMilliseconds = 100;

    private readonly ApplicationView _view;
    private readonly GenericContext.State<ApplicationModelState> _model;
    private readonly UpdateEntrance _updater;
    private readonly ITimeService _time;
    private readonly QualityService? _qualityService;
    private readonly AnrDetector _anrDetector;

    public ClientEngineRunner(
        ApplicationView view, GenericContext.State<ApplicationModelState> model, ITimeService time, IAnalyticsService? analyticsService,
        PhysicalBackButtonHandler backButton, QualityService? qualityService)
    {
        (_view, _model, _time, _qualityService) = (view, model, time, qualityService);
        var updater = new SceneObject("UPDATER");
        updater.KeepAcrossScenes();
        _updater = updater.AddComponent<UpdateEntrance>();
        // The back key first: what it closes is known before the view state asks.
        _updater.Updatables.Add(backButton);
        _updater.Updatables.Add(this);
        _anrDetector = new AnrDetector(analyticsService, FreezeMilliseconds, FreezeCheckMilliseconds);
        AnrProfiler.Watcher = _anrDetector.Update;
    }

    /// <summary>Milliseconds that the model's last step took.</summary>
    public double ModelTime { get; private set; }

    public void Update()
    {
        AnrProfiler.Sample("update_enter");
        _time.UpdateCurrentTime();
        AnrProfiler.Sample("pre_model_update");
        using (GameProfiler.Measure("Commands")) _view.Execute.OnPreModelUpdate(_model.Execute, _model.Execute);
        AnrProfiler.Sample("model_update");
        var time = TimeData.Of(_time);
        _qualityService?.Update(time);
        var started = Stopwatch.GetTimestamp();
        using (GameProfiler.Measure("Model")) _model.Execute.Update(time);
        ModelTime = Stopwatch.GetElapsedTime(started).TotalMilliseconds;
        AnrProfiler.Sample("post_model_update");
        using (GameProfiler.Measure("Screens")) _view.Execute.OnPostModelUpdate(_model.Execute);
        AnrProfiler.Sample("update_exit");
    }

    public void OnPause(bool isPaused)
    {
        _view.Execute.OnPause(isPaused, _model.Execute.State, _model.Execute.GameId);
        _anrDetector.Pause(isPaused);
    }

    public void OnQuit()
    {
        _view.Execute.OnQuit(_model.Execute.State, _model.Execute.GameId);
        _model.Execute.Dispose();
        _view.Execute.Dispose();
        EndWatch();
    }

    public void Dispose()
    {
        EndWatch();
        if (!_updater.IsDestroyed) _updater.SceneObject.DestroyNow();
    }

    private void EndWatch()
    {
        _anrDetector.Dispose();
        // A later client may have set its own.
        if (AnrProfiler.Watcher?.Target == _anrDetector) AnrProfiler.Watcher = null;
    }
}
