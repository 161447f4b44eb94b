/*
 * Drives flares on lava and a ring sector on the ground by writing shader properties. LavaView
 * fills a stack with inactive flares at its start; each update takes one out when the delay is
 * over, ages the burning ones, puts the finished ones back and then tells both lava renderers.
 * LavaFluidView belongs to one such flare and is told its birth values first and its alpha
 * afterwards. SectorProgressView works apart from these two and hands one property set of its own
 * to its renderers.
 */
using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>
/// Lets flares rise on a surface of lava, and tells its shader where they are. When the lava begins to sink, no more come, and after a
/// while it goes out.
/// </summary>
public sealed class LavaView : Component
{
    /// <summary>
    /// Sizes the stack and the arrays. The radius array is written out with four values, so it has
    /// to change together with this number.
    /// </summary>
    private const int MaxFlareAmount = 4;

    private static readonly int FlarePositionId = NameId.Of("_rndFlarePos");
    private static readonly int FlareRadiusId = NameId.Of("_flareRadius");
    private static readonly int FlareAmountId = NameId.Of("_flareAmount");

    private readonly Stack<LavaFluidView> _flarePull = new(MaxFlareAmount);
    /// <summary>
    /// The first _flareAmount entries are burning, without gaps. The position and radius arrays use
    /// the same index, so the three must be moved together.
    /// </summary>
    private readonly Flare[] _flares = new Flare[MaxFlareAmount];
    private readonly Vector4[] _lavaFlarePosition = new Vector4[MaxFlareAmount];
    private readonly float[] _lavaFlareRadius = [10, 10, 10, 10];
    private int _flareAmount;
    private float _spawnTimer;
    /// <summary>
    /// Seconds that the lava may spend away from its start height. Coming back stops the countdown
    /// but does not refill it.
    /// </summary>
    private float _disableTimer = 30;
    private Vector3 _startPosition;

    /// <summary>
    /// Worked out anew at the end of each update, so a value set from outside lasts only until
    /// then.
    /// </summary>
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

    /// <summary>
    /// Without a prefab the stack stays empty and no flare ever rises. A copy that has no
    /// LavaFluidView stays inactive and is not used.
    /// </summary>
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
        var seconds = Clock.DeltaTime;
        // While generation is off the timer runs on below zero, so a flare is tried at once when
        // the lava is back at its height.
        if (_spawnTimer <= 0 && FlameGenerationEnable)
        {
            var random = AddFlare();
            // A delay is drawn even if no flare could be added. Limits of 1 and 3 with a draw of
            // 0.5 give 2 seconds.
            _spawnTimer = float.Lerp(_spawnDelayLimits.X, _spawnDelayLimits.Y, random.NextSingle());
        }
        else
        {
            _spawnTimer -= seconds;
        }

        for (var index = 0; index < _flareAmount; index++) Burn(index, seconds);
        // Backwards, because removing an entry moves the later ones down; those have been checked
        // by then.
        for (var index = _flareAmount - 1; index >= 0; index--)
        {
            if (_flares[index].TimeLeft <= 0) RemoveFlare(index);
        }

        TellShaders();
        // An exact comparison: the slightest change of height stops new flares. Those that burn
        // are still aged above, before the early return.
        FlameGenerationEnable = Transform.Position.Y == _startPosition.Y;
        if (FlameGenerationEnable) return;
        _disableTimer -= seconds;
        if (_disableTimer <= 0) SceneObject.Active = false;
    }

    /// <summary>
    /// Ages one flare and works out its alpha and radius. Time left starts at the last time of its
    /// radius curve, so the age runs up from 0: a curve of 3 seconds with 2 left is read at 1.
    /// </summary>
    private void Burn(int index, float seconds)
    {
        ref var flare = ref _flares[index];
        var radius = _LavaAnimationsRadius[flare.Variant];
        flare.TimeLeft -= seconds;
        var age = radius.LastTime - flare.TimeLeft;
        var alpha = _LavaAnimationAlpha.Evaluate(age);
        // It stays in its place until its time is over.
        if (alpha <= 0) flare.View.SceneObject.Active = false;
        // The old radius may stay here, because OnUpdate removes the entry before the shaders are
        // told.
        if (flare.TimeLeft <= 0) return;
        flare.View.SetFlareAlpha(2 * alpha);
        _lavaFlareRadius[index] = radius.Evaluate(age) * flare.MaxRadius;
    }

    /// <summary>Answers the chance that the flare was drawn with. The last place and the last curve are never drawn, where there are more.</summary>
    private Random AddFlare()
    {
        // With no place, no curve or no free flare, the shared random source is answered, so that
        // the caller can still draw its delay.
        if (_flareSpawns.Length == 0 || _LavaAnimationsRadius.Length == 0 || !_flarePull.TryPop(out var view)) return Runtime.Random;
        // Seeded with the frame number, so the order of draws decides the result: place, size,
        // curve, and last the delay in OnUpdate. A draw put in between changes the later ones.
        var random = new Random(Clock.Frame);
        // The place must be set before SetFlareBornTimeRadius, which copies it into the shader's
        // center.
        view.Transform.Position = _flareSpawns[random.Next(Math.Max(_flareSpawns.Length - 1, 1))].Position;
        var factor = float.Lerp(_flareRadiusLimits.X, _flareRadiusLimits.Y, random.NextSingle());
        view.SetFlareBornTimeRadius((float)Clock.TimeSinceSceneLoad, factor * _flareRadiusDefault);
        var variant = random.Next(Math.Max(_LavaAnimationsRadius.Length - 1, 1));
        // The same factor scales the spot on the lava and the flare itself, but with different
        // bases. A factor of 1.5 gives 37.5 here, and where the curve is at 0.4 the lava gets a
        // radius of 15.
        _flares[_flareAmount] = new Flare(view, factor * 25, variant, _LavaAnimationsRadius[variant].LastTime);
        _lavaFlarePosition[_flareAmount] = new Vector4(view.Transform.Position, 0);
        // Zero only until Burn sets it later in the same update.
        _lavaFlareRadius[_flareAmount++] = 0;
        view.SceneObject.Active = true;
        return random;
    }

    private void RemoveFlare(int index)
    {
        var view = _flares[index].View;
        view.SceneObject.Active = false;
        _flarePull.Push(view);
        _flareAmount--;
        // Closes the gap. With three flares and index 1 removed, entry 2 moves to 1, the loop ends
        // with index at 2, and that freed last place is cleared.
        for (; index < _flareAmount; index++)
            (_flares[index], _lavaFlarePosition[index], _lavaFlareRadius[index]) = (_flares[index + 1], _lavaFlarePosition[index + 1], _lavaFlareRadius[index + 1]);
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

    /// <summary>
    /// A mutable struct: Burn takes it by reference so that the time it subtracts stays in the
    /// array.
    /// </summary>
    private record struct Flare(LavaFluidView View, float MaxRadius, int Variant, float TimeLeft);
}

/// <summary>One flare on the lava, with its light.</summary>
public sealed class LavaFluidView : Component
{
    private static readonly int AnimationTimeId = NameId.Of("_AnimationTime");
    private static readonly int AlphaId = NameId.Of("_Alpha");
    private static readonly int RadiusId = NameId.Of("_FluidsRadius");
    private static readonly int CenterId = NameId.Of("_Center");

    private readonly PropertySet _matBlock = new();

    [Authored]
    private float _flareLightRadiusMultiplicator = 7;

    [Authored]
    private float _flareLightIntencityMultiplicator = 20;

    [Authored]
    private Renderer? _fluidFlareView = null;

    [Authored]
    private Light? _fluidLight = null;

    /// <summary>
    /// Prepares a flare for another life, as views are used again. Alpha is 0 until SetFlareAlpha
    /// is called, and the center stays where the flare was at this call.
    /// </summary>
    public void SetFlareBornTimeRadius(float time, float radius)
    {
        _matBlock.Clear();
        _matBlock.SetFloat(AnimationTimeId, time);
        _matBlock.SetFloat(RadiusId, radius);
        _matBlock.SetFloat(AlphaId, 0);
        _matBlock.SetVector(CenterId, new Vector4(Transform.Position, 0));
        if (_fluidFlareView is not null) _fluidFlareView.PropertyBlock = _matBlock;
        if (_fluidLight is not null) _fluidLight.Range = _flareLightRadiusMultiplicator * radius;
    }

    public void SetFlareAlpha(float alpha)
    {
        _matBlock.SetFloat(AlphaId, alpha);
        if (_fluidFlareView is not null) _fluidFlareView.PropertyBlock = _matBlock;
        // With the multiplier's default of 20, an alpha of 0.5 gives an intensity of 10.
        if (_fluidLight is not null) _fluidLight.Intensity = _flareLightIntencityMultiplicator * alpha;
    }
}

/// <summary>A piece of a ring on the ground, drawn by three renderers. A scene's animations and events set it.</summary>
public sealed class SectorProgressView : Component
{
    private static readonly int AngleId = NameId.Of("_SectorAngle");
    private static readonly int ColorId = NameId.Of("_SectorProjectionColor");
    private static readonly int MinRadiusId = NameId.Of("_SectorMinRadius");
    private static readonly int MaxRadiusId = NameId.Of("_SectorMaxRadius");

    private readonly PropertySet _matBlock = new();
    /// <summary>
    /// Kept so that SetAlpha can change the opacity without being told the color again.
    /// </summary>
    private Color _color;

    /// <summary>Degrees.</summary>
    [Authored]
    private float _rotationOffset = 0;

    public Renderer? SectorRendererFill;
    public Renderer? SectorRendererBack;
    public Renderer? SectorRendererFront;

    public void SetSize(float minRadius, float maxRadius)
    {
        _matBlock.SetFloat(MinRadiusId, minRadius);
        _matBlock.SetFloat(MaxRadiusId, maxRadius);
        ForAll(renderer => renderer.PropertyBlock = _matBlock);
    }

    /// <summary>
    /// The offset is added to the present queue, so calls add up: two calls with 1 raise it by 2.
    /// </summary>
    public void SetRenderQueueOffset(int offset) => ForAll(renderer =>
    {
        if (renderer.Material is { } material) material.Queue += offset;
    });

    public void SetScale(Vector3 scale) => ForAll(renderer => renderer.Transform.LocalScale = scale);

    public void SetColor(Color color)
    {
        _color = color;
        SetAlpha(color.A);
    }

    /// <summary>
    /// Assigns the block to the fill only, while SetSize and SetAngle assign it to all three
    /// renderers. The alpha given here is not stored in _color.
    /// </summary>
    public void SetAlpha(float alpha)
    {
        _matBlock.SetColor(ColorId, _color.WithAlpha(alpha));
        if (SectorRendererFill is not null) SectorRendererFill.PropertyBlock = _matBlock;
    }

    /// <summary>Degrees.</summary>
    public void SetAngle(float sectorRotation)
    {
        // Turns by half of the sector's width: 90 degrees with an offset of 10 give a yaw of 55,
        // while the shader gets the full 90.
        Transform.LocalRotation = Rotations.Yaw((sectorRotation * 0.5f) + _rotationOffset);
        _matBlock.SetFloat(AngleId, sectorRotation);
        ForAll(renderer => renderer.PropertyBlock = _matBlock);
    }

    /// <summary>
    /// Renderers that are not set are skipped, so a ring may have fewer than three.
    /// </summary>
    private void ForAll(Action<Renderer> action)
    {
        foreach (var renderer in (ReadOnlySpan<Renderer?>)[SectorRendererFill, SectorRendererBack, SectorRendererFront])
        {
            if (renderer is not null) action(renderer);
        }
    }
}
