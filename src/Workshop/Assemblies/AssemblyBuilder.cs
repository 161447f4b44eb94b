/*
 * Turns a plan into a model: first the bones, then the parts drawn once in full and once plain,
 * and last the plan's numbers. Drawing narrows step by step through the Draw overloads, from a
 * part to its copies and mirror images and then to its one form. Bone, paint and place are states
 * of the pen, so the order of parts and calls matters. Unknown bones and parts without a form end
 * in a DescriptionException.
 */
using Engine;

namespace Workshop;

/// <summary>Builds the description of a weapon or tower into a model with a near and a far version.</summary>
public static class AssemblyBuilder
{
    public static Model Build(AssemblyPlan plan)
    {
        // This comes first because a cradle adds bones and parts that the loops below must see,
        // and the plan's own parts may name those bones.
        plan = plan.Whole();
        var bones = new List<RigBone>();
        foreach (var bone in plan.Bones)
        {
            // The first bone gets parent -1 and so becomes the root. A named parent is sought only
            // among the bones added so far, so it has to be listed before its children.
            var parent = bone.Parent is null ? bones.Count - 1 : Find(bones, bone.Parent);
            bones.Add(new RigBone(bone.Name, parent, bone.At));
        }

        var model = new Model { Rig = new Rig { Bones = [.. bones] } };
        for (var detail = 0; detail < 2; detail++)
        {
            var (solid, glass) = (new MeshPen { IsPlain = detail > 0 }, new MeshPen { IsPlain = detail > 0 });
            foreach (var part in plan.Parts)
            {
                // The bone stays set for later parts that name none. Glass has a pen of its own
                // that misses these changes, so it takes over the solid pen's bone before each
                // glass part.
                if (part.Bone is not null) solid.On(Find(bones, part.Bone));
                Draw(part.Finish == Finish.Glass ? glass.On((int)solid.Bones) : solid, part, Matrix4x4.Identity);
            }

            model.Meshes.Add($"Body{detail}", solid.ToMesh($"Body{detail}", isSkinned: true));
            if (glass.TriangleCount > 0) model.Meshes.Add($"Glass{detail}", glass.ToMesh($"Glass{detail}", isSkinned: true));
        }

        foreach (var (name, value) in plan.Numbers) model.Numbers.Add(name, new Vector4(value, 0, 0, 0));
        return model;
    }

    /// <summary>For parts of something else than a machine: all of them, at one place.</summary>
    internal static void Draw(MeshPen pen, PartPlan[] parts, Matrix4x4 place)
    {
        // Bones named by the parts are ignored here, and glass goes into the same pen as the rest.
        foreach (var part in parts) Draw(pen, part, place);
    }

    /// <summary>
    /// Matrices apply from left to right: step, turn around the pivot, then move to the origin.
    /// With pivot (1, 0, 0), no step and a turn of 90, copy 1 takes the point (2, 0, 0) to (1, 0,
    /// -1). The axis must have length one.
    /// </summary>
    internal static Matrix4x4 PlaceOf(PartPlan part, int copy) =>
        Matrix4x4.CreateTranslation((part.Step * copy) - part.Pivot)
        * Matrix4x4.CreateFromAxisAngle(part.Around ?? Vector3.UnitY, (part.Start + (part.Turn * copy)) * MathF.PI / 180)
        * Matrix4x4.CreateTranslation(part.Pivot + part.Origin);

    private static int Find(List<RigBone> bones, string name)
    {
        var index = bones.FindIndex(bone => bone.Name == name);
        return index >= 0 ? index : throw new DescriptionException($"There is no bone \"{name}\".");
    }

    private static void Draw(MeshPen pen, PartPlan part, Matrix4x4 place)
    {
        // A finish replaces the part's own gloss, glow and team share; these count only without
        // one.
        if (part.Finish is { } finish) pen.With(finish, part.Paint);
        else pen.With(part.Paint ?? 0xFFFFFF, part.Gloss, part.Glow, part.Team);
        for (var copy = 0; copy < part.Count; copy++)
        {
            pen.Place = PlaceOf(part, copy) * place;
            Draw(pen, part, Vector3.One);
            // Mirroring happens before the copy is placed, so steps are not mirrored: with a step
            // of 1 along x, a box at 0.5 has copy 1 at 1.5 and its image at 0.5.
            if (part.Mirror) Draw(pen, part, new Vector3(-1, 1, 1));
        }

        pen.Place = Matrix4x4.Identity;
    }

    /// <summary>
    /// The first form found is drawn and others in the same part are ignored. The side flips places
    /// and axes but not sizes, which stay positive.
    /// </summary>
    private static void Draw(MeshPen pen, PartPlan part, Vector3 side)
    {
        switch (part)
        {
            case { Box: { } box }:
                pen.Box(box.At * side, box.Size, box.Chamfer, box.Taper);
                break;
            case { Turned: { } turned }:
                pen.Turn(turned.From * side, (turned.Axis ?? Vector3.UnitY) * side, turned.Sides, turned.Smooth, turned.Profile);
                break;
            case { Tube: { } tube }:
                var radii = tube.Path.Select((_, index) => tube.Radius[Math.Min(index, tube.Radius.Length - 1)]);
                pen.Tube([.. tube.Path.Select(point => point * side)], [.. radii], tube.Sides);
                break;
            case { Slab: { } slab }:
                pen.Slab(slab.X * side.X, slab.Width, slab.Bevel, slab.Outline);
                break;
            case { Ball: { } ball }:
                var rings = ball.Radius > 0.12f && !pen.IsPlain ? 6 : 4;
                // The profile runs from pole to pole: four rings give radii of 0, 0.71, 1, 0.71
                // and 0 times the ball's. The sine of MathF.PI comes out slightly below zero,
                // hence the lower limit.
                var profile = Enumerable.Range(0, rings + 1).Select(ring => ring * MathF.PI / rings)
                    .Select(angle => new Vector2(-MathF.Cos(angle), MathF.Max(0, MathF.Sin(angle))) * ball.Radius);
                pen.Turn(new Vector3(ball.X, ball.Y, ball.Z) * side, Vector3.UnitZ, (rings * 2) - 2, true, [.. profile]);
                break;
            case { Beam: { } beam }:
                Draw(pen, beam);
                break;
            default:
                throw new DescriptionException("A part needs a form: box, turned, tube, beam, slab or ball.");
        }
    }

    private static void Draw(MeshPen pen, BeamForm beam)
    {
        // Each pair of neighbouring points gives four faces and the ends stay open; fewer than two
        // points draw nothing. Corners are offset only in x and z, so a level piece would have no
        // height.
        for (var piece = 0; piece + 1 < beam.Path.Length; piece++)
        {
            var (low, high) = (piece, piece + 1);
            foreach (var x in (ReadOnlySpan<int>)[-1, 1])
                pen.Quad(Corner(low, x, -1), Corner(high, x, -1), Corner(high, x, 1), Corner(low, x, 1), new Vector3(x, 0, 0));
            foreach (var z in (ReadOnlySpan<int>)[-1, 1])
                pen.Quad(Corner(low, -1, z), Corner(low, 1, z), Corner(high, 1, z), Corner(high, -1, z), new Vector3(0, 0.3f * z, z));
        }

        Vector3 Corner(int at, int x, int z) => beam.Path[at] + new Vector3(x * beam.Width[at], 0, z * beam.Depth[at] / 2);
    }
}
