/*
 * Paints two patterns pixel by pixel into bytes and wraps them in repeating textures, anew at each
 * call. Grain mixes noise of two sizes and uses it to warp two nets of cells as well; Scales
 * derives height and slope from one net. Rows are painted in parallel, which needs no lock because
 * each writes only its own pixels.
 */
using Engine;

namespace Workshop;

/// <summary>Tileable patterns that the lit materials share.</summary>
public static class MaterialTextures
{
    /// <summary>For stone, soil and ripples: fine grain in red, cracks in green, broad clouds in blue.</summary>
    public static Texture Grain(int side = 512)
    {
        var pixels = new byte[side * side * 4];
        Parallel.For(0, side, row =>
        {
            for (var column = 0; column < side; column++)
            {
                var (u, v, fine, broad, weight) = (column / (float)side, row / (float)side, 0f, 0f, 0.5f);
                for (var octave = 0; octave < 5; octave++)
                {
                    fine += Noise.Tile(u, v, 24 << octave, 3) * weight;
                    broad += Noise.Tile(u, v, 4 << octave, 8) * weight;
                    weight *= 0.55f;
                }

                // Shifting the cells by noise bends their straight borders; both wrap at the
                // picture's edge, so the warp leaves no seam.
                var large = Noise.Cells((u * 9) + (broad * 0.5f), (v * 9) + (fine * 0.12f), 9);
                var small = Noise.Cells((u * 26) + (fine * 0.2f), (v * 26) + (broad * 0.5f), 26);
                // Darkest where borders of both nets meet: with an id and fine noise of 0 it is
                // 0.16 there and 0.62 well inside a piece.
                var cracks = (Math.Clamp((large.Second - large.First) * 7, 0, 1) * 0.30f)
                    + (Math.Clamp((small.Second - small.First) * 4, 0, 1) * 0.16f) + (large.Id * 0.22f) + 0.16f + (fine * 0.35f);
                Pixels.Set(pixels, (row * side) + column, new Vector3(0.5f + (fine * 0.59f), cracks, 0.5f + (broad * 0.59f)));
            }
        });
        return new Texture(side, side, pixels) { Repeats = true };
    }

    /// <summary>Reptile scales: slope in red and green, height in blue, a shade for each scale in alpha.</summary>
    public static Texture Scales(int side = 256, int cells = 22)
    {
        var pixels = new byte[side * side * 4];
        Parallel.For(0, side, row =>
        {
            for (var column = 0; column < side; column++)
            {
                // The difference between neighbours on either side: heights of 0.4 on the left and
                // 0.6 on the right give red 0.5 - 0.2 * 0.745 = 0.351. Level ground gives 0.5. At
                // wraps the coordinates, so column -1 reads the last column.
                var slope = new Vector3(
                    Height(column - 1, row) - Height(column + 1, row), Height(column, row - 1) - Height(column, row + 1), 0);
                var color = new Vector3(0.5f, 0.5f, Height(column, row)) + (slope * 0.745f);
                Pixels.Set(pixels, (row * side) + column, color, At(column, row).Id);
            }
        });
        return new Texture(side, side, pixels) { Repeats = true };

        (float First, float Second, float Id) At(int x, int y) =>
            Noise.Cells((x + side) % side * cells / (float)side, (y + side) % side * cells / (float)side, cells);

        float Height(int x, int y)
        {
            // 0 on the border between scales, rising steeply to a top that sinks a little away
            // from the scale's centre.
            var (first, second, _) = At(x, y);
            return MathF.Min(1, (second - first) * 2.2f) * (1 - (first * 0.35f));
        }
    }
}
