/*
 * Builds thin two-sided skins for sails, neck frills and wings. Add picks the membranes that the
 * plan asks for and gives each a function that maps two shares, along the foot and outward to the
 * edge, to a point and its bones. The private Add samples that function on a grid, once for each
 * face, and writes vertices and triangles to the pen. A new kind of membrane needs just another
 * such function, which must stay smooth between 0 and 1, since normals are taken from nearby
 * samples.
 */
namespace Workshop;

/// <summary>Skin stretched between spines, through which the sun shines: the sail on a back, the shield behind a head, wings.</summary>
internal sealed class Membranes(Anatomy anatomy, MeshPen pen, int detail)
{
    /// <summary>The place on a membrane, and its bones: along its foot, and from there to the edge, both from 0 to 1.</summary>
    private delegate (Vector3 At, BoneShare Bones) Stretch(float along, float outward);

    public void Add()
    {
        var plan = anatomy.Plan;
        if (plan.Sail is { } sail) Add(sail.Skin, 0.035f, (along, outward) => OnSail(sail, along, outward));
        if (plan.Head is { Frill: > 0, FrillSkin: { } frill }) Add(frill, plan.Head.Frill * 0.07f, OnFrill);
        foreach (var (index, limb) in plan.Limbs.Index())
        {
            // The limb's number leads to its bones, and each side has its own first bone, so a
            // wing is built twice.
            if (limb.Wing is not { } wing) continue;
            Add(wing, 0.03f, (along, outward) => OnWing(limb, anatomy.FirstBoneOf(index, 1), 1, along, outward));
            Add(wing, 0.03f, (along, outward) => OnWing(limb, anatomy.FirstBoneOf(index, -1), -1, along, outward));
        }
    }

    /// <summary>Fingers fan out from the wrist: the first follows the arm to its tip, the last hangs before the flank.</summary>
    private static (Vector3, BoneShare) OnWing(LimbPlan limb, int bone, int side, float along, float outward)
    {
        // Needs all six knots. The shape is worked out on the left, and only the final product
        // with side mirrors it.
        var (shoulder, wrist, hand, tip) = (limb.Knots[0], limb.Knots[2], limb.Knots[3], limb.Knots[5]);
        var root = wrist.At + (Vector3.UnitY * wrist.Fore * 0.4f);
        var (first, last) = (tip.At + ((tip.At - hand.At) * 0.15f), shoulder.At with { X = wrist.X, Y = shoulder.Y - (hand.Fore * 0.7f) });
        // The sine pulls the edge down between the first and last finger and leaves both ends
        // where they are.
        var end = Vector3.Lerp(first, last, along) - (Vector3.UnitY * hand.Fore * 0.9f * MathF.Sin(along * MathF.PI));
        // Zero at the wrist and at the edge, so the arch lifts just the skin between them, and
        // less towards the last finger.
        var arch = new Vector3(0.12f, hand.Fore * 0.85f * (1 - along) * (1 - along), 0) * MathF.Sin(outward * MathF.PI);
        // The blend between the two bones is 0 at the wrist and along the whole first finger, and
        // grows to 1 at the last finger's tip.
        return ((Vector3.Lerp(root, end, outward) + arch) * new Vector3(side, 1, 1), new BoneShare(bone + 1, bone, along * outward));
    }

    private (Vector3, BoneShare) OnSail(SailPlan sail, float along, float outward)
    {
        var rib = Solids.Mix(sail.From, sail.To, along);
        var ring = anatomy.Trunk.At(rib);
        // Spines lean towards the tail before 0.42 of the way and forward after it.
        var lean = Vector3.Normalize(new Vector3(0, 1, 0.55f * (along - 0.42f)));
        // The sine's argument stays between 0.06 and 0.96 of a half turn, so the power never gets
        // a negative base and the ends keep some height: about 0.29 of the full height at the rear
        // and 0.21 in front.
        var tall = sail.Height * MathF.Pow(MathF.Sin(MathF.PI * (0.06f + (along * 0.90f))), 0.75f);
        return (ring.At + (Vector3.UnitY * ring.High * 0.8f) + (lean * tall * outward), anatomy.SpineShare(rib));
    }

    private (Vector3, BoneShare) OnFrill(float along, float outward)
    {
        var (frill, size) = (anatomy.Skull.Frill!, anatomy.Plan.Head.Frill);
        var (root, up) = (frill.At(0), Vector3.Normalize(frill.At(frill.Spans).At - frill.At(0).At));
        // Fans out to 1.65 radians, about 95 degrees, on either side of upright, so the outermost
        // spines dip just below level.
        var (sine, cosine) = MathF.SinCos((along - 0.5f) * 3.3f);
        var spread = (Vector3.UnitX * sine * 1.05f) + (up * cosine * 1.2f);
        // At outward 0 every spine starts from one point. The middle one ends 0.1 + 1.2 = 1.3
        // sizes above the root.
        return (root.At + (((up * 0.1f) + (spread * outward)) * size), anatomy.HeadBone);
    }

    private void Add(MembranePlan skin, float thickness, Stretch stretch)
    {
        // Near models get an extra column between each two spines: 5 spines and 4 rings make 8
        // columns and 3 rows, or 36 vertices a face. At least two spines, and near up two rings,
        // are needed, or the shares below divide zero by zero.
        var (columns, rows) = ((skin.Spines - 1) * (detail < 2 ? 2 : 1), detail < 2 ? skin.Rings.Length - 1 : 2);
        foreach (var face in (ReadOnlySpan<int>)[1, -1])
        {
            var first = pen.Vertices.Count;
            for (var column = 0; column <= columns; column++)
            {
                var (along, isSpine) = (column / (float)columns, detail == 2 || column % 2 == 0);
                for (var row = 0; row <= rows; row++)
                {
                    var rise = row / (float)rows;
                    // The skin sags between two spines.
                    var (at, bones) = stretch(along, rise * (isSpine ? 1 : 0.86f));
                    // Normals are sampled away from the borders. At the foot of a wing or frill
                    // all columns meet in one point, where the cross product would be zero and its
                    // normal not a number; the upper limits keep the second samples within 1.
                    var (inner, outer) = (Math.Clamp(along - 0.02f, 0, 0.96f), Math.Clamp(rise, 0.2f, 0.9f));
                    var from = stretch(inner, outer).At;
                    var (rising, running) = (stretch(inner, outer + 0.05f).At - from, stretch(inner + 0.04f, outer).At - from);
                    var normal = Vector3.Normalize(Vector3.Cross(rising, running)) * face;
                    // Takes the nearest ring, as a distant model has fewer rows than rings may ask
                    // for: with 4 rings, rises of 0, 0.5 and 1 take rings 0, 2 and 3.
                    var ring = skin.Rings[(int)MathF.Round(rise * (skin.Rings.Length - 1))];
                    pen.Color = Paint.Mix(ring, skin.Rings[0], isSpine && detail < 2 ? 0.55f : 0).ToVertex();
                    pen.Surface = Surface.Of(0.5f, 0.3f, 0, 0.55f + (0.45f * rise));
                    // Each face moves out along its own normal, so a spine is thick at the foot
                    // and thins to almost nothing at the edge, while the skin between stays thin.
                    pen.On(bones).Add(at + (normal * thickness * (isSpine ? 1.05f - rise : 0.1f)), normal);
                }
            }

            for (var corner = 0; corner < columns * (rows + 1); corner++)
            {
                // The last vertex of a column has none above it; joining it would tie the edge to
                // the next column's foot.
                if (corner % (rows + 1) == rows) continue;
                var (a, b) = (first + corner, first + corner + rows + 1);
                // Swapping the columns reverses the winding, so that the second face looks the
                // other way, as its normals do.
                if (face < 0) (a, b) = (b, a);
                pen.Triangle(a, a + 1, b + 1);
                pen.Triangle(a, b + 1, b);
            }
        }
    }
}
