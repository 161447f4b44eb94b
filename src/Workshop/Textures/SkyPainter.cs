using Engine;

namespace Workshop;

/// <summary>The sky, its clouds and the far mesas, painted once into one picture around the arena. Its colours are final.</summary>
public sealed class SkyPainter(AirPlan air)
{
    private const int Width = 4096;
    private const int Height = 1024;

    /// <summary>No table mountain rises above this.</summary>
    private const float Summit = 0.125f;

    private static readonly Quaternion Askew = Quaternion.CreateFromYawPitchRoll(0.6f, 0.7f, 0.5f);

    public Texture Draw()
    {
        var (sun, pixels) = (air.Toward, new byte[Width * Height * 4]);
        Parallel.For(0, Height, row =>
        {
            var up = MathF.Min(RiseOf((row + 0.5f) / Height), 0.9999f);
            var flat = MathF.Sqrt(1 - (up * up));
            for (var column = 0; column < Width; column++)
            {
                var (sine, cosine) = MathF.SinCos((column + 0.5f) / Width * MathF.Tau);
                var direction = new Vector3(sine * flat, up, cosine * flat);
                var color = Air(direction, sun);
                var toSun = MathF.Max(Vector3.Dot(direction, sun), 0);
                // Elsewhere it shines too faintly to change a colour.
                if (toSun > 0.8f) color += new Vector3(3.0f, 2.3f, 1.5f) * ((MathF.Pow(toSun, 900) * 3) + (MathF.Pow(toSun, 90) * 0.30f));
                color = AddClouds(color, direction, sun, toSun);
                color = AddMesas(color, new Vector3(sine, up, cosine), sun);
                Pixels.Set(pixels, (row * Width) + column, Finish(color));
            }
        });
        return new Texture(Width, Height, pixels) { Repeats = true, HasMipmaps = false };
    }

    /// <summary>The sky shader finds its row by (y + 0.18 y³ + 0.1) / 1.28; this is the way back.</summary>
    private static float RiseOf(float row)
    {
        var place = (row * 1.28f) - 0.10f;
        var up = place;
        for (var round = 0; place > 0 && round < 6; round++)
            up -= ((up * (1 + (0.18f * up * up))) - place) / (1 + (0.54f * up * up));
        return up;
    }

    /// <summary>Same formula and numbers as the air in the lit shaders, so that haze and sky meet.</summary>
    private Vector3 Air(Vector3 direction, Vector3 sun)
    {
        var (up, toSun) = (MathF.Max(direction.Y, 0), MathF.Max(Vector3.Dot(direction, sun), 0));
        var glow = toSun * toSun * toSun * toSun;
        return Vector3.Lerp(air.Horizon, air.Zenith, 1 - MathF.Exp(-up * 3.2f)) + (air.SunHaze * (glow * 0.42f * (1 - (up * 0.7f))));
    }

    /// <summary>High thin streaks, then heaped clouds whose sunward edges burn.</summary>
    private Vector3 AddClouds(Vector3 color, Vector3 direction, Vector3 sun, float toSun)
    {
        var up = direction.Y;
        if (up > 0.02f)
        {
            var ceiling = direction / (up + 0.16f);
            var streak = Noise.Layers(new Vector3((ceiling.X * 1.1f) + (ceiling.Z * 0.5f), 3, (ceiling.Z * 2.6f) - (ceiling.X * 0.9f)), 5);
            var white = air.CloudLight * (0.5f + (0.4f * toSun * toSun));
            color = Vector3.Lerp(color, white, Solids.Step(0.06f, 0.60f, streak) * 0.26f * Solids.Step(0.05f, 0.3f, up));
        }

        var heap = Heap(direction, 0.02f);
        var cover = Solids.Step(0.02f, 0.075f, heap);
        if (cover <= 0) return color;
        // A billow is lit where the cloud thins towards the sun and the zenith; a whole heap is darker where much lies above.
        var toward = Vector3.Normalize(sun + new Vector3(0, 0.8f, 0));
        var (near, far) = (Heap(Vector3.Normalize(direction + (toward * 0.014f)), -9),
            Heap(Vector3.Normalize(direction + (toward * 0.06f)), -0.1f));
        var lit = Math.Clamp(0.6f + ((heap - near) * 3.2f) - (Math.Clamp(far, -0.1f, 0.25f) * 1.2f), 0, 1);
        var cloud = Vector3.Lerp(air.CloudDark, air.CloudLight, lit * lit * lit) + (air.SunHaze * MathF.Pow(toSun, 6) * (1 - cover) * 2);
        cloud = Vector3.Lerp(cloud, Air(direction with { Y = 0 }, sun), Solids.Step(0.2f, 0.02f, up) * 0.65f);
        return Vector3.Lerp(color, cloud, cover * 0.96f);
    }

    /// <summary>Above 0 inside a cloud: banks with flat feet, whose tops boil up in billows.</summary>
    /// <param name="least">Below it the caller makes no difference, and it need not be exact.</param>
    private static float Heap(Vector3 direction, float least)
    {
        var point = (direction with { Y = direction.Y * 1.9f } * 3.4f) + new Vector3(4.2f);
        var heap = (0.55f * Noise.At(point)) - 0.13f - (MathF.Abs(direction.Y - 0.2f) * 0.55f)
            - (0.4f * Solids.Step(0.1f, 0.02f, direction.Y));
        point.Y *= 0.7f;
        // All that is still to come adds up to less than twice the next weight.
        for (var weight = 0.3f; weight > 0.015f && heap + (weight * 2) > least; weight *= 0.48f)
        {
            // Each size lies askew to the one before, else their grids show.
            point = Vector3.Transform(point, Askew) * 2.2f;
            heap += weight * MathF.Abs(Noise.At(point));
        }

        return heap;
    }

    /// <summary>Three rows of table mountains, each paler than the one before it.</summary>
    private Vector3 AddMesas(Vector3 color, Vector3 at, Vector3 sun)
    {
        if (at.Y > Summit) return color;
        for (var layer = 2; layer >= 0; layer--)
        {
            var point = at with { Y = layer * 7.3f };
            var noise = Noise.Layers(point * (2.6f + (layer * 0.8f)), 3) + (0.05f * Noise.Layers(point * 31, 3));
            var mesa = (Solids.Step(-0.09f, 0.04f, noise) * 0.022f) + (Solids.Step(0.06f, 0.15f, noise) * 0.026f);
            var top = 0.004f + (layer * 0.010f) + (mesa * (1 + (layer * 0.4f))) + (0.006f * Noise.Layers(point * 22, 3));
            var cover = Solids.Step(top + 0.0015f, top - 0.0015f, at.Y);
            if (cover <= 0) continue;
            var side = Noise.Layers(new Vector3(at.X * 13, (at.Y * 16) + layer, at.Z * 13), 3);
            var face = Math.Clamp(0.40f + (((at.Z * sun.X) - (at.X * sun.Z)) * 0.30f) + (side * 0.9f), 0, 1);
            var rock = Vector3.Lerp(new Vector3(0.10f, 0.15f, 0.28f), new Vector3(0.46f, 0.36f, 0.30f), face);
            var far = Air(at with { Y = 0.02f }, sun) * 0.80f;
            color = Vector3.Lerp(
                color, Vector3.Lerp(rock, far, 0.42f + (layer * 0.17f) + (Solids.Step(0.045f, -0.01f, at.Y) * 0.40f)), cover);
        }

        return color;
    }

    private static Vector3 Finish(Vector3 color)
    {
        color = new Vector3(Curve(color.X), Curve(color.Y), Curve(color.Z));
        color = Vector3.Lerp(new Vector3(Vector3.Dot(color, new Vector3(0.3f, 0.6f, 0.1f))), color, 1.14f);
        return new Vector3(Root(color.X), Root(color.Y), Root(color.Z));

        static float Curve(float value) => value * ((2.51f * value) + 0.03f) / ((value * ((2.43f * value) + 0.59f)) + 0.14f);

        static float Root(float value) => MathF.Sqrt(Math.Clamp(value, 0, 1));
    }
}
