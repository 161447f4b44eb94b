using System.Numerics;
using Engine;

namespace Workshop;

/// <summary>What the simulation knows of an animal: a few capsules in the shape of its flesh, and the places that count.</summary>
internal sealed class CreatureBody
{
    private readonly Anatomy _anatomy;

    public CreatureBody(CreaturePlan plan)
    {
        _anatomy = new Anatomy(plan);
        var trunk = _anatomy.Trunk;
        var (hip, chest, nape) = ((float)plan.Hip, (float)plan.Chest, plan.Trunk.Length - 1f);
        List<Capsule> parts =
        [
            Piece(trunk, hip * 0.22f, hip * 0.6f, true),
            Piece(trunk, hip * 0.6f, hip - 0.2f, true),
            Piece(trunk, hip - 0.2f, chest + 0.3f, true),
            Piece(_anatomy.Skull.Form, 0.4f, _anatomy.Skull.Form.Spans, true),
        ];
        // Where the neck ends is a joint of its own: long necks need two rods.
        var isLong = Vector3.Distance(trunk.At(chest).At, trunk.At(nape).At) > trunk.At(chest).Wide * 4;
        if (isLong) parts.Add(Piece(trunk, chest + 0.3f, (chest + nape) / 2, true));
        parts.Add(Piece(trunk, isLong ? (chest + nape) / 2 : chest + 0.3f, nape, true));
        foreach (var limb in plan.Limbs.Where(limb => limb.Walks))
        {
            var leg = Leg(limb);
            // Pillars are one piece, bent legs two.
            var knee = limb.Knots[2].At;
            var isBent = Off(knee, limb.Knots[0].At, limb.Knots[5].At) > 0.3f;
            foreach (var piece in isBent ? [Piece(leg, 0, 2.2f, false), Piece(leg, 2.2f, 5, false)] : new[] { Piece(leg, 0.6f, 5, false) })
            {
                parts.Add(piece);
                parts.Add(new Capsule(piece.From * Mirror, piece.To * Mirror, piece.Radius));
            }
        }

        Parts = parts;
        var saddle = trunk.At(plan.Saddle.At);
        var widest = Math.Max(plan.Trunk.Max(rib => rib.Wide), plan.Limbs.Where(limb => limb.Walks).Max(limb => limb.Knots.Max(knot => knot.X + knot.Across)));
        Radius = (widest * 0.75f) + (plan.Length * 0.05f);
        BackHeight = MathF.Max(saddle.At.Y + saddle.High, Radius * 2);
        Height = parts.Max(part => MathF.Max(part.From.Y, part.To.Y) + part.Radius);
        Center = trunk.At((hip + chest) / 2).At;
        Seats = new Harness(_anatomy, new MeshPen(), 2).Add();
        var root = hip - 0.75f;
        Cell = _anatomy.OnBack(root);
        CellSize = Math.Clamp(trunk.At(root).Wide, 0.25f, 0.7f);
    }

    private static Vector3 Mirror => new(-1, 1, 1);

    public IReadOnlyList<Capsule> Parts { get; }

    /// <summary>Of the upright capsule that walks.</summary>
    public float Radius { get; }

    public float BackHeight { get; }

    public float Height { get; }

    public Vector3 Center { get; }

    /// <summary>Where weapons sit: one place, or two.</summary>
    public Vector3[] Seats { get; }

    /// <summary>The cell that feeds the weapon, at the root of the tail: the weak spot.</summary>
    public Vector3 Cell { get; }

    public float CellSize { get; }

    private static float Off(Vector3 point, Vector3 from, Vector3 to)
    {
        var along = to - from;
        return (point - from - (along * Vector3.Dot(point - from, along) / along.LengthSquared())).Length() / along.Length() * 2;
    }

    private static Loft Leg(LimbPlan limb) => new(
        [.. limb.Knots.Select(knot => new Loft.Ring(knot.At, Vector3.UnitX, Vector3.UnitZ, knot.Across, knot.Fore, knot.Fore))], 4);

    private static Capsule Piece(Loft loft, float from, float to, bool staysInMiddle)
    {
        const int rings = 9, around = 12;
        var skin = new List<Vector3>(rings * around);
        for (var ring = 0; ring < rings; ring++)
        {
            var at = loft.At(Solids.Mix(from, to, ring / (rings - 1f)));
            for (var side = 0; side < around; side++)
            {
                var (sine, cosine) = MathF.SinCos(side * MathF.Tau / around);
                skin.Add(at.At + (at.Side * at.Wide * sine) + (at.Up * cosine * (cosine > 0 ? at.High : at.Low)));
            }
        }

        var (start, end) = (loft.At(from), loft.At(to));
        return CapsuleFit.Fit(skin, new Capsule(start.At, end.At, (start.Reach + end.Reach) / 2), staysInMiddle);
    }
}
