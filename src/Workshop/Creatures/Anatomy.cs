/*
 * Turns a creature plan into bones and a distance field for its flesh. The constructor lays bones
 * and muscles, measures them, then opens the face; Body and Influence read the muscles afterwards.
 * Points are mirrored to x of 0 or above before they are measured, while limbs have bones for both
 * sides. Bone numbers are places in one list, so spine, head, jaw, limbs and mount must be added
 * in that order. PlaceMount has to come before ToRig, which copies the bones.
 */
using Engine;

namespace Workshop;

/// <summary>
/// The skeleton of a plan and the flesh around it. Flesh is a smooth union of lofts, so a thigh flows into the hip as it does in an
/// animal; each muscle knows the bones that pull it.
/// </summary>
public sealed class Anatomy
{
    private const int LimbBones = 4;

    private readonly List<RigBone> _bones = [];
    private readonly List<Muscle> _muscles = [];
    private readonly List<Claw> _claws = [];
    private readonly List<RigLimb> _limbs = [];
    private readonly int _spans;
    private readonly float _softness;
    private Envelopes _flesh = null!;
    /// <summary>
    /// Far off the face, so that the carving in Body does not touch it until OpenFace has found the
    /// real places.
    /// </summary>
    private Vector3 _eye = new(99);
    private Vector3 _nostril = new(99);

    public Anatomy(CreaturePlan plan)
    {
        Plan = plan;
        _spans = plan.Trunk.Length - 1;
        _softness = plan.Length * 0.011f;
        Skull = new Skull(plan.Head, plan.Trunk[^1].At);
        Trunk = new Loft(
            [.. plan.Trunk.Select(rib => new Loft.Ring(rib.At, Vector3.UnitX, Vector3.UnitY, rib.Wide, rib.Up, rib.Down))],
            5)
        { Pear = 0.13f };

        LaySpine();
        // Order matters, since Body blends each muscle into those before it; the trunk comes first
        // and has nothing to blend with.
        _muscles.Add(new Muscle(Trunk, 0, SpineShare));
        _muscles.Add(new Muscle(Skull.Form, plan.Head.Height * 0.35f, _ => HeadBone));
        _muscles.AddRange(Skull.Face(HeadBone));
        foreach (var limb in plan.Limbs) Grow(limb);
        if (plan.Club > 0) GrowClub(plan.Club);
        // From here on the list of muscles must not grow: Measure builds the envelopes from it,
        // and Body, which OpenFace needs, reads both by the same index.
        Measure();
        OpenFace();
        MountBone = _bones.Count;
        var carrier = SpineShare(plan.Saddle.At);
        var seat = Trunk.At(plan.Saddle.At);
        // The mount hangs on the stronger of the two bones below the saddle. Its place on top of
        // the trunk holds until PlaceMount moves it.
        _bones.Add(new RigBone("Mount", carrier.Share > 0.5f ? carrier.Second : carrier.First, seat.At + (Vector3.UnitY * seat.High)));
    }

    public CreaturePlan Plan { get; }

    public Skull Skull { get; }

    public Loft Trunk { get; }

    /// <summary>
    /// Hips take number 0 and the spans of the trunk the next ones: 8 ribs make 7 spans, so the
    /// head is 8 and the jaw 9.
    /// </summary>
    public int HeadBone => _spans + 1;

    public int JawBone => _spans + 2;

    public int MountBone { get; }

    public IReadOnlyList<Claw> Claws => _claws;

    /// <summary>In the head's space.</summary>
    public Vector3 Eye => _eye;

    public Vector3 Min { get; private set; }

    public Vector3 Max { get; private set; }

    /// <summary>Distance to the closed, bare animal.</summary>
    public float Body(Vector3 point)
    {
        point.X = MathF.Abs(point.X);
        var distance = float.MaxValue;
        Span<float> least = stackalloc float[_flesh.Room];
        _flesh.Measure(point, least);
        for (var muscle = 0; muscle < _muscles.Count; muscle++)
        {
            // The envelope gives a lower bound for the distance, so a muscle that cannot come
            // closer than the flesh so far is skipped without the costlier exact measure.
            if (least[muscle] < distance) distance = Solids.Blend(distance, _muscles[muscle].Form.Distance(point), _muscles[muscle].Blend);
        }

        var head = Plan.Head;
        var place = Skull.ToHead(point);
        if (place.Z <= 0 || place.Z >= head.Length * 1.1f || MathF.Abs(place.Y) >= head.Height) return distance;
        distance = Solids.Carve(distance, (place - _eye).Length() - (head.EyeSize * 1.12f), head.EyeSize * 0.5f);
        // Stretching the axes makes the hole an ellipsoid: at a snout height of 0.4 it reaches
        // 0.03 sideways, 0.02 up and 0.0375 along the head.
        var nose = ((place - _nostril) * new Vector3(1, 1.5f, 0.8f)).Length() - (head.SnoutHeight * 0.075f);
        return Solids.Carve(distance, nose, head.SnoutHeight * 0.05f);
    }

    /// <summary>The middle of the back at a place along the trunk.</summary>
    public Vector3 OnBack(float rib)
    {
        Solid body = Body;
        var ring = Trunk.At(rib);
        return body.March(ring.At + (Vector3.UnitY * ((ring.High * 2) + 0.1f)), -Vector3.UnitY);
    }

    /// <summary>The cell that feeds the weapon sits here, at the root of the tail.</summary>
    public float CellRib => Plan.Hip - 0.75f;

    /// <summary>The bones that carry a place along the trunk, counted in ribs.</summary>
    public BoneShare SpineShare(float rib)
    {
        var span = Math.Clamp((int)rib, 0, _spans - 1);
        var part = rib - span;
        // The nearer neighbour shares the place. Rib 3.2 lies in span 3 and gives 0.7 to its bone
        // and 0.3 to that of span 2; at rib 3 both get half, so nothing jumps there. At either end
        // of the trunk the neighbour is the span itself, whose bone then carries the whole.
        var neighbour = Math.Clamp(part < 0.5f ? span - 1 : span + 1, 0, _spans - 1);
        return new BoneShare(BoneOf(span), BoneOf(neighbour), MathF.Abs(part - 0.5f));
    }

    /// <summary>Every muscle near a point pulls on it; the four strongest bones win.</summary>
    public (uint Bones, uint Weights) Influence(Vector3 point)
    {
        Span<float> pull = stackalloc float[Rig.MostBones];
        pull.Clear();
        var mirrored = point with { X = MathF.Abs(point.X) };
        foreach (var muscle in _muscles)
        {
            // At five times the softness the pull is down to e^-5, under 0.7 %, so distant muscles
            // are passed over.
            if (muscle.Form.AtLeast(mirrored) > _softness * 5) continue;
            var distance = muscle.Form.Distance(mirrored, out var span, out _);
            var strength = MathF.Exp(-MathF.Max(distance, 0) / _softness);
            var share = muscle.Pull(span);
            // Limbs are modelled on the left; for a point on the right the step leads to the
            // matching bones of the other leg. A point at x = 0 counts as left.
            var side = point.X < 0 ? muscle.SideStep : 0;
            pull[share.First + side] += strength * (1 - share.Share);
            pull[share.Second + side] += strength * share.Share;
        }

        return Strongest(pull);
    }

    public Rig ToRig(Vector3[] seats)
    {
        var (plan, hip) = (Plan, Plan.Hip);
        return new Rig
        {
            Bones = [.. _bones],
            Body = new RigBody
            {
                Spans = _spans, Hip = hip, Chest = plan.Chest, Head = HeadBone, Jaw = JawBone, Mount = MountBone,
                Seats = seats, SeatScale = plan.Saddle.Scale, Limbs = [.. _limbs],
                Manner = new RigManner(
                    plan.Manner.Walk, plan.Manner.Run, plan.Manner.Lift, plan.Manner.Sway, plan.Manner.Bounce, plan.Manner.Breath,
                    plan.Head.Gape),
                Length = plan.Length, Height = Max.Y, HalfWidth = Trunk.At(hip).Wide,
            },
        };
    }

    /// <param name="limb">Its place in the plan.</param>
    /// <param name="side">1 or -1, as x.</param>
    public int FirstBoneOf(int limb, int side) => _limbs[limb].First + (side > 0 ? 0 : LimbBones);

    public void PlaceMount(Vector3 at) => _bones[MountBone] = _bones[MountBone] with { Rest = at };

    private int BoneOf(int span) => RigBody.BoneOf(span, Plan.Hip, _spans);

    /// <summary>
    /// The order in which bones are added must agree with BoneOf, which is asked for parents here
    /// and for weights later. Spine and neck run forwards from the hip, then the tail runs
    /// backwards, each of its bones resting at the end of its span nearer the hip.
    /// </summary>
    private void LaySpine()
    {
        var (ribs, hip) = (Plan.Trunk, Plan.Hip);
        _bones.Add(new RigBone("Hips", -1, ribs[hip].At));
        for (var span = hip; span < _spans; span++)
        {
            _bones.Add(new RigBone(
                $"{(span < Plan.Chest ? "Spine" : "Neck")}{span - hip + 1}", span == hip ? 0 : BoneOf(span - 1), ribs[span].At));
        }
        for (var span = hip - 1; span >= 0; span--)
            _bones.Add(new RigBone($"Tail{hip - span}", span == hip - 1 ? 0 : BoneOf(span + 1), ribs[span + 1].At));
        _bones.Add(new RigBone("Head", BoneOf(_spans - 1), ribs[^1].At));
        _bones.Add(new RigBone("Jaw", HeadBone, Skull.Hinge));
    }

    private void Grow(LimbPlan limb)
    {
        var knots = limb.Knots;
        if (knots.Length != 6) throw new DescriptionException($"A limb has 6 knots, not {knots.Length}.");
        var first = _bones.Count;
        _limbs.Add(new RigLimb(first, limb.Front, limb.Walks));
        // Left first, then right, so that a right bone is LimbBones further on than its twin.
        // Bones start at knots 0, 2, 4 and 5; knots 1 and 3 carry none.
        for (var side = 1; side >= -1; side -= 2)
        {
            var name = (side > 0 ? "Left" : "Right") + (limb.Front ? "Fore" : "Hind");
            var upper = _bones.Count;
            Hang("Upper", limb.Front ? BoneOf(Plan.Chest - 1) : 0, 0);
            Hang("Lower", upper, 2);
            Hang("Foot", upper + 1, 4);
            Hang("Toes", upper + 2, 5);

            void Hang(string part, int parent, int knot) =>
                _bones.Add(new RigBone(name + part, parent, knots[knot].At * new Vector3(side, 1, 1)));
        }

        var rings = new Loft.Ring[knots.Length];
        for (var index = 0; index < rings.Length; index++)
        {
            // The direction runs from the knot before to the one after, or is one-sided at the
            // ends. The side axis is x made perpendicular to it, so a limb must not run exactly
            // along x. For a leg straight down the ring lies in x and z.
            var along = Vector3.Normalize(knots[Math.Min(index + 1, 5)].At - knots[Math.Max(index - 1, 0)].At);
            var side = Vector3.Normalize(Vector3.UnitX - (along * along.X));
            rings[index] = new Loft.Ring(
                knots[index].At, side, Vector3.Cross(along, side), knots[index].Across, knots[index].Fore, knots[index].Fore);
        }

        // With a wing the flesh ends at knot 2, its last two rings round, and no toes grow. The
        // bones are laid all the same, which keeps eight per limb.
        if (limb.Wing is not null) rings = [rings[0], rings[1] with { High = knots[1].Across, Low = knots[1].Across }, Wrist(rings[2])];
        _muscles.Add(new Muscle(new Loft(rings, 4), knots[0].Fore * 0.55f, station => LimbShare(first, station), LimbBones));
        if (limb.Wing is null) GrowToes(limb, first + 3);

        static Loft.Ring Wrist(Loft.Ring ring) =>
            ring with { At = ring.At + (Vector3.UnitY * ring.High * 0.4f), High = ring.Wide, Low = ring.Wide };
    }

    /// <summary>Skin near a joint follows both bones.</summary>
    private static BoneShare LimbShare(int first, float station) => station switch
    {
        < 2 => new BoneShare(first, first + 1, Near(2 - station, 1.1f)),
        < 3 => new BoneShare(first + 1, first, Near(station - 2, 1.1f)),
        < 4 => new BoneShare(first + 1, first + 2, Near(4 - station, 1.2f)),
        _ => new BoneShare(first + 2, first + 1, Near(station - 4, 1.5f)),
    };

    /// <summary>
    /// Half at a joint, falling to 0 away from it. At station 1.8 of a limb, 0.2 before the joint
    /// at 2, the lower bone gets 0.5 - 0.22 = 0.28; on the joint itself both neighbouring cases of
    /// LimbShare give half, so the weights pass over without a jump.
    /// </summary>
    private static float Near(float away, float steep) => Math.Clamp(0.5f - (away * steep), 0, 0.5f);

    private void GrowToes(LimbPlan limb, int bone)
    {
        var (foot, ball) = (limb.Foot, limb.Knots[5].At);
        for (var toe = 0; toe < foot.Toes; toe++)
        {
            // Spreads toes evenly from -Spread to Spread: three toes at 30 degrees stand at -30, 0
            // and 30. A single toe is a case of its own, as its division would be by zero.
            var angle = (foot.Toes == 1 ? 0 : (toe / (foot.Toes - 1f) * 2) - 1) * foot.Spread * MathF.PI / 180;
            var (sine, cosine) = MathF.SinCos(angle);
            var along = limb.Walks ? new Vector3(sine, 0, cosine) : Vector3.Normalize(new Vector3(sine, -0.75f, cosine));
            var size = 1 - (0.16f * MathF.Abs(angle));
            // Toes must not be lost in a foot like a pillar.
            var tip = ball + (along * MathF.Max(foot.Length * size, limb.Knots[5].Fore * 1.25f));
            if (limb.Walks) tip.Y = foot.Girth * 0.85f;
            var middle = Vector3.Lerp(ball, tip, 0.5f) + new Vector3(0, foot.Girth * 0.35f, 0);
            var flesh = Loft.Strand(
                ball + (along * foot.Girth * 0.3f), foot.Girth * 1.05f, middle, foot.Girth * 1.1f, tip, foot.Girth * 0.75f);
            _muscles.Add(new Muscle(flesh, foot.Girth * 0.7f, _ => bone, LimbBones));
            var claw = MathF.Max(foot.Claw, foot.Girth * 1.2f) * size;
            // One entry stands for both feet and so names the toe bones of each.
            _claws.Add(new Claw(tip + (along * foot.Girth * 0.25f), along, claw, foot.Girth * 0.62f, bone, bone + LimbBones));
        }
    }

    private void GrowClub(float size)
    {
        var (tip, bone) = (Plan.Trunk[0].At, BoneOf(0));
        // Set off to one side, this lump shows on both, since Body mirrors x; the next one lies in
        // the middle, behind the tip.
        var side = Loft.Lump(tip + new Vector3(size * 0.55f, 0, 0), new Vector3(0.75f, 0.52f, 0.95f) * size);
        var end = Loft.Lump(tip - new Vector3(0, 0, size * 0.75f), new Vector3(0.5f, 0.42f, 0.6f) * size);
        _muscles.Add(new Muscle(side, size * 0.3f, _ => bone));
        _muscles.Add(new Muscle(end, size * 0.3f, _ => bone));
    }

    private void Measure()
    {
        Vector3 min = new(-0.1f), max = new(0.1f);
        foreach (var muscle in _muscles)
        {
            // The box grows by each ring's reach and a fifth more. Muscles describe the left side,
            // so the lowest x becomes the highest one negated.
            for (var span = 0f; span <= muscle.Form.Spans; span += 0.5f)
            {
                var ring = muscle.Form.At(span);
                var reach = new Vector3(ring.Reach * 1.2f);
                min = Vector3.Min(min, ring.At - reach);
                max = Vector3.Max(max, ring.At + reach);
            }
        }

        (Min, Max) = (min with { X = -max.X }, max);
        _flesh = new Envelopes(_muscles);
    }

    /// <summary>Eyes and nostrils sit where a ray from the side meets the finished face.</summary>
    private void OpenFace()
    {
        var (head, spot) = (Plan.Head, Skull.EyeSpot);
        Solid body = Body;
        // The ray runs before _eye is set and so meets uncut skin. The eye's centre then sinks
        // 0.42 of its size below that: 0.042 for a size of 0.1.
        var side = body.March(Skull.ToBody(head.Width * 1.5f, spot.Y, spot.Z), -Vector3.UnitX).X;
        var eye = spot with { X = side - (head.EyeSize * 0.42f) };
        var (noseY, noseZ) = ((-0.14f * head.Height) + (head.SnoutHeight * 0.36f), head.Length * 0.935f);
        _eye = eye;
        _nostril = new Vector3(body.March(Skull.ToBody(head.Width, noseY, noseZ), -Vector3.UnitX).X, noseY, noseZ);
    }

    /// <summary>
    /// Clears the places it picks from pull. At least one pull must be above 0, as the strengths
    /// are divided by their sum.
    /// </summary>
    private static (uint Bones, uint Weights) Strongest(Span<float> pull)
    {
        Span<int> who = stackalloc int[4];
        Span<float> strength = stackalloc float[4];
        var sum = 0f;
        for (var place = 0; place < 4; place++)
        {
            var best = 0;
            for (var bone = 1; bone < pull.Length; bone++)
            {
                if (pull[bone] > pull[best]) best = bone;
            }

            who[place] = best;
            strength[place] = pull[best];
            sum += strength[place];
            pull[best] = 0;
        }

        var (bones, weights, left) = (0u, 0u, 255);
        for (var place = 3; place >= 0; place--)
        {
            // Weights must add up to 255, so the weaker three are rounded and the strongest takes
            // what is left: strengths of 5, 2, 1 and 0 give 159, 64, 32 and 0. The strongest ends
            // up in the lowest byte.
            var weight = place == 0 ? left : (int)((strength[place] / sum * 255) + 0.5f);
            left -= weight;
            bones |= (uint)who[place] << (8 * place);
            weights |= (uint)weight << (8 * place);
        }

        return (bones, weights);
    }
}

/// <summary>Where a claw grows on the left foot, and the bones that carry it on either side.</summary>
public readonly record struct Claw(Vector3 At, Vector3 Along, float Length, float Girth, int LeftBone, int RightBone);
