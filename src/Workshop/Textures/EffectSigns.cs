/*
 * Computes twenty small pictures by formula: each function takes a point from -1 to 1 and gives an
 * opacity and a brightness. Draw passes the table of functions to EffectStamps.Draw, which calls
 * the one that belongs to a cell for each pixel in it. Many shapes are distances, below 0 inside,
 * where the larger of two cuts one shape by the other and the smaller joins them; Fill or Rimmed
 * then makes a soft edge. The others get their opacity straight from steps, powers and noise.
 */
using Engine;

namespace Workshop;

/// <summary>
/// The atlas of shapes by which a player knows one effect from another: twenty in rows of four, bottom row first. Those that stand for a
/// status have a dark rim, so that they read on sand as well as on sky.
/// </summary>
public static class EffectSigns
{
    /// <summary>
    /// The place in this list is the cell in the atlas, so moving a shape changes what is seen at
    /// that cell. Keep to whole rows of four, since Draw divides by 4 and would drop a rest.
    /// </summary>
    private static readonly Func<float, float, (float Alpha, float Shade)>[] Shapes =
    [
        Tracer, Flame, Shock, Scorch,
        Slash, Saw, Lightning, Flyer,
        Plus, Chevron, Shield, Crosshair,
        Drop, Plate, Jaws, Ball,
        Billow, BrokenShield, Glint, Dial,
    ];

    public static Texture Draw() => EffectStamps.Draw(Shapes.Length / 4, static (shape, u, v) => Shapes[shape](u, v));

    private static float Length(float u, float v) => MathF.Sqrt((u * u) + (v * v));

    /// <summary>Of a shape that is known by the distance to its outline, below 0 inside.</summary>
    private static float Fill(float distance) => Solids.Step(0.025f, -0.025f, distance);

    /// <summary>
    /// The rim is the same shape grown by 0.11, at three quarters opacity and no brightness. At a
    /// distance of 0.05 the shape itself gives 0 and the grown one 1, hence opacity 0.75 and black.
    /// </summary>
    private static (float, float) Rimmed(float distance) => (MathF.Max(Fill(distance), 0.75f * Fill(distance - 0.11f)), Fill(distance));

    /// <summary>Flies to the right.</summary>
    private static (float, float) Tracer(float u, float v)
    {
        var along = (u + 1) / 2;
        // Widens from 0.35 at the tail to about 0.94 at nine tenths of the way, then the root
        // rounds it off to 0 at the tip.
        var width = (0.35f + (0.65f * along)) * MathF.Sqrt(Solids.Step(1, 0.9f, along));
        return (Solids.Step(width + 0.001f, 0, MathF.Abs(v)) * Solids.Step(0, 0.6f, along), 1);
    }

    private static (float, float) Flame(float u, float v)
    {
        var up = (v + 1) / 2;
        // The sway grows with height, so that the foot of the flame stays in place.
        var sway = Noise.Layers(new Vector3(u * 2.5f, v * 1.6f, 2), 3) * 0.9f * up;
        // 0 at the foot and at the tip, and widest, about 0.77, a third of the way up.
        var width = MathF.Sqrt(up) * (1 - up) * 2;
        return (Solids.Step(width + 0.001f, width * 0.25f, MathF.Abs(u + sway)) * Solids.Step(0, 0.2f, up), 1 - (0.35f * up));
    }

    private static (float, float) Shock(float u, float v)
    {
        var away = Length(u, v);
        // Noise is read by direction alone, so rays run straight outwards and no seam shows where
        // the angle wraps. Pixel centres never fall on 0, 0, which has no direction.
        var rays = 0.8f + Noise.Layers(new Vector3(Vector2.Normalize(new Vector2(u, v)) * 7, 1), 2);
        // A stronger ray lowers the exponent, and its light reaches further in from the rim; the
        // floor of 0.3 keeps the exponent at 10 or less.
        return (Solids.Step(0.98f, 0.93f, away) * MathF.Pow(Math.Clamp((away - 0.55f) / 0.39f, 0, 1), 3 / MathF.Max(rays, 0.3f)), 1);
    }

    private static (float, float) Scorch(float u, float v)
    {
        var rays = Noise.Layers(new Vector3(Vector2.Normalize(new Vector2(u, v)) * 4, 5), 3);
        return (Solids.Step(0.85f + (rays * 0.5f), 0.15f, Length(u, v)) * Solids.Step(1, 0.85f, Length(u, v)), 1);
    }

    /// <summary>Half a turn of a blow, whose edge leads on the right.</summary>
    private static (float, float) Slash(float u, float v)
    {
        // Falls from 1 on the right to 0 on the left over the upper half. The lower half would
        // clamp to 1, so the step on v removes it.
        var fresh = Math.Clamp(1 - (MathF.Atan2(v, u) / MathF.PI), 0, 1) * Solids.Step(0, 0.08f, v);
        return (Solids.Step(0.98f, 0.94f, Length(u, v)) * Solids.Step(0.93f - (0.5f * fresh), 0.95f, Length(u, v)) * MathF.Sqrt(fresh), 1);
    }

    private static (float, float) Saw(float u, float v)
    {
        // Rises from 0 to 1 in each twelfth of the turn and drops back at once, which carries the
        // edge from 0.72 out to 0.96.
        var (away, tooth) = (Length(u, v), (MathF.Atan2(v, u) + MathF.PI) / MathF.Tau * 12 % 1);
        var shade = away < 0.2f ? 0.25f : away < 0.56f ? 0.5f + (0.18f * MathF.Sin(MathF.Atan2(v, u) * 2)) : away < 0.6f ? 0.25f : 1;
        return (Fill(away - 0.72f - (0.24f * tooth)), shade);
    }

    private static (float, float) Lightning(float u, float v)
    {
        var (trunk, fork) = (Zigzag(u * 2.3f, 0.22f) + Zigzag(u * 6.1f, 0.07f), (u + 0.2f) * 0.6f + Zigzag(u * 4.3f, 0.1f));
        // Left of -0.2 there is no fork, and 1 is too far off to light anything. The factor 1.5
        // makes the fork thinner than the trunk.
        var off = MathF.Min(MathF.Abs(v - trunk), u > -0.2f ? MathF.Abs(v - fork) * 1.5f : 1);
        return (MathF.Max(Solids.Step(0.06f, 0.01f, off), 0.4f * Solids.Step(0.2f, 0, off)) * Solids.Step(1, 0.75f, Length(u, v)), 1);

        static float Zigzag(float at, float height) => ((MathF.Abs(at - MathF.Floor(at) - 0.5f) * 4) - 1) * height;
    }

    /// <summary>A winged lizard from below, its beak upwards.</summary>
    private static (float, float) Flyer(float u, float v)
    {
        var span = MathF.Abs(u);
        // The two lines meet at the bend of the wing, at a span of 0.38 and a height of about
        // 0.31; change one and the other must follow.
        var front = span < 0.38f ? 0.1f + (span * 0.55f) : 0.31f - ((span - 0.38f) * 0.75f);
        var back = -0.3f + (span * 0.8f) - (span * span * 0.68f);
        var body = MathF.Max(span - (0.085f * (1 - MathF.Abs(v - 0.05f) / 0.62f)), MathF.Abs(v - 0.05f) - 0.62f);
        // Light falls on the arms and the back, and shines through the skin between the fingers.
        var arm = Solids.Step(0.13f, 0.02f, front - v);
        var finger = MathF.Pow(MathF.Abs(MathF.Cos(MathF.Atan2(0.34f - v, span - 0.3f) * 3.5f)), 14);
        var spine = Solids.Step(0.1f, 0, span);
        var shade = 0.34f + (0.5f * arm) + (0.2f * finger) + (0.5f * spine) + (0.12f * u);
        // The wing is what lies behind the front edge, before the back edge and within 0.95; the
        // smaller distance then joins the body to it.
        return (Fill(MathF.Min(MathF.Max(MathF.Max(v - front, back - v), span - 0.95f), body)), Math.Clamp(shade, 0.2f, 1));
    }

    private static (float, float) Plus(float u, float v) =>
        Rimmed(MathF.Max(MathF.Min(MathF.Abs(u), MathF.Abs(v)) - 0.24f, MathF.Max(MathF.Abs(u), MathF.Abs(v)) - 0.72f));

    /// <summary>
    /// The inner fold makes two stripes of one, 0.32 above and below its middle, and both bend down
    /// to the sides.
    /// </summary>
    private static (float, float) Chevron(float u, float v) =>
        Rimmed(MathF.Max((MathF.Abs(MathF.Abs(v + (MathF.Abs(u) * 0.8f) - 0.27f) - 0.32f) * 0.8f) - 0.13f, MathF.Abs(u) - 0.66f));

    private static (float, float) Shield(float u, float v) => Rimmed(ShieldOutline(u, v));

    /// <summary>
    /// A zigzag 0.11 to either side is cut out, its middle swinging between -0.15 and 0.15. As the
    /// rim is 0.11 wide too, it closes in from both sides and darkens the crack. Adding 2 keeps the
    /// remainder positive.
    /// </summary>
    private static (float, float) BrokenShield(float u, float v) =>
        Rimmed(MathF.Max(ShieldOutline(u, v), 0.11f - MathF.Abs(u - (0.3f * MathF.Abs((((v + 2) * 2.2f) % 2) - 1)) + 0.15f)));

    /// <summary>
    /// Straight sides at 0.62 go over into arcs of radius 1.17 at a height of 0.2, without a step
    /// because 1.17 - 0.55 is 0.62. The arcs meet at about -0.83.
    /// </summary>
    private static float ShieldOutline(float u, float v) =>
        MathF.Max(v - 0.75f + (MathF.Abs(u) * 0.25f), v > 0.2f ? MathF.Abs(u) - 0.62f : Length(MathF.Abs(u) + 0.55f, v - 0.2f) - 1.17f);

    private static (float, float) Crosshair(float u, float v)
    {
        var ticks = MathF.Max(MathF.Min(MathF.Abs(u), MathF.Abs(v)) - 0.045f, MathF.Abs(Length(u, v) - 0.62f) - 0.22f);
        var distance = MathF.Min(MathF.Abs(Length(u, v) - 0.64f) - 0.03f, ticks);
        return (MathF.Max(Fill(distance), 0.6f * Fill(distance - 0.04f)), Fill(distance));
    }

    /// <summary>
    /// A circle joined to a wedge with its tip at about 0.74; the wedge's sides just touch the
    /// circle, so no corner shows.
    /// </summary>
    private static (float, float) Drop(float u, float v) =>
        Rimmed(MathF.Min(Length(u, v + 0.3f) - 0.48f, MathF.Max((MathF.Abs(u) * 0.89f) + (v * 0.46f) - 0.34f, -v - 0.1f)));

    private static (float, float) Plate(float u, float v)
    {
        var distance = MathF.Max(MathF.Abs(u), (MathF.Abs(u) * 0.5f) + (MathF.Abs(v) * 0.866f)) - 0.8f;
        return (Fill(distance) * (0.3f + (0.7f * Solids.Step(-0.25f, -0.08f, distance))), 1);
    }

    private static (float, float) Jaws(float u, float v)
    {
        var gum = 0.78f - (0.62f * u * u);
        // The lower row is shifted by half a tooth, so that its points stand between the upper
        // ones.
        var tooth = MathF.Abs((((u + 2) * 3.1f) + (v > 0 ? 0 : 0.5f)) % 1 - 0.5f) * 2;
        var fang = Fill((gum - 0.06f - (0.5f * tooth) - MathF.Abs(v)) * 0.4f);
        return (fang * Solids.Step(gum + 0.1f, gum - 0.2f, MathF.Abs(v)) * Solids.Step(0.85f, 0.6f, MathF.Abs(u)), 1);
    }

    private static (float, float) Ball(float u, float v) =>
        (Fill(Length(u, v) - 0.9f), 0.45f + (0.55f * Solids.Step(1.1f, 0.1f, Length(u + 0.3f, v - 0.35f))));

    /// <summary>Lumpier and denser than a puff: fire and the smoke of a blast.</summary>
    private static (float, float) Billow(float u, float v)
    {
        var lumps = MathF.Abs(Noise.Layers(new Vector3(u * 1.9f, v * 1.9f, 7), 3));
        var away = Length(u, v);
        var alpha = Solids.Step(0.82f, 0.5f, away - (lumps * 0.7f) + 0.08f) * Solids.Step(1, 0.85f, away);
        return (alpha, Math.Clamp(0.86f + (lumps * 0.9f) - (away * 0.3f), 0.4f, 1));
    }

    /// <summary>
    /// Powers below 1 pull the sides inwards to a star: it reaches 1 along the axes but only about
    /// 0.28 in u and v on the diagonals.
    /// </summary>
    private static (float, float) Glint(float u, float v) =>
        (Solids.Step(1, 0.35f, MathF.Pow(MathF.Abs(u), 0.55f) + MathF.Pow(MathF.Abs(v), 0.55f)), 1);

    /// <summary>A ring in three arcs, which is seen to turn.</summary>
    private static (float, float) Dial(float u, float v)
    {
        // Above 0 within 0.05 of the middle of each third, which cuts three gaps of 12 degrees
        // into the ring.
        var gap = 0.05f - MathF.Abs(((MathF.Atan2(v, u) + MathF.PI) / MathF.Tau * 3 % 1) - 0.5f);
        var away = Length(u, v);
        return (MathF.Max(Fill(MathF.Max(MathF.Abs(away - 0.9f) - 0.045f, gap * 2)),
            0.3f * Solids.Step(0.55f, 0.9f, away) * Fill(away - 0.9f)), 1);
    }
}
