namespace Workshop;

/// <summary>The patterns of a hide. They fill the space that the animal stands in, so they look the same from every side.</summary>
internal sealed class HideMarks(Anatomy anatomy)
{
    private readonly CreaturePlan _plan = anatomy.Plan;

    /// <summary>Metres from the tail's tip to each rib.</summary>
    private readonly float[] _lengths = [.. anatomy.Plan.Trunk.Select((_, rib) =>
        Enumerable.Range(0, rib).Sum(span => Vector3.Distance(anatomy.Plan.Trunk[span].At, anatomy.Plan.Trunk[span + 1].At)))];

    public Spot Locate(Vector3 point)
    {
        var (head, skull, trunk) = (_plan.Head, anatomy.Skull, anatomy.Trunk);
        var away = trunk.Distance(point, out var rib, out var height);
        var place = skull.ToHead(point);
        var inHead = Solids.Step(0, 0.12f * head.Length, place.Z)
            * Solids.Step(head.Height * 0.3f, head.Height * 0.1f, skull.Form.Distance(point));
        var limb = Solids.Step(0.02f, (0.12f * _plan.Trunk[_plan.Hip].Up) + 0.05f, away) * (1 - inHead);
        // A club is no limb.
        if (rib < 0.5f) limb = 0;
        var warp = Noise.Layers(point * 2.2f / MathF.Sqrt(_plan.Length * 0.16f), 3);
        var ring = trunk.At(rib);
        var onTrunk = MathF.Atan2(point.X / ring.Wide, height);
        // On a rising neck the back is behind, not above.
        var way = Vector3.Normalize(trunk.At(rib + 0.1f).At - trunk.At(rib - 0.1f).At);
        var onNeck = MathF.Atan2(point.X, Vector3.Dot(point - ring.At, new Vector3(0, way.Z, -way.Y)));
        var onHead = MathF.Atan2(place.X / head.Width, (place.Y - skull.MouthLine(place.Z) - (head.Height * 0.12f)) / head.Height);
        var angle = Solids.Mix(Solids.Mix(onTrunk, onNeck, Solids.Step(0.3f, 0.6f, way.Y)), onHead, inHead) * 180 / MathF.PI;
        var along = _lengths[(int)rib] + Vector3.Distance(_plan.Trunk[(int)rib].At, ring.At);
        var snout = MathF.Max(0, place.Z) * inHead;
        return new Spot(point, rib + (snout / head.Length), along + snout, Solids.Mix(angle, 84, limb) - (warp * 14), limb, inHead, warp);
    }

    /// <summary>Above 0 inside a mark, growing towards its middle.</summary>
    public float Depth(MarkPlan mark, in Spot spot)
    {
        var (at, cover, warp) = ((spot.At + new Vector3(0.37f, 0, 0)) * mark.Density, mark.Cover, spot.Warp);
        var depth = mark.Pattern switch
        {
            HidePattern.Bands => (cover * 2) - 1 + Solids.Mix(
                MathF.Sin(((spot.Along - (spot.Angle * 0.003f)) * mark.Density * MathF.Tau) + (warp * 2.4f)),
                MathF.Sin((at.Y * 9) + (warp * 2.4f)), Solids.Step(0.4f, 0.9f, spot.Limb)),
            HidePattern.Blotches => (Noise.Layers(at * 1.25f, 2) + cover - 0.55f) * 5,
            HidePattern.Spots => ((cover * 0.7f) + (warp * 0.08f) - Noise.Cells(at * 3).First) * 5,
            HidePattern.Net => ((cover * 0.2f) - Gap(Noise.Cells((at + new Vector3(warp * 0.1f)) * 2.1f))) * 9,
            HidePattern.Streaks => (Noise.Layers(at * new Vector3(3.6f, 4.2f, 0.75f), 3) + cover - 0.55f) * 4,
            HidePattern.Stripe => 1 - (MathF.Abs(spot.Angle + (warp * 9) - mark.Angle) / (cover * 24)) - (spot.Limb * 3),
            HidePattern.Mask => Mask(spot, cover),
            HidePattern.Socks => (((cover - (spot.At.Y / _plan.Trunk[_plan.Hip].Y)) * 9) + warp) - (9 * (1 - spot.Limb)),
            _ => 1,
        };
        var beyond = MathF.Max(mark.From - spot.Rib, spot.Rib - mark.To) + (warp * 0.15f);
        var below = mark.Pattern is HidePattern.Stripe or HidePattern.Socks ? 0 : Solids.Step(mark.Angle - 34, mark.Angle + 24, spot.Angle);
        return MathF.Min(depth, 1) - (2.2f * MathF.Max(below, Solids.Step(-0.25f, 0.25f, beyond)));

        static float Gap((float First, float Second) cell) => cell.Second - cell.First;
    }

    private float Mask(in Spot spot, float cover)
    {
        var off = (anatomy.Skull.ToHead(spot.At) - anatomy.Eye)
            / new Vector3(_plan.Head.Width * 0.7f, _plan.Head.Height * 0.3f, _plan.Head.Length * 0.6f);
        return (cover - off.Length()) * 4;
    }

    /// <summary>A place on the skin, in the terms that marks are described in.</summary>
    /// <param name="At">In the animal's space.</param>
    /// <param name="Rib">Along the trunk; the head is one more span.</param>
    /// <param name="Along">Metres from the tail's tip.</param>
    /// <param name="Angle">Degrees down from the spine; limbs count as flank.</param>
    /// <param name="Limb">How much it belongs to a limb.</param>
    /// <param name="Head">How much it belongs to the head.</param>
    /// <param name="Warp">Noise that keeps edges from being straight.</param>
    public readonly record struct Spot(Vector3 At, float Rib, float Along, float Angle, float Limb, float Head, float Warp);
}
