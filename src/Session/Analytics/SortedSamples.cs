namespace Session.Analytics;

/// <summary>Samples of one figure from the least to the greatest. Of none, everything is 0.</summary>
internal sealed class SortedSamples(IEnumerable<float> samples)
{
    private readonly float[] _values = [.. samples.Order()];

    public float Min => At(0);

    public float Max => At(_values.Length - 1);

    public double Sum => _values.Sum(value => (double)value);

    public float Average => _values.Length == 0 ? 0 : (float)(Sum / _values.Length);

    /// <summary>Of two in the middle, the lesser.</summary>
    public float Median => At((_values.Length - 1) / 2);

    public float GetPercentile(int percentile) => At((int)MathF.Round(percentile * 0.01f * _values.Length));

    public SortedSamples Select(Func<float, float> convert) => new(_values.Select(convert));

    private float At(int index) => _values.Length == 0 ? 0 : _values[Math.Min(index, _values.Length - 1)];
}
