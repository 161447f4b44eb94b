using System.Collections;
using System.Diagnostics;
using System.Numerics;
using Engine;
using Tharn.Content;

namespace Client.Tools;

/// <summary>One effect of a weapon after the other, so many times a second.</summary>
public sealed class FxBenchmark : BenchmarkCore
{
    [Authored]
    private TharnDb _tharnDb = null!;

    [Authored]
    private float _killTimer = BenchmarkDefaults.FxKillTimer;

    [Authored]
    private float _fxPerSecond = BenchmarkDefaults.FxPerSecond;

    public override IEnumerable<string> ContentOptions => _tharnDb.Tharns
        .SelectMany(static tharn => WeaponFx.Of(tharn)).Select(static effect => effect.Name).Distinct();

    public override void SetDefaultSettings()
    {
        base.SetDefaultSettings();
        (_killTimer, _fxPerSecond) = (BenchmarkDefaults.FxKillTimer, BenchmarkDefaults.FxPerSecond);
    }

    protected override void AddControls(DElement column)
    {
        base.AddControls(column);
        column.Slider("Fx Per Sec", _fxPerSecond, 1, 100, value => _fxPerSecond = value).SnapValue(10);
        column.Slider("Kill Timer", _killTimer, 1, 3, 0.1f, value => _killTimer = value);
    }

    protected override IEnumerator RunSingle(string name)
    {
        var isBullet = _tharnDb.Tharns.SelectMany(static tharn => WeaponFx.Of(tharn))
            .Any(effect => effect.Name == name && effect.Kind == WeaponFxKind.Bullet);
        var (due, last, watch) = (0f, 0.0, new Stopwatch());
        return Measure(watch, byWatch: true, _ =>
        {
            var now = watch.Elapsed.TotalSeconds;
            due += (float)(_fxPerSecond * (now - last));
            for (last = now; due >= 1; due--) WeaponFx.Spawn(name, isBullet, Stage, _killTimer);
        }, frames => BenchmarkService.PushResult(new BenchmarkResult(Name, name, frames / _benchmarkDuration, frames)));
    }
}

/// <summary>Flies as a bullet would.</summary>
public sealed class BenchmarkProjectile : Component
{
    public float moveSpeed = 25;

    protected override void OnUpdate() => Transform.Position += Vector3.UnitZ * moveSpeed * Clock.DeltaTime;
}
