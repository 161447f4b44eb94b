namespace Client.Lobby;

/// <summary>Leaves of a photo a dark shape with a glowing outline: something that is not whole yet.</summary>
internal static class ShardsPhotoFilter
{
    /// <summary>Pixels of a photo 512 high that the glow reaches inwards.</summary>
    private const int Reach = 14;

    public static void Apply(byte[] pixels, int width, int height)
    {
        var reach = Math.Max(2, Reach * height / 512);
        var cover = Blur(Blur(pixels.Where(static (_, index) => index % 4 == 3).Select(static alpha => (float)alpha).ToArray(), width, 1,
            reach), width, width, reach);
        for (var index = 0; index < cover.Length; index++)
        {
            var at = index * 4;
            var shade = ((pixels[at] * 3) + (pixels[at + 1] * 6) + pixels[at + 2]) / 10f;
            var edge = Math.Clamp((255 - cover[index]) / 128, 0, 1);
            (pixels[at], pixels[at + 1], pixels[at + 2]) = (Mix(0.14f, 205), Mix(0.22f, 242), Mix(0.24f, 43));

            byte Mix(float dark, float glow) => (byte)Math.Clamp((shade * dark * (1 - edge)) + (glow * edge), 0, 255);
        }
    }

    /// <summary>The mean of a stretch around each number, along rows (step 1) or columns (step: the width).</summary>
    private static float[] Blur(float[] values, int width, int step, int reach)
    {
        var (result, height) = (new float[values.Length], values.Length / width);
        var (lines, length, next) = step == 1 ? (height, width, width) : (width, height, 1);
        for (var line = 0; line < lines; line++)
        {
            var (start, sum) = (line * next, 0f);
            for (var at = -reach; at < length + reach; at++)
            {
                if (at + reach < length && at + reach >= 0) sum += values[start + ((at + reach) * step)];
                if (at - reach - 1 >= 0 && at - reach - 1 < length) sum -= values[start + ((at - reach - 1) * step)];
                if (at >= 0 && at < length) result[start + (at * step)] = sum / ((2 * reach) + 1);
            }
        }

        return result;
    }
}
