/*
 * Measures the frame rate while the weapon effects of one chosen creature are spawned at a steady
 * rate. The settings column writes the rate, the lifetime and the kinds to leave out into fields
 * that RunSingle reads. RunSingle looks the creature up by name, takes its effects from WeaponFx,
 * and hands Measure one callback that spawns and one that pushes frames per second as the result.
 */
using System.Collections;
using System.Diagnostics;
using Engine;
using Tharn.Content;

namespace Client.Tools;

/// <summary>All effects of one creature's weapon together, so many times a second.</summary>
public sealed class WeaponBenchmark : BenchmarkCore
{
    /// <summary>
    /// Holds the kinds to leave out, so an empty set means that all are shown.
    /// </summary>
    private readonly HashSet<WeaponFxKind> _switchedOff = [];

    [Authored]
    private TharnDb _tharnDb = null!;

    [Authored]
    private float _killTimer = BenchmarkDefaults.FxKillTimer;

    [Authored]
    private float _fxPerSecond = BenchmarkDefaults.FxPerSecond;

    public override IEnumerable<string> ContentOptions => [.. _tharnDb.Tharns.Select(static tharn => tharn.Name)];

    public override void SetDefaultSettings()
    {
        base.SetDefaultSettings();
        _switchedOff.Clear();
        (_killTimer, _fxPerSecond) = (BenchmarkDefaults.FxKillTimer, BenchmarkDefaults.FxPerSecond);
    }

    protected override void AddControls(DElement column)
    {
        base.AddControls(column);
        column.Slider("Fx Per Sec", BenchmarkDefaults.WeaponPerSecond, 1, 100, value => _fxPerSecond = value).SnapValue(10);
        column.Slider("Kill Timer", _killTimer, 1, 3, value => _killTimer = value);
        foreach (var kind in Enum.GetValues<WeaponFxKind>())
        {
            column.Toggle(kind + "s", !_switchedOff.Contains(kind), isOn =>
            {
                if (isOn) _switchedOff.Remove(kind);
                else _switchedOff.Add(kind);
            });
        }
    }

    protected override IEnumerator RunSingle(string name)
    {
        // A name that no creature has ends the run without a result.
        if (_tharnDb.Tharns.Find(tharn => tharn.Name == name) is not { } tharn) yield break;
        // The list is fixed here, so toggles changed during a run count from the next one, while
        // both sliders act at once.
        var effects = WeaponFx.Of(tharn).Where(effect => !_switchedOff.Contains(effect.Kind)).ToList();
        var (group, due, watch) = (new SceneObject("Effects", Stage.Transform), 0f, new Stopwatch());
        yield return Measure(watch, byWatch: false, seconds =>
        {
            // The fraction left in due carries over, which keeps the rate independent of the frame
            // rate. At 50 per second, a call with 0.05 seconds adds 2.5: two rounds of all effects
            // spawn and 0.5 stays.
            for (due += seconds * _fxPerSecond; due >= 1; due--)
                foreach (var (kind, effect) in effects) WeaponFx.Spawn(effect, kind == WeaponFxKind.Bullet, group, _killTimer);
        }, frames => BenchmarkService.PushResult(new BenchmarkResult(Name, name, frames / watch.Elapsed.TotalSeconds, frames)));
        // Effects hang under this group, so those whose kill timer still runs go with it.
        group.DestroyNow();
    }
}
