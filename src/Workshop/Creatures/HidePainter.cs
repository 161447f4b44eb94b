using System.Numerics;
using Engine;

namespace Workshop;

/// <summary>Paints the hide as a side view: each texel marches to the flank and asks the pattern for its colour.</summary>
internal sealed class HidePainter
{
    private const int Width = 768;

    private readonly Anatomy _anatomy;
    private readonly CreaturePlan _plan;
    private readonly Vector3 _back;
    private readonly Vector3 _flank;
    private readonly Vector3 _belly;
    private readonly Vector3 _mark;
    private readonly Vector3 _horn;

    public HidePainter(Anatomy anatomy)
    {
        _anatomy = anatomy;
        _plan = anatomy.Plan;
        var hide = _plan.Hide;
        _back = hide.Back.ToVector();
        _flank = hide.Flank.ToVector();
        _belly = hide.Belly.ToVector() * 0.86f;
        _mark = hide.Mark.ToVector();
        _horn = hide.Horn.ToVector() * 0.62f;
        Area = new Vector4(anatomy.Min.Z, anatomy.Min.Y, anatomy.Max.Z - anatomy.Min.Z, anatomy.Max.Y - anatomy.Min.Y);
    }

    /// <summary>What the picture covers: lower corner (z, y) and size, in metres.</summary>
    public Vector4 Area { get; }

    /// <summary>Alpha tells how rough the scales are.</summary>
    public Texture Draw()
    {
        var height = Math.Clamp((int)(Width * Area.W / Area.Z), 64, Width);
        var pixels = new byte[Width * height * 4];
        Parallel.For(0, height, row =>
        {
            for (var column = 0; column < Width; column++)
            {
                var at = new Vector3(
                    _anatomy.Max.X, Area.Y + ((row + 0.5f) / height * Area.W), Area.X + ((column + 0.5f) / Width * Area.Z));
                var (color, rough) = ColorOf(FindSkin(at));
                Pixels.Set(pixels, (row * Width) + column, color, rough);
            }
        });
        return new Texture(Width, height, pixels);
    }

    private Vector3 FindSkin(Vector3 point)
    {
        var (nearest, least) = (point, 9f);
        for (var step = 0; step < 60 && point.X > 0; step++)
        {
            var distance = _anatomy.Body(point);
            if (distance < least) (least, nearest) = (distance, point);
            if (distance < 0.006f) break;
            point.X -= MathF.Max(distance * 0.7f, 0.01f);
        }

        return nearest;
    }

    private (Vector3 Color, float Rough) ColorOf(Vector3 point)
    {
        var head = _plan.Head;
        var skull = _anatomy.Skull;
        var trunk = _anatomy.Trunk.Distance(point, out _, out var height);
        var place = skull.ToHead(point);
        var inHead = Solids.Step(0.02f * head.Length, 0.14f * head.Length, place.Z) * (1 - Solids.Step(0, head.Height * 0.2f, skull.Form.Distance(point)));
        var limb = Solids.Step(0.02f, (0.12f * _plan.Trunk[_plan.Hip].Up) + 0.05f, trunk) * (1 - inHead);
        height = Solids.Mix(height, place.Y / (head.Height * 0.45f), inHead);
        var warp = Noise.Layers(point * 2.2f / MathF.Sqrt(_plan.Length * 0.16f), 3);
        var rise = Solids.Mix(height, 0.10f, limb) + (warp * 0.32f);

        var color = Vector3.Lerp(_belly, _flank, Solids.Step(-0.62f, -0.12f, rise));
        color = Vector3.Lerp(color, _back, Solids.Step(0.12f, 0.78f, rise));
        color = Vector3.Lerp(color, _mark, Mark(point, limb, height, rise, warp) * (0.82f - (0.25f * inHead)));
        if (skull.Frill is { } frill && frill.Distance(point, out var up, out _) < 0.14f && up > 0.5f) color = FrillColor(color, up);
        // Legs darken towards the ground.
        color *= 1 - (0.16f * limb * Solids.Step(0.9f, 0.1f, point.Y / _plan.Trunk[_plan.Hip].Y));
        color *= 1 + (0.22f * Noise.Layers(point * 9, 2));
        if (head.Beak && inHead > 0.5f) color = Vector3.Lerp(color, _horn, Solids.Step(0.70f, 0.80f, (place.Z / head.Length) + (0.12f * warp)));
        var toEye = (place - (_anatomy.Eye with { X = place.X })).Length() + (inHead < 0.5f ? 9 : 0);
        color *= 0.35f + (0.65f * Solids.Step(head.EyeSize * 1.1f, head.EyeSize * 2.6f, toEye));
        return (color, Solids.Step(-0.8f, 0.2f, rise));
    }

    private float Mark(Vector3 point, float limb, float height, float rise, float warp)
    {
        var (pattern, density) = (_plan.Hide.Pattern, _plan.Hide.Density);
        if (limb > 0.5f && pattern == HidePattern.Bands)
            return Solids.Step(0.25f, 0.5f, MathF.Sin((point.Y * density * 11) + (warp * 1.5f))) * 0.75f;
        switch (pattern)
        {
            case HidePattern.Bands:
                var along = (point.Z + (point.Y * limb * 0.4f)) * density;
                return Solids.Step(0.15f, 0.45f, MathF.Sin((along * MathF.Tau * 0.9f) + (height * 1.1f) + (warp * 1.6f))) * Solids.Step(-0.35f, 0.15f, rise);
            case HidePattern.Saddles:
                return Solids.Step(0.02f, 0.12f, Noise.Layers(new Vector3(3, point.Y * 0.7f, point.Z) * density * 1.25f, 2) - 0.10f) * Solids.Step(0, 0.3f, rise);
            case HidePattern.Spots:
                return Solids.Step(0.36f, 0.28f, Noise.Cells(point.Z * density * 3, point.Y * density * 3, 64).First) * Solids.Step(-0.2f, 0.2f, rise);
            case HidePattern.Net:
                var (first, second, _) = Noise.Cells((point.Z + (warp * 0.12f)) * density * 2.1f, (point.Y + (warp * 0.1f)) * density * 2.1f, 64);
                return Solids.Step(0.20f, 0.04f, second - first) * Solids.Step(-0.35f, 0.1f, rise) * 0.55f;
            default:
                return Solids.Step(0.04f, 0.20f, Noise.Layers(new Vector3(1, point.Y * 4.2f, point.Z * 0.75f) * density, 3)) * Solids.Step(-0.45f, 0.2f, rise);
        }
    }

    /// <summary>The neck shield shows the same rings from front and back.</summary>
    private Vector3 FrillColor(Vector3 color, float up)
    {
        var ring = Vector3.Lerp(_flank, _belly, Solids.Step(1.3f, 2.2f, up) * 0.6f);
        ring = Vector3.Lerp(ring, _mark, Solids.Step(2.0f, 2.3f, up) * Solids.Step(3.25f, 3.0f, up));
        return Vector3.Lerp(color, Vector3.Lerp(ring, _back, Solids.Step(3.1f, 3.5f, up)), Solids.Step(0.5f, 0.8f, up));
    }
}
