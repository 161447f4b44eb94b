/*
 * Collects the corners and triangles of one mesh in two growing lists, then copies them out as a
 * Mesh. Colour, surface, bones and place are stamped on a corner when Add stores it, so they must
 * be set before a form is drawn and don't change what is already there. Box and Slab build flat
 * faces through Quad and Face, while Turn and Tube lay out their own corners and triangles. Append
 * bypasses that state and takes finished vertices. ToMesh comes last and refuses corners that
 * aren't finite.
 */
using Engine;

namespace Workshop;

/// <summary>
/// Draws a mesh piece by piece: set colour, surface, bones and place, then add forms. Hard-edged things (guns, harness, towers)
/// are made of its boxes, turned forms and tubes; sculpted shapes are appended whole.
/// </summary>
public sealed class MeshPen
{
    /// <summary>All pull from the first bone.</summary>
    public const uint FullWeight = 255;

    /// <summary>
    /// Three indices into Vertices per triangle. They are plain positions in that list, so corners
    /// must not be removed or reordered once triangles refer to them.
    /// </summary>
    private readonly List<int> _triangles = [];

    public List<Vertex> Vertices { get; } = [];

    /// <summary>Where the next form is drawn.</summary>
    public Matrix4x4 Place { get; set; } = Matrix4x4.Identity;

    public uint Color { get; set; } = new Paint(0x808080).ToVertex();

    public uint Surface { get; set; } = Workshop.Surface.Of(gloss: 0.2f);

    /// <summary>
    /// On(int) puts the bone into the lowest byte, the same one that FullWeight fills, so a bone
    /// number must stay within 0 to 255.
    /// </summary>
    public uint Bones { get; set; }

    public uint Weights { get; set; } = FullWeight;

    /// <summary>For a version seen from afar: no chamfers, half the sides.</summary>
    public bool IsPlain { get; init; }

    public int TriangleCount => _triangles.Count / 3;

    /// <summary>
    /// Replaces the whole surface: hide goes back to 0 and openness to 1, and a glow or team share
    /// left out returns to 0. Place and bones stay.
    /// </summary>
    public MeshPen With(Paint paint, float gloss = 0.2f, float glow = 0, float team = 0)
    {
        Color = paint.ToVertex(team);
        Surface = Workshop.Surface.Of(0, gloss, glow);
        return this;
    }

    /// <summary>What follows hangs on one bone alone.</summary>
    public MeshPen On(int bone)
    {
        (Bones, Weights) = ((uint)bone, FullWeight);
        return this;
    }

    public MeshPen On(BoneShare share)
    {
        (Bones, Weights) = (share.Bones, share.Weights);
        return this;
    }

    public int Add(Vector3 point, Vector3 normal)
    {
        // The normal ignores the translation in Place, and normalizing removes its scale. It stays
        // square to the surface as long as Place only turns, moves or scales evenly.
        Vertices.Add(new Vertex(
            Vector3.Transform(point, Place), Vector3.Normalize(Vector3.TransformNormal(normal, Place)), Color, Surface, Bones, Weights));
        return Vertices.Count - 1;
    }

    /// <summary>
    /// Corners run so that (b - a) x (c - a) points out of the form. Occlusion goes by this order
    /// when it decides which faces block a ray.
    /// </summary>
    public void Triangle(int a, int b, int c) => _triangles.AddRange([a, b, c]);

    /// <summary>
    /// Needs three or more corners of a convex outline. Each face gets corners of its own, so the
    /// edges between faces stay hard.
    /// </summary>
    public void Face(params ReadOnlySpan<Vector3> corners)
    {
        // Across the diagonals, so that a quad may have two corners in one place.
        var normal = corners.Length == 4
            ? Vector3.Cross(corners[2] - corners[0], corners[3] - corners[1])
            : Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]);
        var first = Vertices.Count;
        foreach (var corner in corners) Add(corner, normal);
        // A fan around the first corner: four corners give (0, 1, 2) and (0, 2, 3).
        for (var index = 2; index < corners.Length; index++) Triangle(first, first + index - 1, first + index);
    }

    /// <summary>Four corners in any turning sense; the face looks towards <paramref name="outward"/>.</summary>
    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 outward)
    {
        // This cross product is the normal Face would compute. Swapping b and d negates it, so
        // only the sign against outward matters, not its length.
        if (Vector3.Dot(Vector3.Cross(c - a, d - b), outward) >= 0) Face(a, b, c, d);
        else Face(a, d, c, b);
    }

    /// <summary>A box whose chamfered edges catch the light. Taper narrows its top.</summary>
    public void Box(Vector3 centre, Vector3 size, float chamfer = 0, float taper = 0)
    {
        if (IsPlain) chamfer = 0;
        var half = size / 2;
        // Each inset is zero along the axis its face looks along: the face keeps its full distance
        // but shrinks at its rim. With size 2 and chamfer 0.1, the X face has corners at (1, 0.9,
        // 0.9).
        Vector3 insetX = new(0, chamfer, chamfer), insetY = new(chamfer, 0, chamfer), insetZ = new(chamfer, chamfer, 0);
        for (var side = -1; side <= 1; side += 2)
        {
            Quad(At(side, -1, -1, insetX), At(side, 1, -1, insetX), At(side, 1, 1, insetX), At(side, -1, 1, insetX), new(side, 0, 0));
            Quad(At(-1, side, -1, insetY), At(1, side, -1, insetY), At(1, side, 1, insetY), At(-1, side, 1, insetY), new(0, side, 0));
            Quad(At(-1, -1, side, insetZ), At(1, -1, side, insetZ), At(1, 1, side, insetZ), At(-1, 1, side, insetZ), new(0, 0, side));
        }

        // Without a chamfer the three insets coincide, and the strips and corner triangles below
        // would have no area and no normal.
        if (chamfer <= 0) return;
        for (var a = -1; a <= 1; a += 2)
        {
            for (var b = -1; b <= 1; b += 2)
            {
                Quad(At(a, b, -1, insetX), At(a, b, 1, insetX), At(a, b, 1, insetY), At(a, b, -1, insetY), new(a, b, 0));
                Quad(At(a, -1, b, insetX), At(a, 1, b, insetX), At(a, 1, b, insetZ), At(a, -1, b, insetZ), new(a, 0, b));
                Quad(At(-1, a, b, insetY), At(1, a, b, insetY), At(1, a, b, insetZ), At(-1, a, b, insetZ), new(0, a, b));
                for (var c = -1; c <= 1; c += 2)
                {
                    // The three faces' versions of one box corner make a small triangle. Each
                    // mirrored axis reverses its turning sense, hence the sign of the product.
                    var (x, y, z) = (At(a, b, c, insetX), At(a, b, c, insetY), At(a, b, c, insetZ));
                    if (a * b * c > 0) Face(x, y, z);
                    else Face(x, z, y);
                }
            }
        }

        Vector3 At(int x, int y, int z, Vector3 inset)
        {
            var corner = new Vector3(x, y, z) * (half - inset);
            // The bracket runs from 0 at the bottom to 1 at the top, so a taper of 0.25 leaves the
            // top 75% as wide and deep.
            var narrow = 1 - (taper * ((corner.Y / size.Y) + 0.5f));
            return centre + new Vector3(corner.X * narrow, corner.Y, corner.Z * narrow);
        }
    }

    /// <summary>A plate cut along a convex outline (z, y) and as wide as given across. Its bevels are worn bright.</summary>
    public void Slab(float x, float width, float bevel, ReadOnlySpan<Vector2> outline)
    {
        if (IsPlain) bevel = 0;
        var (count, middle, paint) = (outline.Length, Vector2.Zero, Color);
        foreach (var corner in outline) middle += corner / count;
        Span<Vector2> inner = stackalloc Vector2[count];
        for (var corner = 0; corner < count; corner++)
        {
            var before = Vector2.Normalize(outline[(corner + count - 1) % count] - outline[corner]);
            var after = Vector2.Normalize(outline[(corner + 1) % count] - outline[corner]);
            var sine = MathF.Abs((before.X * after.Y) - (before.Y * after.X));
            // Moving by bevel / sine along both edges puts the point exactly bevel away from each:
            // (bevel, bevel) at a right angle. The floor of 0.4 keeps sharp corners from shooting
            // far inwards and avoids dividing by zero on a straight one.
            inner[corner] = outline[corner] + ((before + after) * bevel / MathF.Max(0.4f, sine));
        }

        var (outer, rim) = (width / 2, (width / 2) - bevel);
        Span<Vector3> face = stackalloc Vector3[count];
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            for (var corner = 0; corner < count; corner++) face[corner] = At(inner[corner], side * outer);
            // The outline may run either way round. Its first three corners tell the sense for
            // all, as it is convex, but they must not lie on one line.
            if (Vector3.Cross(face[1] - face[0], face[2] - face[0]).X * side < 0) face.Reverse();
            Face(face);
        }

        for (var corner = 0; corner < count; corner++)
        {
            var (from, to) = (outline[corner], outline[(corner + 1) % count]);
            var outward = At((from + to) / 2, 0) - At(middle, 0);
            Quad(At(from, -rim), At(from, rim), At(to, rim), At(to, -rim), outward);
            if (bevel <= 0) continue;
            // Adds a quarter of what each channel lacks: 128 gains 31 and becomes 159. No channel
            // can overflow into the next, and the mask leaves the team share in the top byte
            // alone.
            Color = paint + ((~paint >> 2) & 0x3F3F3F);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var (near, far) = (At(inner[corner], side * outer), At(inner[(corner + 1) % count], side * outer));
                Quad(At(from, side * rim), near, far, At(to, side * rim), outward with { X = side });
            }

            // The next rim, and whatever is drawn after the slab, needs the plain colour again.
            Color = paint;
        }

        Vector3 At(Vector2 corner, float across) => new(x + across, corner.Y, corner.X);
    }

    /// <summary>A turned form: pairs of distance along the axis and radius there.</summary>
    public void Turn(Vector3 from, Vector3 axis, int sides, bool isSmooth, params ReadOnlySpan<Vector2> profile)
    {
        if (IsPlain) sides = Math.Max(4, sides / 2);
        axis = Vector3.Normalize(axis);
        // The helper direction switches when the axis is nearly upright, as a cross product of
        // parallel vectors has no direction.
        var u = Vector3.Normalize(Vector3.Cross(axis, MathF.Abs(axis.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX));
        var v = Vector3.Cross(axis, u);
        for (var ring = 0; ring + 1 < profile.Length; ring++)
        {
            var (start, startRadius, end, endRadius) = (profile[ring].X, profile[ring].Y, profile[ring + 1].X, profile[ring + 1].Y);
            // The axial part of the normal. A cone narrowing from radius 1 to 0 over length 2 gets
            // 2 outwards and 1 along the axis, square to its slant. A profile that runs backwards
            // turns normals and triangles inwards.
            var slope = axis * (startRadius - endRadius);
            for (var side = 0; side < sides; side++)
            {
                var (out0, out1, middle) = (Out(side), Out(side + 1), Out(side + 0.5f));
                var isFlat = end == start;
                // Smooth forms use each corner's own direction, hard ones the middle of the side
                // for both. A step at one distance becomes a flat disc or ring that looks along
                // the axis.
                var normal0 = isFlat ? slope : ((isSmooth ? out0 : middle) * (end - start)) + slope;
                var normal1 = isFlat ? slope : ((isSmooth ? out1 : middle) * (end - start)) + slope;
                var first = Add(from + (axis * start) + (out0 * startRadius), normal0);
                Add(from + (axis * start) + (out1 * startRadius), normal1);
                Add(from + (axis * end) + (out1 * endRadius), normal1);
                Add(from + (axis * end) + (out0 * endRadius), normal0);
                // At radius 0 two of the four corners meet, so one triangle would be empty.
                if (startRadius > 0) Triangle(first, first + 1, first + 2);
                if (endRadius > 0) Triangle(first, first + 2, first + 3);
            }
        }

        Vector3 Out(float side)
        {
            var (sine, cosine) = MathF.SinCos(side * MathF.Tau / sides);
            return (u * cosine) + (v * sine);
        }
    }

    /// <summary>A tube that follows a path; the ends stay open.</summary>
    public void Tube(ReadOnlySpan<Vector3> path, ReadOnlySpan<float> radius, int sides)
    {
        var first = Vertices.Count;
        var start = Vector3.Normalize(path[1] - path[0]);
        var u = Vector3.Normalize(Vector3.Cross(start, MathF.Abs(start.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX));
        for (var ring = 0; ring < path.Length; ring++)
        {
            var along = Vector3.Normalize(path[Math.Min(ring + 1, path.Length - 1)] - path[Math.Max(ring - 1, 0)]);
            // Carries the last ring's direction on, minus its part along the path, so the tube
            // doesn't twist between rings.
            u = Vector3.Normalize(u - (along * Vector3.Dot(u, along)));
            var v = Vector3.Cross(along, u);
            for (var side = 0; side < sides; side++)
            {
                var (sine, cosine) = MathF.SinCos(side * MathF.Tau / sides);
                var outward = (u * cosine) + (v * sine);
                Add(path[ring] + (outward * radius[ring]), outward);
            }
        }

        for (var ring = 0; ring + 1 < path.Length; ring++)
        {
            for (var side = 0; side < sides; side++)
            {
                // Neighbouring sides share corners, which makes the tube look round. The remainder
                // joins the last side to the first.
                var (a, b) = (first + (ring * sides) + side, first + (ring * sides) + ((side + 1) % sides));
                Triangle(a, b, b + sides);
                Triangle(a, b + sides, a + sides);
            }
        }
    }

    /// <summary>Takes over a sculpted shape; <paramref name="dress"/> paints each of its points.</summary>
    public void Append(Shape shape, Func<Vector3, Vertex> dress)
    {
        var first = Vertices.Count;
        var dressed = new Vertex[shape.Points.Count];
        // Runs dress on several threads, so it must not change shared state. Each result goes to
        // its own index, which keeps the shape's order and lets its triangles simply be shifted by
        // first.
        Parallel.For(0, dressed.Length, index => dressed[index] = dress(shape.Points[index]));
        Vertices.AddRange(dressed);
        foreach (var corner in shape.Triangles) _triangles.Add(first + corner);
    }

    /// <exception cref="DescriptionException">The measures lead to places that can't be.</exception>
    public Mesh ToMesh(string name, bool isSkinned = false)
    {
        // One infinite or NaN coordinate spoils the squared length, so a single test covers all
        // three.
        if (Vertices.Exists(vertex => !float.IsFinite(vertex.Position.LengthSquared())))
            throw new DescriptionException($"\"{name}\" can't be built from these measures: some of its corners lie nowhere.");
        return Collect(name, isSkinned);
    }

    /// <summary>
    /// The arrays run in parallel, one entry per corner. Without skinning, bones and weights stay
    /// empty even if they were set.
    /// </summary>
    private Mesh Collect(string name, bool isSkinned) => new Mesh
    {
        Name = name,
        Positions = [.. Vertices.Select(vertex => vertex.Position)],
        Normals = [.. Vertices.Select(vertex => vertex.Normal)],
        Colors = [.. Vertices.Select(vertex => vertex.Color)],
        Surfaces = [.. Vertices.Select(vertex => vertex.Surface)],
        Bones = isSkinned ? [.. Vertices.Select(vertex => vertex.Bones)] : [],
        Weights = isSkinned ? [.. Vertices.Select(vertex => vertex.Weights)] : [],
        Triangles = [.. _triangles],
    }.Touch();
}

/// <summary>A finished corner: bones and weights are four bytes each, the weights sum to 255.</summary>
public readonly record struct Vertex(
    Vector3 Position, Vector3 Normal, uint Color, uint Surface, uint Bones = 0, uint Weights = MeshPen.FullWeight);
