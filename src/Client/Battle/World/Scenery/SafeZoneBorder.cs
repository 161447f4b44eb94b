/*
 * Builds a wall of light along a safe zone's edge and controls its opacity through one property
 * set. Build comes first and leaves the wall invisible; Init then gives it the side's color and
 * its calm alpha. Entering and leaving only set the flare to 1, and OnUpdate lets it fade.
 */
using Engine;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>A low curtain of light around a team's spawn. It flares up for a moment when a creature goes through.</summary>
public sealed class SafeZoneBorder : Component, ISafeZoneEffects
{
    private static readonly int WallColorId = NameId.Of("_SafeZoneCrossingColor");
    private static readonly int AlphaId = NameId.Of("_Alpha");

    private readonly PropertySet _look = new();
    private MeshRenderer? _wall;
    private float _flare;

    public float CalmAlpha = 0.3f;

    public void Build(SafeZone zone, GroundShapes ground, float height)
    {
        _wall = new SceneObject("Wall", Transform).AddComponent<MeshRenderer>();
        _wall.Mesh = ground.Wall(zone.Position, zone.Radius, height);
        _wall.SharedMaterial = new Material("curtain") { Name = "Safe zone", Queue = Material.TransparentQueue };
        (_wall.CastsShadows, _wall.PropertyBlock) = (false, _look);
        _look.SetFloat(AlphaId, 0);
    }

    public void Init(bool isAlly)
    {
        _look.SetColor(WallColorId, SideColors.Light(isAlly));
        _look.SetFloat(AlphaId, CalmAlpha);
    }

    public void OnChangeDistance(float distance)
    {
    }

    public void OnEnterZone(ITharnBody body) => _flare = 1;

    public void OnExitZone(ITharnBody body) => _flare = 1;

    protected override void OnUpdate()
    {
        // At rest nothing is written, so a changed CalmAlpha shows only after the next flare or
        // Init.
        if (_flare <= 0) return;
        // A full flare fades in two thirds of a second.
        _flare = MathF.Max(0, _flare - (Clock.DeltaTime * 1.5f));
        // Blends from calm to opaque: a calm alpha of 0.3 and a flare of 0.5 give 0.65.
        _look.SetFloat(AlphaId, CalmAlpha + (_flare * (1 - CalmAlpha)));
    }
}
