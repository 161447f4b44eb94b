namespace VX.Common.Extensions;

public static class FloatExtenstions
{
    /// <summary>The progress of the whole, while so many of its steps, from the current one on, are under way.</summary>
    public static float LerpProgress(this float progress, int currentIndex, int maxIndex, int length)
    {
        var step = 1f / maxIndex;
        var from = step * currentIndex;
        var to = step * Math.Min(currentIndex + length, maxIndex);
        return from + (Math.Clamp(progress, 0, 1) * (to - from));
    }
}
