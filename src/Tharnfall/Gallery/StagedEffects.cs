using System.Numerics;
using Engine;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>Fire, smoke, sparks and shots for staged scenes.</summary>
internal sealed class StagedEffects(Kiln kiln)
{
    private readonly Texture _stamps = kiln.Shared().Textures["Stamps"];

    /// <summary>An explosion that comes back every few seconds.</summary>
    public void AddBlast(Vector3 at, float size)
    {
        var smoke = Add("Smoke", "Puff", at, 0, isSunlit: true);
        Set(smoke, 16, 1.8f, 3.5f * size, 1.6f * size, new Color(0.46f, 0.40f, 0.37f, 0.85f));
        (smoke.Drag, smoke.Gravity) = (2.6f, -0.08f);
        smoke.SizeOverLife = Curve.Straight((0, 0.4f), (1, 1.7f));
        smoke.ColorOverLife = Fade(0.15f);
        var fire = Add("Fire", "Puff", at, 0.25f);
        Set(fire, 18, 0.7f, 3.2f * size, 1.9f * size, new Color(1, 0.52f, 0.14f));
        fire.Drag = 3;
        fire.SizeOverLife = Curve.Straight((0, 0.7f), (1, 1.4f));
        fire.ColorOverLife = new Gradient((0, Color.White), (0.6f, new Color(1, 0.6f, 0.35f)), (1, new Color(0.6f, 0.2f, 0.1f, 0)));
        var sparks = Add("Sparks", "Spark", at, 1);
        Set(sparks, 30, 0.8f, 12 * size, 0.12f * size, new Color(1, 0.70f, 0.32f));
        (sparks.Gravity, sparks.Drag, sparks.Stretch) = (1.4f, 1.1f, 0.05f);
        var glow = Add("Glow", "Glow", at, 1);
        Set(glow, 1, 0.25f, 0, 7 * size, new Color(1, 0.8f, 0.5f));
        glow.ColorOverLife = Fade(0);
        var light = new SceneObject("Light").AddComponent<Light>();
        (light.Transform.Position, light.Kind) = (at + new Vector3(0, size, 0), LightKind.Point);
        (light.Color, light.Intensity, light.Range) = (new Color(1, 0.43f, 0.15f), 2.3f, 7.5f * size);
    }

    /// <summary>A burst from a muzzle towards a point.</summary>
    public void AddShots(Turret weapon, Vector3 target, Color color)
    {
        var tracer = new SceneObject("Tracer").AddComponent<LineRenderer>();
        (tracer.SharedMaterial, tracer.Colors) = (Look("Glow", 0.2f), Gradient.Constant(color));
        tracer.SharedMaterial!.Properties.SetVector(NameId.Of("_MainTex_ST"), new Vector4(0.002f, 0.492f, 0.624f, 0.004f));
        tracer.WidthFactor = 2.4f;
        var burst = tracer.AddComponent<Burst>();
        (burst.Weapon, burst.Target, burst.Line) = (weapon, target, tracer);
        burst.Flash = Add("Flash", "Flare", default, 1);
        Set(burst.Flash, 0, 0.09f, 0, 1.9f, Color.Lerp(color, Color.White, 0.5f));
    }

    private static Gradient Fade(float from) =>
        new((0, Color.White.WithAlpha(from > 0 ? 0 : 1)), (from, Color.White), (1, Color.White.WithAlpha(0)));

    private static void Set(ParticleSystem system, int count, float lifetime, float speed, float size, Color color)
    {
        system.Bursts = count > 0 ? [new ParticleBurst { Count = count }] : [];
        (system.StartLifetime, system.StartSpeed) = (new FloatRange(lifetime * 0.6f, lifetime), new FloatRange(speed * 0.35f, speed));
        (system.StartSize, system.StartColor, system.StartRotation) = (new FloatRange(size * 0.7f, size), color, new FloatRange(0, 360));
    }

    private ParticleSystem Add(string name, string stamp, Vector3 at, float additive, bool isSunlit = false)
    {
        var system = new SceneObject(name).AddComponent<ParticleSystem>();
        system.Transform.Position = at;
        system.SharedMaterial = Look(stamp, additive, isSunlit);
        (system.RateOverTime, system.Duration, system.UsesWorldSpace) = (0, 2.2f, true);
        system.Shape = new ParticleShape { Kind = ParticleShapeKind.Sphere, Radius = 0.5f };
        return system;
    }

    private Material Look(string stamp, float additive, bool isSunlit = false)
    {
        var material = new Material("particle") { MainTexture = _stamps, Queue = Material.TransparentQueue };
        var index = Array.IndexOf(EffectStamps.Names, stamp);
        material.Properties.SetVector(
            NameId.Of("_MainTex_ST"), new Vector4(0.242f, 0.492f, (index % 4 * 0.25f) + 0.004f, (index / 4 * 0.5f) + 0.004f));
        material.Properties.SetFloat(NameId.Of("_Additive"), additive);
        material.Properties.SetFloat(NameId.Of("_Sunlit"), isSunlit ? 1 : 0);
        return material;
    }

    private sealed class Burst : Component
    {
        private float _wait;

        public Turret Weapon = null!;
        public Vector3 Target;
        public LineRenderer Line = null!;
        public ParticleSystem Flash = null!;

        protected override void OnLateUpdate()
        {
            if (Weapon.Muzzle is not { } muzzle) return;
            _wait -= Clock.DeltaTime;
            if (_wait <= 0)
            {
                _wait = 0.09f;
                Weapon.Carrier!.Recoil = 0.55f;
                Flash.Emit(new ParticleEmission { Position = muzzle.Position + (muzzle.Forward * 0.3f) });
            }

            // A short bright line that runs from the muzzle to the target.
            var (from, way) = (muzzle.Position, Target - muzzle.Position);
            var share = 1 - (_wait / 0.09f);
            Line.Points.Clear();
            Line.Points.Add(from + (way * share * 0.8f));
            Line.Points.Add(from + (way * MathF.Min(1, (share * 0.8f) + 0.25f)));
        }
    }
}
