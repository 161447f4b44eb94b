/*
 * Builds one mesh for each kind of ruin in the plans and places a copy for each plan. All kinds
 * but the ribs are distance functions, negative inside the stone, put together from boxes: Min
 * joins, Max with a negated shape cuts, and a little noise roughens the result before Sculpt skins
 * it. The ribs are drawn directly, and their unseen hull takes its points from the same OnRib, so
 * the two must change together.
 */
namespace Workshop;

/// <summary>What somebody left behind: rings, aqueducts, walls, and the bones of something large.</summary>
internal sealed class Ruins(Scenery scenery, Terrain terrain, GroundPaints paints)
{
    private const int RibCount = 8;
    /// <summary>
    /// OnRib divides by 6, one less than this, to end each rib at its full angle; change both
    /// together.
    /// </summary>
    private const int RibKnots = 7;

    /// <summary>Names the mesh that keeps creatures out of a kind's gaps, where it has one. It is not seen, and shots go through.</summary>
    public static string HullOf(string kind) => kind["Stone.".Length..] + "Hull";

    public void Add(RuinPlan[] plans)
    {
        // Grouping matters: AddKind throws on a name it already has, and Place needs the list that
        // AddKind makes.
        foreach (var group in plans.GroupBy(plan => plan.Kind))
        {
            var kind = $"Stone.{group.Key}";
            var (mesh, range, blocked) = Build(group.Key);
            // In pieces a long dam would hang in the air.
            scenery.AddKind(kind, mesh, range, isFirm: group.Key == RuinKind.Weir);
            if (group.Key == RuinKind.Ribs) scenery.AddHull(HullOf(kind), RibHull());
            foreach (var plan in group)
            {
                scenery.Place(
                    kind, plan.At, plan.Sink, plan.Size, plan.Turn * MathF.PI / 180, 0.9f + (0.2f * Noise.Hash((int)plan.At.X, 7)));
                // Plants look at these circles for shelter and for room, so ruins only count for
                // what is sown after them.
                if (blocked > 0) terrain.Block(plan.At, blocked);
            }
        }
    }

    /// <summary>
    /// The bounds must hold the whole shape, or it is cut off: the ring reaches 11.65 of its 13.
    /// Blocked is a radius in metres, and 0 records no obstacle.
    /// </summary>
    private (MeshPen Mesh, float Range, float Blocked) Build(RuinKind kind) => kind switch
    {
        RuinKind.Ring => (Sculpt(Ring, new(-13, -13, -2.5f), new(13, 13, 2.5f), 0.22f, 1500, 2.2f), 400, 0),
        RuinKind.Bay => (Sculpt(point => Bay(point, false), new(-2.5f, -3, -2.6f), new(13, 13.5f, 2.6f), 0.24f, 560, 2.5f), 400, 2),
        RuinKind.BrokenBay => (Sculpt(point => Bay(point, true), new(-2.5f, -3, -2.6f), new(13, 13.5f, 2.6f), 0.24f, 480, 2.5f), 400, 2),
        RuinKind.Weir => (Sculpt(Weir, new(-16.5f, -4, -3), new(16.5f, 6.5f, 3), 0.24f, 700, 2), 400, 0),
        RuinKind.Wall => (Sculpt(Wall, new(-3.2f, -1.2f, -1.2f), new(3.2f, 2.4f, 1.2f), 0.09f, 300, 1), 160, 2.2f),
        RuinKind.Pillar => (Sculpt(Pillar, new(-1.8f, -1.2f, -1.8f), new(1.8f, 10, 1.8f), 0.11f, 420, 1.6f), 300, 1.8f),
        _ => (Ribs(), 300, 5.5f),
    };

    private MeshPen Sculpt(Solid solid, Vector3 min, Vector3 max, float cell, int triangles, float reach) =>
        SceneryPen.Sculpt(solid, min, max, cell, triangles, Masonry, reach, 0.5f, isLaid: true);

    /// <summary>Weathered, and overgrown from above.</summary>
    private Paint Masonry(Vector3 point, Vector3 normal) => Paint.Mix(
        Paint.Mix(paints.Slab, paints.Cliff.Cool, 0.15f + (0.25f * Noise.At(point * 0.6f))), Paint.Mix(paints.Moss, paints.Dry, 0.6f),
        Solids.Step(0.55f, 1, normal.Y + (0.7f * Noise.At(point * 0.45f))) * paints.Cover);

    private static float Ring(Vector3 point)
    {
        var away = MathF.Sqrt((point.X * point.X) + (point.Y * point.Y));
        // Numbers 28 stones around the circle. At 3.01 the fraction lies 0.49 from the middle of
        // its stone, so the joint is cut 0.16 deep; at 3.5 there is none.
        var stone = MathF.Atan2(point.Y, point.X) * 28 / MathF.Tau;
        var joint = 0.16f * Solids.Step(0.46f, 0.485f, MathF.Abs(stone - MathF.Floor(stone) - 0.5f));
        // The ring stands upright around the Z axis. Distance from the axis serves as X, and the
        // third axis stays at 0, so this box is the cross-section.
        var body = Solids.Box(new Vector3(away - 10.5f, point.Z, 0), new Vector3(1.15f - joint, 1.5f - joint, 1), 0.12f);
        var channel = Solids.Box(new Vector3(away - 9.3f, point.Z, 0), new Vector3(0.35f, 0.75f, 2), 0.05f);
        var fallen = Vector2.Dot(new Vector2(point.X, point.Y), new Vector2(0.62f, 0.78f)) - 9.2f + (1.2f * Noise.At(point * 0.8f));
        return MathF.Max(MathF.Max(body, -channel), fallen * 0.8f) - (0.06f * Noise.At(point * 1.9f));
    }

    private static float Bay(Vector3 point, bool isBroken)
    {
        // The edges are given in reverse: 0 from 8 m upwards, 1 at the ground, where the pier is
        // widest.
        var foot = Solids.Step(8, 0, point.Y);
        var pier = Solids.Box(point - new Vector3(0, 4, 0), new Vector3(1.1f + (0.25f * foot), 6.5f, 1.25f + (0.3f * foot)), 0.1f);
        var deck = Solids.Box(point - new Vector3(5.5f, 10.6f, 0), new Vector3(6.6f, 1.9f, 1.5f), 0.1f);
        // Cuts a round arch of radius 4.3, whose top would reach 11.3.
        deck = MathF.Max(deck, 4.3f - Vector2.Distance(new Vector2(point.X, point.Y), new Vector2(5.5f, 7)));
        deck = MathF.Max(deck, -Solids.Box(point - new Vector3(5.5f, 12.4f, 0), new Vector3(9, 0.9f, 0.95f), 0.05f));
        // Joined after the arch and the channel are cut, so it stays whole: it closes the arch at
        // 11.24, floors the channel at 11.56 and juts out 0.22 on both sides.
        deck = MathF.Min(deck, Solids.Box(point - new Vector3(5.5f, 11.4f, 0), new Vector3(6.6f, 0.16f, 1.72f), 0.04f));
        // Comes last so that the break goes through the ledge too; the pier is joined later and
        // stays whole.
        if (isBroken) deck = MathF.Max(deck, (point.X - 3.4f - (0.5f * (point.Y - 10)) + (1.3f * Noise.At(point * 0.9f))) * 0.75f);
        return MathF.Min(pier, deck) - (0.05f * Noise.At(point * 1.7f));
    }

    /// <summary>Buttresses hold a wall whose gates have rusted shut.</summary>
    private static float Weir(Vector3 point)
    {
        const float crown = 4.4f;
        var wall = Solids.Box(
            point - new Vector3(0, (crown / 2) - 2, 0), new Vector3(16, (crown / 2) + 2, 0.9f + (0.12f * MathF.Max(0, 4 - point.Y))), 0.1f);
        // Repeats the gate every 5.2 m: along is the distance from the nearest one, so x = 6 gives
        // 0.8.
        var bay = point.X / 5.2f;
        var along = (bay - MathF.Round(bay)) * 5.2f;
        // Cuts only where Z is more than 0.75 from the middle, which leaves a plate 1.5 m thick in
        // each gateway.
        var gate = MathF.Max(Solids.Box(new Vector3(along, point.Y - 0.6f, 0), new Vector3(1.5f, 2.2f, 4), 0.05f),
            0.75f - MathF.Abs(point.Z));
        // Half a period further on, so buttresses stand midway between gates, at 2.6, 7.8 and 13
        // on both sides.
        var between = (bay + 0.5f - MathF.Round(bay + 0.5f)) * 5.2f;
        var buttress = Solids.Box(
            new Vector3(between, point.Y - 0.4f, point.Z), new Vector3(0.6f, 4.6f, 1.5f + (0.22f * Math.Clamp(4 - point.Y, 0, 6))), 0.1f);
        var cap = Solids.Box(point - new Vector3(0, 4.15f, 0), new Vector3(16, 0.18f, 1.35f), 0.05f);
        return MathF.Min(MathF.Max(wall, -gate), MathF.Min(buttress, MathF.Max(cap, point.Y - crown))) - (0.07f * Noise.At(point * 1.3f));
    }

    private static float Wall(Vector3 point)
    {
        // Half the wall's height, from 1.35 down to 0.6. Only X enters the noise, so the top
        // breaks off alike through the whole thickness.
        var crown = 1.35f - (0.75f * Solids.Step(-0.05f, 0.5f, Noise.At(new Vector3(point.X * 0.8f, 1, 1.3f))));
        var wall = Solids.Box(point - new Vector3(0, 0.5f, 0), new Vector3(2.6f, crown, 0.50f), 0.05f);
        var plinth = Solids.Box(point + new Vector3(0, 0.35f, 0), new Vector3(2.75f, 0.42f, 0.66f), 0.05f);
        // The second box follows the broken top, so the coping vanishes where the wall has sunk
        // well below it.
        var coping = MathF.Max(
            Solids.Box(point - new Vector3(0, 1.72f, 0), new Vector3(2.75f, 0.16f, 0.60f), 0.04f),
            Solids.Box(point - new Vector3(0, 0.5f, 0), new Vector3(3, crown + 0.12f, 1), 0));
        var bay = point.X / 1.72f;
        // The absolute Z puts panels on both faces, 0.09 deep. Three fit on each; the next would
        // start at 2.82, past the wall's end at 2.6.
        var panel = Solids.Box(
            new Vector3((bay - MathF.Round(bay)) * 1.72f, point.Y - 0.72f, MathF.Abs(point.Z) - 0.55f), new Vector3(0.62f, 0.58f, 0.14f),
            0.03f);
        return MathF.Max(MathF.Min(wall, MathF.Min(plinth, coping)), -panel) - (0.035f * Noise.At(point * 3.1f));
    }

    private static float Pillar(Vector3 point)
    {
        // Folds the four sides into one, so a single panel below serves them all.
        var (near, far) = (MathF.Min(MathF.Abs(point.X), MathF.Abs(point.Z)), MathF.Max(MathF.Abs(point.X), MathF.Abs(point.Z)));
        var girth = 1.02f - (0.022f * point.Y);
        var shaft = Solids.Box(point - new Vector3(0, 4, 0), new Vector3(girth, 5, girth), 0.12f);
        // Measured from the tapering face, so the panel is equally deep all the way up.
        var panel = Solids.Box(new Vector3(near, point.Y - 4.6f, far - girth), new Vector3(0.34f, 2.9f, 0.16f), 0.03f);
        var foot = Solids.Box(point, new Vector3(1.4f, 0.8f, 1.4f), 0.1f);
        var head = MathF.Min(
            Solids.Box(point - new Vector3(0, 8.5f, 0), new Vector3(1.1f, 0.25f, 1.1f), 0.06f),
            Solids.Box(point - new Vector3(0, 9.1f, 0), new Vector3(1.38f, 0.4f, 1.38f), 0.08f));
        return MathF.Min(MathF.Max(shaft, -panel), MathF.Min(foot, head)) - (0.05f * Noise.At(point * 1.9f));
    }

    private static MeshPen Ribs()
    {
        var pen = new MeshPen();
        Span<Vector3> path = stackalloc Vector3[RibKnots];
        Span<float> girth = stackalloc float[RibKnots];
        for (var rib = 0; rib < RibCount; rib++)
        {
            for (var side = -1; side <= 1; side += 2)
            {
                // One rib is missing, one has broken off.
                if (rib == 5 && side == 1) continue;
                // Four knots end the broken rib halfway along its angle.
                var knots = rib == 2 && side == 1 ? 4 : RibKnots;
                for (var knot = 0; knot < knots; knot++)
                {
                    path[knot] = OnRib(rib, side, knot);
                    girth[knot] = (0.27f - (0.022f * knot)) * (0.55f + (0.55f * RibSize(rib)));
                }

                pen.With(Bleached(Noise.Hash(rib, side + 3))).Tube(path[..knots], girth[..knots], 5);
            }
        }

        for (var bone = 0; bone < 10; bone++)
        {
            var size = MathF.Sin((bone + 1.2f) / 12 * MathF.PI);
            pen.With(Bleached(Noise.Hash(bone, 9)));
            // Turns each bone about its own middle, then moves it. Its height follows 4.9 * size,
            // as the tops of the ribs do, and the turn tilts it along the arched back.
            pen.Place = Matrix4x4.CreateRotationX(0.12f * (bone - 4)) * Matrix4x4.CreateTranslation(
                0, (4.9f * size) + 0.25f, (bone * 1.55f) - 7);
            pen.Box(default, new Vector3(0.75f, 0.62f, 1.05f), 0.14f);
            pen.Box(new Vector3(0, 0.62f, -0.15f), new Vector3(0.16f, 0.95f, 0.5f), 0, 0.4f);
        }

        return pen;

        static Paint Bleached(float share) => Paint.Mix(0xB9AC92, 0x8A8272, share);
    }

    /// <summary>Closed all around: between bare ribs whoever walks along them would get caught.</summary>
    private static MeshPen RibHull()
    {
        var pen = new MeshPen();
        for (var rib = 0; rib + 1 < RibCount; rib++)
        {
            // Roofs the gap along the spine. All ribs count at full length here, so the missing
            // and the broken one leave no hole.
            pen.Quad(OnRib(rib, -1, 0), OnRib(rib, 1, 0), OnRib(rib + 1, 1, 0), OnRib(rib + 1, -1, 0), Vector3.UnitY);
            for (var knot = 0; knot + 1 < RibKnots; knot++)
            {
                for (var side = -1; side <= 1; side += 2)
                {
                    pen.Quad(
                        OnRib(rib, side, knot), OnRib(rib + 1, side, knot), OnRib(rib + 1, side, knot + 1), OnRib(rib, side, knot + 1),
                        new Vector3(side, 0.2f, 0));
                }
            }
        }

        // Closes the first and the last rib across, each facing away from the body.
        foreach (var (rib, ahead) in (ReadOnlySpan<(int, int)>)[(0, -1), (RibCount - 1, 1)])
        {
            for (var knot = 0; knot + 1 < RibKnots; knot++)
            {
                pen.Quad(
                    OnRib(rib, -1, knot), OnRib(rib, 1, knot), OnRib(rib, 1, knot + 1), OnRib(rib, -1, knot + 1), new Vector3(0, 0, ahead));
            }
        }

        return pen;
    }

    /// <summary>
    /// Largest near the middle: 0.46 for rib 0, 0.99 for rib 4, 0.54 for rib 7.
    /// </summary>
    private static float RibSize(int rib) => MathF.Sin((rib + 1.6f) / 10.5f * MathF.PI);

    /// <summary>From the spine down to the ground.</summary>
    private static Vector3 OnRib(int rib, int side, int knot)
    {
        // The angle ends at 2.15, past a quarter turn, so ribs curl back inwards: at size 1 they
        // are 4.15 out at the widest and 3.5 at the tip, 0.4 above the origin.
        var (size, angle) = (RibSize(rib), knot / 6f * 2.15f);
        return new Vector3(
            side * (0.25f + (3.9f * MathF.Sin(angle) * size)),
            (4.9f * size * ((MathF.Cos(angle) * 0.62f) + 0.38f)) + 0.2f,
            (rib * 1.75f) - 6 + (0.35f * MathF.Sin(angle * 1.3f)));
    }
}
