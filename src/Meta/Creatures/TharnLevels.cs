namespace Tharn.Meta;

/// <summary>The lowest and the highest level among some creatures.</summary>
public sealed class TharnLevels(int level)
{
    public int Min { get; private set; } = level;

    public int Max { get; private set; } = level;

    public void Apply(int level) => (Min, Max) = (Math.Min(Min, level), Math.Max(Max, level));
}
