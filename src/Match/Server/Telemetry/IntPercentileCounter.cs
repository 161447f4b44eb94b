using System.Text;
using System.Text.Json.Nodes;
using Tharn.Net;

namespace Server.Tool;

/// <summary>
/// How a figure was spread over the last minute. Values are sorted in batches, and the percentiles are the mean of those of the batches;
/// least and greatest are exact. Any thread may add.
/// </summary>
public sealed class IntPercentileCounter(string name, int batchSize = IntPercentileCounter.DefaultSize) : IMetric, IValueCounter
{
    public const int DefaultSize = 512;

    private readonly ushort[] _vals = new ushort[batchSize];
    private readonly string[] _jsonNames = Array.ConvertAll(BatchNode.Names, value => $"{name}.{value}.1min");
    private readonly string[] _prometheusNames =
        Array.ConvertAll(BatchNode.Names, value => $"{MetricNames.ToPrometheus(name)}_{value}_1min ");
    private int _pos;
    private double _lastValueTime;
    private BatchNode? _head;
    private BatchNode? _tail;
    private BatchNode? _free;

    /// <summary>As of the last <see cref="Prepare"/>.</summary>
    public BatchNode Total { get; } = new();

    public static ushort Clamp(int value) => (ushort)Math.Clamp(value, 0, ushort.MaxValue);

    /// <param name="time">Seconds.</param>
    public void Add(int value, double time)
    {
        lock (_vals)
        {
            _vals[_pos++] = Clamp(value);
            _lastValueTime = time;
            if (_pos == _vals.Length) FinishBatch();
            CleanUp(time);
        }
    }

    public void Prepare(double time)
    {
        lock (_vals) Summarize(time);
    }

    public void ClearTotal() => Total.Clear();

    public void Serialize(JsonObject metrics)
    {
        for (var i = 0; i < _jsonNames.Length; i++) metrics[_jsonNames[i]] = (int)Total[i];
    }

    public void Serialize(StringBuilder text)
    {
        for (var i = 0; i < _prometheusNames.Length; i++) text.Append(_prometheusNames[i]).Append(Total[i]).Append('\n');
    }

    private void Summarize(double time)
    {
        CleanUp(time);
        int min = ushort.MaxValue, max = 0, count = 0, med = 0, p90 = 0, p95 = 0, p99 = 0;
        for (var batch = _head; batch is not null; batch = batch.Next) Count(batch);
        if (_pos > 0)
        {
            var rest = Rent();
            rest.Fill(_vals.AsSpan(0, _pos));
            Count(rest);
            Return(rest);
        }

        if (count == 0) return;
        (Total.Min, Total.Max, Total.Med) = ((ushort)min, (ushort)max, (ushort)(med / count));
        (Total.P90, Total.P95, Total.P99) = ((ushort)(p90 / count), (ushort)(p95 / count), (ushort)(p99 / count));

        void Count(BatchNode batch)
        {
            count++;
            min = Math.Min(min, batch.Min);
            max = Math.Max(max, batch.Max);
            med += batch.Med;
            p90 += batch.P90;
            p95 += batch.P95;
            p99 += batch.P99;
        }
    }

    private void FinishBatch()
    {
        var batch = Rent();
        batch.Fill(_vals);
        batch.LastValueTime = _lastValueTime;
        if (_tail is null) _head = batch;
        else _tail.Next = batch;
        _tail = batch;
        _pos = 0;
    }

    private void CleanUp(double time)
    {
        if (_pos > 0 && time - _lastValueTime > MetricNames.SecondsInMinute)
        {
            _pos = 0;
            if (_head is null) ClearTotal();
        }

        if (_head is not { } oldest || time - oldest.LastValueTime <= MetricNames.SecondsInMinute) return;
        _head = oldest.Next;
        Return(oldest);
        if (_head is not null) return;
        _tail = null;
        ClearTotal();
    }

    private BatchNode Rent()
    {
        if (_free is not { } node) return new BatchNode();
        _free = node.Next;
        node.Next = null;
        return node;
    }

    private void Return(BatchNode node)
    {
        node.Next = _free;
        _free = node;
    }

    /// <summary>How the values of one batch were spread.</summary>
    public sealed class BatchNode
    {
        internal static readonly string[] Names = ["p90", "p95", "p99", "min", "med", "max"];

        public ushort Min { get; internal set; }

        public ushort Max { get; internal set; }

        public ushort Med { get; internal set; }

        public ushort P90 { get; internal set; }

        public ushort P95 { get; internal set; }

        public ushort P99 { get; internal set; }

        internal double LastValueTime { get; set; }

        internal BatchNode? Next { get; set; }

        /// <summary>In the order of the names.</summary>
        internal ushort this[int index] => index switch { 0 => P90, 1 => P95, 2 => P99, 3 => Min, 4 => Med, _ => Max };

        internal void Fill(Span<ushort> values)
        {
            values.Sort();
            (Min, Max) = (values[0], values[^1]);
            (Med, P90) = (values[(int)(values.Length * 0.5)], values[(int)(values.Length * 0.9)]);
            (P95, P99) = (values[(int)(values.Length * 0.95)], values[(int)(values.Length * 0.99)]);
        }

        internal void Clear() => Min = Max = Med = P90 = P95 = P99 = 0;
    }
}
