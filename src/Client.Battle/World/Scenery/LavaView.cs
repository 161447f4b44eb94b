using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>
/// Lets flares rise on a surface of lava, and tells its shader where they are. When the lava begins to sink, no more come, and after a
/// while it goes out.
/// </summary>
public sealed class LavaView : Component
{
    private const int MaxFlareAmount = 4;

    private static readonly int FlarePositionId = NameId.Of("_rndFlarePos");
    private static readonly int FlareRadiusId = NameId.Of("_flareRadius");
    private static readonly int FlareAmountId = NameId.Of("_flareAmount");

    private readonly Stack<LavaFluidView> _flarePull = new(MaxFlareAmount);
    private readonly Flare[] _flares = new Flare[MaxFlareAmount];
    private readonly Vector4[] _lavaFlarePosition = new Vector4[MaxFlareAmount];
    private readonly float[] _lavaFlareRadius = [10, 10, 10, 10];
    private readonly SeededRandom _random = new(0);
    private int _flareAmount;
    private float _spawnTimer;
    private float _disableTimer = 30;
    private Vector3 _startPosition;

    [NotAuthored]
    public bool FlameGenerationEnable = true;

    [Authored]
    private SceneObject? _flarePrefab = null;

    [Authored]
    private Transform[] _flareSpawns = [];

    [Authored]
    private Vector2 _spawnDelayLimits = Vector2.One;

    [Authored]
    private float _flareRadiusDefault = 1;

    [Authored]
    private Vector2 _flareRadiusLimits = Vector2.One;

    [Authored]
    private Renderer? _LavaRenderer = null;

    [Authored]
    private Renderer? _LavaRendererBorder = null;

    [Authored]
    private Curve _LavaAnimationAlpha = Curve.Constant(0);

    [Authored]
    private Curve[] _LavaAnimationsRadius = [];

    protected override void OnStarted()
    {
        _startPosition = Transform.Position;
        for (var index = 0; index < MaxFlareAmount && _flarePrefab is not null; index++)
        {
            var flare = _flarePrefab.Instantiate(Transform);
            flare.Active = false;
            if (flare.GetComponent<LavaFluidView>() is { } view) _flarePull.Push(view);
        }

        TellShaders();
    }

    protected override void OnUpdate()
    {
        AnrProfiler.Sample("lava_enter");
        Step(Clock.DeltaTime);
        AnrProfiler.Sample("lava_exit");
    }

    private void Step(float seconds)
    {
        if (_spawnTimer <= 0 && FlameGenerationEnable)
        {
            AddFlare();
            _spawnTimer = _random.Range(_spawnDelayLimits.X, _spawnDelayLimits.Y);
        }
        else
        {
            _spawnTimer -= seconds;
        }

        for (var index = 0; index < _flareAmount; index++) Burn(index, seconds);
        for (var index = _flareAmount - 1; index >= 0; index--)
        {
            if (_flares[index].TimeLeft <= 0) RemoveFlare(index);
        }

        TellShaders();
        FlameGenerationEnable = Transform.Position.Y == _startPosition.Y;
        if (FlameGenerationEnable) return;
        _disableTimer -= seconds;
        if (_disableTimer <= 0) SceneObject.Active = false;
    }

    private void Burn(int index, float seconds)
    {
        ref var flare = ref _flares[index];
        var radius = _LavaAnimationsRadius[flare.Variant];
        flare.TimeLeft -= seconds;
        var age = radius.LastTime - flare.TimeLeft;
        var alpha = _LavaAnimationAlpha.Evaluate(age);
        // It stays in its place until its time is over.
        if (alpha <= 0) flare.View.SceneObject.Active = false;
        if (flare.TimeLeft <= 0) return;
        flare.View.SetFlareAlpha(2 * alpha);
        _lavaFlareRadius[index] = radius.Evaluate(age) * flare.MaxRadius;
    }

    /// <summary>The last place and the last curve are never drawn, where there are more.</summary>
    private void AddFlare()
    {
        if (_flareSpawns.Length == 0 || _LavaAnimationsRadius.Length == 0 || !_flarePull.TryPop(out var view)) return;
        _random.Seed(Clock.Frame);
        view.Transform.Position = _flareSpawns[_random.Range(0, Math.Max(_flareSpawns.Length - 1, 1))].Position;
        var factor = _random.Range(_flareRadiusLimits.X, _flareRadiusLimits.Y);
        view.SetFlareBornTimeRadius((float)Clock.TimeSinceSceneLoad, factor * _flareRadiusDefault);
        var variant = _random.Range(0, Math.Max(_LavaAnimationsRadius.Length - 1, 1));
        _flares[_flareAmount] = new Flare(view, factor * 25, variant, _LavaAnimationsRadius[variant].LastTime);
        _lavaFlarePosition[_flareAmount] = new Vector4(view.Transform.Position, 0);
        _lavaFlareRadius[_flareAmount++] = 0;
        view.SceneObject.Active = true;
    }

    private void RemoveFlare(int index)
    {
        var view = _flares[index].View;
        view.SceneObject.Active = false;
        _flarePull.Push(view);
        _flareAmount--;
        for (; index < _flareAmount; index++)
        {
            (_flares[index], _lavaFlarePosition[index], _lavaFlareRadius[index]) = (
                _flares[index + 1], _lavaFlarePosition[index + 1], _lavaFlareRadius[index + 1]);
        }

        (_flares[index], _lavaFlarePosition[index], _lavaFlareRadius[index]) = (default, default, 0);
    }

    private void TellShaders()
    {
        TellShader(_LavaRenderer);
        TellShader(_LavaRendererBorder);
    }

    private void TellShader(Renderer? renderer)
    {
        if (renderer?.Material?.Properties is not { } properties) return;
        properties.SetInt(FlareAmountId, _flareAmount);
        properties.SetFloatArray(FlareRadiusId, _lavaFlareRadius);
        properties.SetVectorArray(FlarePositionId, _lavaFlarePosition);
    }

    private record struct Flare(LavaFluidView View, float MaxRadius, int Variant, float TimeLeft);
}
