/*
 * Turns a plan into distance functions, meshes them and dresses the points as vertices with bones.
 * Grow checks the plan first, as Anatomy relies on it, then skins the upper body and the lower jaw
 * apart so that each can follow its own bones. Each pass of the loop thins both meshes further and
 * adds ornaments and harness. The mount must be placed before the rig is made, as the rig copies
 * the bones.
 */
using Engine;

namespace Workshop;

/// <summary>Grows the description of an animal into a skinned model with three levels of detail, a painted hide and a rig.</summary>
public static class CreatureGrower
{
    private static readonly int[] Triangles = [3300, 1050, 400];

    public static Model Grow(CreaturePlan plan)
    {
        Check(plan);
        var anatomy = new Anatomy(plan);
        var head = plan.Head;
        // The larger of two distances keeps what lies in both shapes. JawZone splits the body, and
        // the upper part stays 0.004 head lengths clear of the cut, so the two do not touch.
        Solid upper = point => MathF.Max(anatomy.Body(point), (head.Length * 0.004f) - anatomy.Skull.JawZone(point));
        Solid lower = point => MathF.Max(anatomy.Body(point), anatomy.Skull.JawZone(point));

        var body = upper.Skin(anatomy.Min, anatomy.Max, MathF.Max(plan.Length / 210, 0.022f), 1.9f);
        var middle = anatomy.Skull.ToBody(0, -head.Height * 0.3f, head.Length * 0.5f);
        var reach = new Vector3(0.6f, 0.72f, 0.9f) * head.Length;
        var jaw = lower.Skin(middle - reach, middle + reach, head.Length / 44, 1.9f);

        var model = new Model();
        Vector3[] seats = [];
        for (var detail = 0; detail < Triangles.Length; detail++)
        {
            // Each level starts from the one before, so the counts in Triangles must fall. The jaw
            // gets a twelfth of them: 275, 87 and 33.
            body = Thinner.Thin(body, Triangles[detail], Care);
            jaw = Thinner.Thin(jaw, Triangles[detail] / 12);
            var (pen, glass) = (new MeshPen(), new MeshPen());
            pen.Append(body, point => Dress(point, upper, isJaw: false));
            pen.Append(jaw, point => Dress(point, lower, isJaw: true));
            new Ornaments(anatomy, pen, glass, detail).Add();
            seats = new Harness(anatomy, pen, detail).Add();
            model.Meshes.Add($"Body{detail}", pen.ToMesh($"Body{detail}", isSkinned: true));
            if (glass.TriangleCount > 0) model.Meshes.Add($"Glass{detail}", glass.ToMesh($"Glass{detail}", isSkinned: true));
        }

        // The seats are those of the last level, as each pass replaces them.
        anatomy.PlaceMount(plan.Saddle.OnHips ? anatomy.Trunk.At(plan.Saddle.At).At : seats[0]);
        var painter = new HidePainter(anatomy);
        model.Textures.Add("Hide", painter.Draw());
        model.Numbers.Add("HideArea", painter.Area);
        model.Rig = anatomy.ToRig(seats);
        return model;

        // Faces and feet deserve more triangles than a flank.
        float Care(Vector3 point)
        {
            var isFace = (point - anatomy.Skull.ToBody(0, 0, head.Length * 0.5f)).Length() < head.Length * 0.75f;
            return isFace ? 7 : point.Y < 0.3f ? 2.5f : 1;
        }

        Vertex Dress(Vector3 point, Solid solid, bool isJaw)
        {
            Solid whole = anatomy.Body;
            var normal = solid.Outward(point, plan.Length * 0.00275f);
            // Points deep inside the whole animal yet close to the jaw's cut lie on the surface
            // only because of that cut: they line the mouth.
            var isMouth = whole(point) < -head.Length * 0.012f && MathF.Abs(anatomy.Skull.JawZone(point)) < head.Length * 0.06f;
            var open = whole.Openness(point + (normal * 0.01f), normal, plan.Length * 0.055f);
            // The jaw moves stiffly with its own bone, while the throat shares its bones through
            // Influence like the rest of the body.
            var (bones, weights) = isJaw && !anatomy.Skull.IsThroat(point)
                ? ((uint)anatomy.JawBone, MeshPen.FullWeight)
                : anatomy.Influence(point);
            Paint paint = isMouth ? 0x6E2226 : 0xFFFFFFu;
            return new Vertex(
                point, normal, paint.ToVertex(), Surface.Of(isMouth ? 0 : 1, 0.3f, 0, isMouth ? 0.08f : 0.25f + (0.75f * open)), bones,
                weights);
        }
    }

    private static void Check(CreaturePlan plan)
    {
        if (plan.Trunk.Length < 4) throw new DescriptionException("A trunk needs at least 4 ribs.");
        if (plan.Hip < 1 || plan.Hip >= plan.Chest || plan.Chest >= plan.Trunk.Length)
            throw new DescriptionException($"Hip ({plan.Hip}) and chest ({plan.Chest}) must be ribs in this order, with tail and neck beyond them.");
        // Spans are one fewer than ribs, and hips, head, jaw and mount add four, hence the 3. A
        // limb has four bones on either side. 10 ribs and 4 limbs make 45. Influence sums its
        // pulls in a buffer of MostBones places, so the count must stay within it.
        var bones = plan.Trunk.Length + 3 + (plan.Limbs.Length * 8);
        if (bones > Rig.MostBones) throw new DescriptionException($"{bones} bones are too many; {Rig.MostBones} fit.");
    }
}
