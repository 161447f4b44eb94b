using Engine;

namespace Workshop;

/// <summary>Paints the light of all that glows in an arena, as seen from above.</summary>
internal static class GlowPainter
{
    /// <summary>The light that white stands for.</summary>
    public const float Brightest = 3;

    private const int Side = 1024;
    private const float CrystalReach = 6.5f;

    /// <summary>Null where nothing glows.</summary>
    public static Texture? Draw(ArenaGround ground)
    {
        var plan = ground.Plan;
        var lamps = (
            from number in Enumerable.Range(0, plan.Plants.Length)
            where plan.Plants[number].Kind == GrowthKind.Crystal
            from copy in ground.Scenery.Copies[$"Lit.{GrowthKind.Crystal}{number}"]
            let color = plan.Plants[number].Light.ToVector()
            select (At: new Vector2(copy.At.X, copy.At.Z), Reach: CrystalReach * copy.Size, Light: color * color * 0.6f)).ToList();
        if (plan.IsVolcanic)
            lamps.AddRange(plan.Springs.Select(spring => (spring.At, spring.Radius * 3.6f, new Vector3(0.8f, 0.24f, 0.05f))));
        return lamps.Count == 0 ? null : Pixels.Paint(Side, Side, Light, hasMipmaps: false);

        Vector4 Light(float u, float v)
        {
            var (at, sum) = (((new Vector2(u, v) * 2) - Vector2.One) * plan.Half, Vector3.Zero);
            foreach (var lamp in lamps)
            {
                var near = MathF.Max(0, 1 - (Vector2.Distance(at, lamp.At) / lamp.Reach));
                sum += lamp.Light * near * near;
            }

            return new Vector4(sum, 1);
        }
    }
}
