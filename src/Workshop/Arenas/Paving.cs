/*
 * Builds the flat stonework of an arena as two independent meshes, both laid out in circles around
 * a spot's centre. Plaza goes ring by ring, leaves slabs out by chance or for uneven ground, and
 * breaks a corner off each one it keeps. Crust joins neighbouring circles from a table of bands
 * into quads. Chance comes from hashes of the indices, not from a running generator.
 */
using Engine;

namespace Workshop;

/// <summary>What lies flat on the ground and stops nobody: rings of slabs, and the crusts around springs.</summary>
internal sealed class Paving(ArenaPlan plan, Terrain terrain)
{
    private const float SlabWidth = 1.3f, Joint = 0.035f, Lift = 0.015f;

    /// <summary>Whole in the middle, and lost towards the edge, where the ground took the slabs back.</summary>
    public Mesh Plaza(SpotPlan plaza)
    {
        var pen = new MeshPen();
        var level = terrain.Height(plaza.X, plaza.Z);
        for (var ring = 0; ring * SlabWidth < plaza.Radius + 1.5f; ring++)
        {
            var (inner, outer, count) = ((ring * SlabWidth) + Joint, ((ring + 1) * SlabWidth) - Joint, 6 + (ring * 4));
            for (var slab = 0; slab < count; slab++)
            {
                if (Chance(1) < Solids.Step(plaza.Radius - 3.5f, plaza.Radius + 1.6f, inner)) continue;
                // Each ring is turned by 0.37 of a slab more than the last, so that side joints
                // don't line up; Joint / outer turns metres into an angle.
                var from = ((slab + (ring * 0.37f)) * MathF.Tau / count) + (Joint / outer);
                var to = from + (MathF.Tau / count) - (2 * Joint / outer);
                List<Vector3> corners = [At(from, inner), At(to, inner), At(to, outer), At(from, outer)];
                // All slabs lie at the height of the centre, so one with a corner more than 4 cm
                // off that level is left out.
                if (corners.Exists(corner => MathF.Abs(terrain.Height(corner.X, corner.Z) - level) > 0.04f)) continue;
                // The cube keeps large breaks rare: a draw of 0.5 takes 0.085 of both edges, and
                // the limit is 0.4.
                Chip(corners, (int)(Chance(2) * 3.99f), 0.04f + (0.36f * MathF.Pow(Chance(3), 3)));
                var isInlay = ring == 3 || (ring == 5 && slab % 2 == 0);
                var stone = Paint.Mix(plan.Paints.Slab, plan.Paints.Sand, Chance(4) * 0.7f);
                if (isInlay) stone = Paint.Mix(stone, plan.Paints.Inlay, 0.8f);
                pen.With(Paint.Mix(stone, plan.Paints.Joint, 0.08f + (Chance(5) * 0.24f)));
                pen.Face([.. corners]);

                // Without the sign of X, plazas at X and -X draw alike. Each use needs its own
                // draw number, or its outcome would be tied to another's.
                float Chance(int draw) => Noise.Hash(slab + (int)(MathF.Abs(plaza.X) * 50), ring, draw);
            }
        }

        return pen.ToMesh("Plaza");

        Vector3 At(float angle, float away) => new(plaza.X + (MathF.Cos(angle) * away), level + Lift, plaza.Z + (MathF.Sin(angle) * away));
    }

    /// <summary>A ragged lip and terraces that fall away from it, stained by what boils over.</summary>
    public Mesh Crust(SpotPlan spring)
    {
        const int parts = 28;
        (float Out, float High, Paint Paint)[] bands = plan.IsVolcanic
            ? [(-0.7f, 0, 0x5A1C10), (-0.35f, 0.34f, 0x2A2024), (0.2f, 0.3f, 0x342A30), (0.7f, 0.12f, 0x2A2228), (1.5f, -0.12f, 0x45302C)]
            :
            [
                (-0.7f, 0, 0x4A4020), (-0.55f, 0.34f, 0x7C7458), (-0.25f, 0.36f, 0x98907C), (-0.1f, 0.2f, 0x5C4830),
                (0.5f, 0.21f, 0x86643C), (0.7f, 0.24f, 0x948C78), (0.85f, 0.08f, 0x584838), (1.4f, 0.08f, 0x847A68),
                (1.6f, -0.25f, 0x605448),
            ];
        var pen = new MeshPen();
        for (var band = 0; band + 1 < bands.Length; band++)
        {
            for (var part = 0; part < parts; part++)
            {
                pen.With(Paint.Mix(bands[band].Paint, bands[band + 1].Paint, 0.7f + (0.3f * Noise.Hash(part, band, 3))));
                pen.Quad(At(part, band), At(part + 1, band), At(part + 1, band + 1), At(part, band + 1), Vector3.UnitY);
            }
        }

        return pen.ToMesh("Crust");

        Vector3 At(int part, int band)
        {
            var way = new Vector3(MathF.Cos(part * MathF.Tau / parts), 0, MathF.Sin(part * MathF.Tau / parts));
            // Bands 1 to 3, 4 to 6 and so on share a hash, so their circles wander together. The
            // remainder makes part 28 draw as part 0, which closes the circle.
            var away = spring.Radius + bands[band].Out - 0.2f + (0.5f * Noise.At(way * 2.5f))
                + (0.4f * Noise.Hash(part % parts, (band + 2) / 3));
            // Heights count from the ground at the spring's centre, not below each point; the last
            // band's is negative, so the outer edge dips under level ground.
            return terrain.OnGround(spring.At, bands[band].High * (0.85f + (0.3f * Noise.Hash(part % parts, band, 2)))) + (way * away);
        }
    }

    /// <summary>Breaks a corner off.</summary>
    private static void Chip(List<Vector3> corners, int corner, float share)
    {
        // Read all three before the list changes. The new point towards the previous corner goes
        // in first, which keeps the order around the slab: A B C D, chipped at A, becomes AD AB B
        // C D.
        var (before, tip, after) = (corners[(corner + 3) % 4], corners[corner], corners[(corner + 1) % 4]);
        corners[corner] = Vector3.Lerp(tip, after, share);
        corners.Insert(corner, Vector3.Lerp(tip, before, share));
    }
}
