using Engine;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>
/// A low curtain of light around a team's spawn, between two lines. It flickers, and flares when a creature goes through.
/// </summary>
public sealed class SafeZoneController : Component, ISafeZoneEffects
{
    private static readonly int WallColorId = NameId.Of("_SafeZoneCrossingColor");
    private static readonly int InZoneColorId = NameId.Of("_InZoneColor");
    private static readonly int OutZoneColorId = NameId.Of("_OutZoneColor");
    private static readonly int LineSizeId = NameId.Of("_LineSize");
    private static readonly int AlphaId = NameId.Of("_Alpha");

    private Curve? _currentAnimation;
    private float _lineAnimationTimer;

    [Authored]
    private Color _zoneLineColorAlly = new(0.47f, 0.78f, 1);

    [Authored]
    private Color _zoneWallColorAlly = new(0.47f, 0.78f, 1, 0.5f);

    [Authored]
    private Color _zoneLineColorEnemy = new(0.8f, 0.2f, 0);

    [Authored]
    private Color _zoneWallColorEnemy = new(0.8f, 0.2f, 0, 0.5f);

    /// <summary>Its length is the time base of all curves: they end together with it.</summary>
    [Authored]
    private Curve _lineSizeNoizeAnimation = Curve.Constant(1);

    [Authored]
    private Curve _lineAlphaNoizeAnimation = Curve.Constant(1);

    [Authored]
    private Curve _lineSizeTharnEnterAnimation = Curve.Constant(1);

    [Authored]
    private Curve _lineSizeTharnExitAnimation = Curve.Constant(1);

    /// <summary>That a flicker starts in a calm frame of a sixtieth of a second.</summary>
    [Authored]
    private float _noizeChance = 0.4f;

    [Authored]
    private MeshRenderer? _safeZoneRendererWall = null;

    [Authored]
    private MeshRenderer? _safeZoneRendererOutLine = null;

    [Authored]
    private MeshRenderer? _safeZoneRendererInLine = null;

    /// <summary>Shapes wall and lines to the ground of a map.</summary>
    public void Assemble(Mesh wall, Mesh outLine, Mesh inLine)
    {
        _safeZoneRendererWall?.Mesh = wall;
        _safeZoneRendererOutLine?.Mesh = outLine;
        _safeZoneRendererInLine?.Mesh = inLine;
    }

    public void Init(bool isAlly)
    {
        var line = isAlly ? _zoneLineColorAlly : _zoneLineColorEnemy;
        _safeZoneRendererInLine?.Material?.Properties.SetColor(InZoneColorId, line);
        _safeZoneRendererOutLine?.Material?.Properties.SetColor(OutZoneColorId, line);
        _safeZoneRendererWall?.Material?.Properties.SetColor(WallColorId, isAlly ? _zoneWallColorAlly : _zoneWallColorEnemy);
    }

    /// <summary>The curtain fades near the camera by itself.</summary>
    public void OnChangeDistance(float distance)
    {
    }

    public void OnEnterZone(ITharnBody body) => Play(_lineSizeTharnEnterAnimation);

    public void OnExitZone(ITharnBody body) => Play(_lineSizeTharnExitAnimation);

    protected override void OnUpdate()
    {
        AnrProfiler.Sample("safe_zone_enter");
        if (_lineAnimationTimer > 0)
        {
            _lineAnimationTimer -= Clock.DeltaTime;
            var (time, wall) = (_lineSizeNoizeAnimation.LastTime - _lineAnimationTimer, _safeZoneRendererWall?.Material?.Properties);
            wall?.SetFloat(LineSizeId, _currentAnimation!.Evaluate(time));
            wall?.SetFloat(AlphaId, _lineAlphaNoizeAnimation.Evaluate(time));
        }
        else if (Runtime.Random.NextSingle() >= MathF.Pow(1 - _noizeChance, Clock.DeltaTime * 60))
        {
            Play(_lineSizeNoizeAnimation);
        }

        AnrProfiler.Sample("safe_zone_exit");
    }

    private void Play(Curve size) => (_currentAnimation, _lineAnimationTimer) = (size, size.LastTime);
}
