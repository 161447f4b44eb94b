/*
 * Turns the head's measures into geometry and converts between the head's space and the body's.
 * The constructor fixes the nape and two pitched axes first, because building the skull and the
 * neck shield already relies on them. MouthLine is the one source for the slit's height: the hinge
 * and the jaw zone use it here, teeth and mouth linings elsewhere, so a change to it moves them
 * together.
 */
namespace Workshop;

/// <summary>The head's own space (x to the left, y up, z to the snout, from the nape), its form, its mouth and its face.</summary>
public sealed class Skull
{
    private readonly Vector3 _nape;
    private readonly Vector3 _forward;
    private readonly Vector3 _up;

    public Skull(HeadPlan plan, Vector3 nape)
    {
        Plan = plan;
        _nape = nape;
        var (sine, cosine) = MathF.SinCos(plan.Pitch * MathF.PI / 180);
        // Pitch is in degrees and a positive one lifts the snout: at 90 the snout points straight
        // up and the crown backwards. Both axes have length 1 and are square to each other and to
        // x, which ToHead depends on.
        _forward = new Vector3(0, sine, cosine);
        _up = new Vector3(0, cosine, -sine);
        Form = Shape();
        if (plan.Frill > 0) Frill = NeckShield();
    }

    public HeadPlan Plan { get; }

    public Loft Form { get; }

    /// <summary>The neck shield, if there is one; its spans run from the neck to the rim.</summary>
    public Loft? Frill { get; }

    /// <summary>Where the eye sits, in the head's space; its x is found when the brow is finished.</summary>
    public Vector3 EyeSpot => new(0, Plan.Height * 0.15f, Plan.Length * Plan.Eye);

    /// <summary>
    /// The corner of the mouth on the midline, in the body's space.
    /// </summary>
    public Vector3 Hinge => ToBody(0, MouthLine(Plan.MouthCorner * Plan.Length), Plan.MouthCorner * Plan.Length);

    public Vector3 ToBody(float x, float y, float z) => _nape + new Vector3(x, 0, 0) + (_up * y) + (_forward * z);

    public Vector3 ToBody(Vector3 place) => ToBody(place.X, place.Y, place.Z);

    /// <summary>
    /// Turns a direction without adding the nape, so its length is kept.
    /// </summary>
    public Vector3 DirectionToBody(Vector3 direction) => (Vector3.UnitX * direction.X) + (_up * direction.Y) + (_forward * direction.Z);

    /// <summary>
    /// Undoes ToBody: with square unit axes, the dot products give back y and z.
    /// </summary>
    public Vector3 ToHead(Vector3 point)
    {
        point -= _nape;
        return new Vector3(point.X, Vector3.Dot(point, _up), Vector3.Dot(point, _forward));
    }

    /// <summary>Height of the mouth slit: falls towards the snout with a slight smile at the corner.</summary>
    public float MouthLine(float z)
    {
        // Beyond this range the height stays constant, so places behind the nape or far ahead of
        // the snout still get a sensible line. At the nape it is -0.10 of the head's height, at
        // the snout about -0.20.
        var share = Math.Clamp(z / Plan.Length, 0, 1.1f);
        return Plan.Height * (-0.10f - (0.12f * share) + (0.05f * MathF.Sin(share * 9)));
    }

    /// <summary>Negative inside the part of the head that swings with the jaw.</summary>
    public float JawZone(Vector3 point)
    {
        var place = ToHead(point);
        var under = MouthLine(place.Z) - place.Y;
        // The hind edge slants backwards with depth: 0.2 below the slit it lies 0.11 further back
        // than the corner of the mouth.
        var behind = (Plan.MouthCorner * Plan.Length) - (0.55f * MathF.Max(under, 0)) - place.Z;
        // The larger of the two is negative only where a point is both under the slit and ahead of
        // the hind edge. Along a level mouth line the slant makes the value grow by 1.14 per unit,
        // which the factor 0.8 brings down to 0.91.
        var zone = MathF.Max(-under, behind) * 0.8f;
        // Near the jaw the zone is also limited to the skull's form, widened by 14% of its height,
        // so that a chest or foreleg below the mouth does not swing along. Further out the value
        // is positive either way, and the costlier distance is skipped.
        return zone > Plan.Length * 0.2f ? zone : MathF.Max(zone, Form.Distance(point) - (Plan.Height * 0.14f));
    }

    /// <summary>The jaw's hind edge stays with the neck, so that no gap opens there.</summary>
    public bool IsThroat(Vector3 point) => ToHead(point).Z < (Plan.MouthCorner + 0.02f) * Plan.Length;

    /// <summary>Brow, jaw muscle and nostril.</summary>
    public IEnumerable<Muscle> Face(int headBone)
    {
        var (length, height, eye) = (Plan.Length, Plan.Height, EyeSpot);
        var wide = Plan.Width / 2;
        // A larger Brow both raises and thickens the middle of the strand: from 0 to 1 its lift
        // goes from 0.12 to 0.16 of the height and its radius from 0.05 to 0.10.
        var brow = Loft.Strand(
            ToBody(wide * 0.74f, eye.Y + (height * 0.13f), eye.Z - (length * 0.13f)), height * 0.05f,
            ToBody(wide * 0.78f, eye.Y + (height * (0.12f + (0.04f * Plan.Brow))), eye.Z + (length * 0.01f)),
            height * (0.05f + (0.05f * Plan.Brow)),
            ToBody(Plan.SnoutWidth * 0.34f, eye.Y + (height * 0.02f), eye.Z + (length * 0.24f)), height * 0.035f);
        var cheek = Loft.Lump(
            ToBody(wide * 0.66f, -height * 0.08f, length * 0.13f), new Vector3(wide * 0.42f, height * 0.32f, length * 0.14f));
        var nostril = Loft.Lump(
            ToBody(Plan.SnoutWidth * 0.26f, (-0.14f * height) + (Plan.SnoutHeight * 0.42f), length * 0.92f),
            new Vector3(0.13f, 0.11f, 0.18f) * Plan.SnoutHeight);
        // These are the left-hand forms; SideStep stays 0, so the right ones follow the same head
        // bone.
        yield return new Muscle(brow, height * 0.10f, _ => headBone);
        yield return new Muscle(cheek, height * 0.16f, _ => headBone);
        yield return new Muscle(nostril, height * 0.08f, _ => headBone);
    }

    private Loft Shape()
    {
        var (length, height, chin, blunt) = (Plan.Length, Plan.Height, Plan.Chin, Plan.Blunt);
        var (wide, snoutWide, snoutHigh) = (Plan.Width / 2, Plan.SnoutWidth / 2, Plan.SnoutHeight);
        // Sections run from a little behind the nape to the snout. Chin deepens only the lower
        // half, and from the second section on; Blunt fills out only the last two.
        return new Loft(
        [
            Section(-0.10f, -0.02f, wide * 0.70f, height * 0.34f, height * 0.40f),
            Section(0.12f, 0, wide * 0.98f, height * 0.45f, height * chin),
            Section(0.34f, -0.01f, wide * 0.94f, height * 0.45f, height * chin * 0.90f),
            Section(0.58f, -0.08f, snoutWide * 1.12f, snoutHigh * 0.62f, (snoutHigh * 0.25f) + (height * chin * 0.42f)),
            Section(
                0.84f, -0.14f, snoutWide * (1 + (0.06f * blunt)), snoutHigh * (0.56f + (0.14f * blunt)),
                (snoutHigh * 0.22f) + (height * chin * 0.28f)),
            Section(
                1, -0.16f, snoutWide * (0.62f + (0.16f * blunt)), snoutHigh * (0.30f + (0.26f * blunt)),
                (snoutHigh * 0.16f) + (height * chin * (0.12f + (0.05f * blunt)))),
        ], 5)
        {
            Pear = 0.12f,
        };

        // Along counts in head lengths and rise in head heights, while width, up and down are
        // already in body units.
        Loft.Ring Section(float along, float rise, float width, float up, float down) =>
            new(ToBody(0, rise * height, along * length), Vector3.UnitX, _up, width, up, down);
    }

    private Loft NeckShield()
    {
        var size = Plan.Frill;
        // Leans the shield up and backwards; the face axis, square to it, carries the thickness.
        var back = Vector3.Normalize((_up * 0.95f) - (_forward * 0.34f));
        var face = Vector3.Cross(Vector3.UnitX, back);
        var root = ToBody(0, Plan.Height * 0.08f, Plan.Length * 0.16f);
        return new Loft(
            [
                Section(0, 0.42f, 0.13f), Section(0.35f, 0.74f, 0.09f), Section(0.72f, 0.98f, 0.065f), Section(1.02f, 0.90f, 0.055f),
                Section(1.20f, 0.45f, 0.03f),
            ],
            4);

        // Length and width grow with the frill's size, but thickness is the same for every size.
        Loft.Ring Section(float along, float width, float thick) =>
            new(root + (back * along * size), Vector3.UnitX, face, width * size, thick, thick);
    }
}
