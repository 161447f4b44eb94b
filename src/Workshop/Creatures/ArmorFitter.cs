/*
 * Draws the plates and fixtures of an armour plan onto one animal and answers a single skinned
 * mesh. Fit makes a fitter for each mesh; plates go through the skin cast and fixtures through the
 * assembly builder, and both end in the same pen. Plans count along the trunk in half saddles,
 * which RibAt turns into ribs of this animal.
 */
using Engine;

namespace Workshop;

/// <summary>Fits a piece of armour to one animal. What it makes hangs on the animal's own bones.</summary>
internal sealed class ArmorFitter
{
    private readonly Anatomy _anatomy;
    private readonly MeshPen _pen;
    private readonly SkinCast _cast;
    private readonly int _detail;
    private readonly float _size;

    /// <summary>In ribs.</summary>
    private readonly float _halfSaddle;

    private ArmorFitter(Anatomy anatomy, int detail)
    {
        (_anatomy, _detail, _size) = (anatomy, detail, anatomy.Plan.Saddle.Scale);
        _pen = new MeshPen { IsPlain = detail > 0 };
        _cast = new SkinCast(anatomy, _pen, detail);
        _halfSaddle = Harness.HalfSaddle(anatomy);
    }

    /// <param name="detail">0 for the near version, 1 for the far one.</param>
    public static Mesh Fit(ArmorPlan plan, Anatomy anatomy, string name, int detail)
    {
        var fitter = new ArmorFitter(anatomy, detail);
        foreach (var plate in plan.Plates) fitter.Add(plate);
        foreach (var fixture in plan.Fixtures) fitter.Add(fixture);
        return fitter._pen.ToMesh(name, isSkinned: true);
    }

    private static IEnumerable<int> Sides(bool isMirrored) => isMirrored ? [1, -1] : [1];

    private void Add(PlatePlan plan)
    {
        // In the far version the tiles merge into one plate over the same angles.
        var lames = _detail > 0 ? 1 : plan.Lames;
        var step = (plan.Angle.Y - plan.Angle.X) / lames;
        var length = (plan.Along.Y - plan.Along.X) / plan.Count;
        var plate = new Plate(
            plan.Paint, plan.Team, plan.Gloss, (plan.Lift * _size) + ShellBelow(plan))
        { Flare = plan.Flare * _size, Hem = plan.Hem };
        foreach (var side in Sides(plan.Mirror))
        {
            for (var copy = 0; copy < plan.Count; copy++)
            {
                // Ribs leave a third of their way free.
                var (from, to) = (plan.Along.X + (length * copy), plan.Along.X + (length * (copy + (plan.Count > 1 ? 0.67f : 1))));
                for (var lame = 0; lame < lames; lame++)
                {
                    // From the second lame on, the upper edge starts 3 degrees early to overlap
                    // the one before: 0 to 60 in three lames gives 0 to 20, 17 to 40 and 37 to 60.
                    var top = plan.Angle.X + (step * lame) - (lame > 0 ? 3 : 0);
                    // Negating the angles mirrors the patch to the other side of the back. With
                    // the saddle at rib 4 and half a saddle of 0.8 ribs, 0.5 along becomes rib
                    // 4.4.
                    var patch = new Patch(
                        RibAt(from), RibAt(to), top * side, (plan.Angle.X + (step * (lame + 1))) * side, plan.Point * side);
                    _cast.Draw(plate, patch, 2, plan.Mirror ? 2 : 6);
                }
            }
        }
    }

    private void Add(FixturePlan plan)
    {
        foreach (var side in Sides(plan.Mirror))
        {
            for (var copy = 0; copy < plan.Count; copy++)
            {
                var rib = RibAt(plan.Along + (plan.Step * copy));
                var at = _cast.OnSkin(rib, plan.Angle * side, 0);
                Solid body = _anatomy.Body;
                var up = body.Outward(at, 0.05f);
                // Places just behind and ahead give the way the trunk runs, which need not be
                // square to the skin. The two cross products make a square frame from it and turn
                // forward into the plane of the skin.
                var along = _anatomy.Trunk.At(rib + 0.2f).At - _anatomy.Trunk.At(rib - 0.2f).At;
                var right = Vector3.Normalize(Vector3.Cross(up, along));
                var forward = Vector3.Cross(right, up);
                // The scale comes first, so it acts on the parts and not on the place where they
                // sit.
                var place = Matrix4x4.CreateScale(_size) * new Matrix4x4(
                    right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, at.X, at.Y, at.Z, 1);
                // Must come before the drawing: the fixture as a whole takes the bones of the rib
                // it sits on.
                _pen.On(_anatomy.SpineShare(rib));
                AssemblyBuilder.Draw(_pen, plan.Parts, place);
            }
        }
    }

    /// <summary>Whoever has grown a shell wears plates on top of it.</summary>
    private float ShellBelow(PlatePlan plate)
    {
        var (from, to) = (RibAt(plate.Along.X), RibAt(plate.Along.Y));
        // Takes the highest shield row that overlaps the plate along the trunk and lies within its
        // angles, or 0 if there is none. Rows that merely touch the plate's end do not count.
        return _anatomy.Plan.Scutes
            .Where(row =>
                row.Form == ScuteForm.Shield && row.From < to && row.To > from && row.Angle >= plate.Angle.X && row.Angle <= plate.Angle.Y)
            .Select(row => row.Height * 0.8f).DefaultIfEmpty().Max();
    }

    /// <summary>A short neck has less room than a long one.</summary>
    private float RibAt(float along) =>
        Math.Clamp(_anatomy.Plan.Saddle.At + (along * _halfSaddle), 0.7f, _anatomy.Trunk.Spans - 0.15f);
}
