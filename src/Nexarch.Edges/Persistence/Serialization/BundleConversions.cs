using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Serialization;

// Inside a catalog, the texts of a bundle are positions in the catalog's directory of strings, which is then given as the pool.

/// <summary>Domain objects to messages.</summary>
internal static partial class ToDtoConversions
{
    private static readonly TimeSpan LongestDuration = TimeSpan.FromSeconds(Duration.MaxSeconds);

    /// <summary>The text of a value takes its place in the pool before that of its path.</summary>
    public static Proto.Bundle ToDto(this IReadonlyBundle bundle, InternPool<string>? stringsPool = null)
    {
        var dto = new Proto.Bundle();
        foreach (var (path, value) in bundle)
        {
            var entry = new Proto.Bundle.Types.Entry { Value = value.ToDto(stringsPool) };
            if (stringsPool is null) entry.PathString = path.Value;
            else entry.PathStringIdx = stringsPool.Intern(path.Value);

            dto.Entries.Add(entry);
        }

        return dto;
    }

    public static Proto.BundleValue ToDto(this BundleValue value, InternPool<string>? stringsPool = null)
    {
        var type = value.UnderlyingType;
        return type == typeof(long) ? new() { Long = value.AsLong() }
            : type == typeof(double) ? new() { Double = value.AsDouble() }
            : type == typeof(string) ? ToDto(value.AsString(), stringsPool)
            : type == typeof(bool) ? new() { Bool = value.AsBool() }
            : type == typeof(TimeSpan) ? new() { Duration = value.AsTimeSpan().ToDto() }
            : type == typeof(long[]) ? new() { LongArray = new() { Value = { value.AsLongArray() } } }
            : type == typeof(double[]) ? new() { DoubleArray = new() { Value = { value.AsDoubleArray() } } }
            : type == typeof(string[]) ? ToDto(value.AsStringArray(), stringsPool)
            : type == typeof(bool[]) ? new() { BoolArray = new() { Value = { value.AsBoolArray() } } }
            : type == typeof(TimeSpan[]) ? new() { DurationArray = new() { Value = { value.AsTimeSpanArray().Select(ToDto) } } }
            : type == typeof(DateTimeOffset) ? new() { DateTime = value.AsDateTime().UtcTicks }
            : type == typeof(byte[]) ? new() { ByteArray = ByteString.CopyFrom(value.AsByteArray()) }
            : throw new ArgumentException(
                $"Unsupported bundle value type {value.GetType().Name} with underlying type {type.Name}", nameof(value));
    }

    private static Proto.BundleValue ToDto(string text, InternPool<string>? stringsPool) =>
        stringsPool is null ? new() { String = text } : new() { StringIdx = stringsPool.Intern(text) };

    private static Proto.BundleValue ToDto(string[] texts, InternPool<string>? stringsPool) => stringsPool is null
        ? new() { StringArray = new() { Value = { texts } } }
        : new() { StringIdxArray = new() { Value = { texts.Select(stringsPool.Intern) } } };

    /// <summary>A longer time span could be written but never read again, and the player with it.</summary>
    private static Duration ToDto(this TimeSpan span)
    {
        Ensure.That(span >= -LongestDuration && span <= LongestDuration, nameof(span), $"Time span {span} is too long to be stored.");
        return Duration.FromTimeSpan(span);
    }
}

/// <summary>Messages to domain objects. A message that lacks something is an error; nothing is read in part.</summary>
internal static partial class ToModelConversions
{
    public static IReadonlyBundle ToModel(this Proto.Bundle? dto, IReadOnlyList<string>? stringsPool = null)
    {
        if (dto is null || dto.Entries.Count == 0) return ReadonlyBundle.Empty;

        var values = new Dictionary<BundlePath, BundleValue>(dto.Entries.Count, BundlePathComparer.Instance);
        foreach (var entry in dto.Entries) values.Add(ToPath(entry, stringsPool), entry.Value.ToModel(stringsPool));

        return new ReadonlyBundle(values, copyOnWrite: false);
    }

    public static BundleValue ToModel(this Proto.BundleValue? dto, IReadOnlyList<string>? stringsPool = null)
    {
        switch (Required(dto).ValueCase)
        {
            case Proto.BundleValue.ValueOneofCase.String:
                return dto!.String;
            case Proto.BundleValue.ValueOneofCase.Long:
                return dto!.Long;
            case Proto.BundleValue.ValueOneofCase.Double:
                return dto!.Double;
            case Proto.BundleValue.ValueOneofCase.Bool:
                return dto!.Bool;
            case Proto.BundleValue.ValueOneofCase.Duration:
                return dto!.Duration.ToTimeSpan();
            case Proto.BundleValue.ValueOneofCase.StringArray:
                return dto!.StringArray.Value.ToArray();
            case Proto.BundleValue.ValueOneofCase.LongArray:
                return dto!.LongArray.Value.ToArray();
            case Proto.BundleValue.ValueOneofCase.DoubleArray:
                return dto!.DoubleArray.Value.ToArray();
            case Proto.BundleValue.ValueOneofCase.BoolArray:
                return dto!.BoolArray.Value.ToArray();
            case Proto.BundleValue.ValueOneofCase.DurationArray:
                return dto!.DurationArray.Value.Select(span => span.ToTimeSpan()).ToArray();
            case Proto.BundleValue.ValueOneofCase.DateTime:
                return new DateTimeOffset(dto!.DateTime, TimeSpan.Zero);
            case Proto.BundleValue.ValueOneofCase.StringIdx:
                return Pool(stringsPool, "value", dto!.ValueCase)[dto.StringIdx];
            case Proto.BundleValue.ValueOneofCase.StringIdxArray:
                var pool = Pool(stringsPool, "value", dto!.ValueCase);
                return dto.StringIdxArray.Value.Select(index => pool[index]).ToArray();
            case Proto.BundleValue.ValueOneofCase.ByteArray:
                return dto!.ByteArray.ToByteArray();
            default:
                throw new ArgumentException($"Unsupported bundle value (dto={dto})", nameof(dto));
        }
    }

    /// <summary>Old data holds its paths in other fields.</summary>
    public static BundlePath ToPath(Proto.Bundle.Types.Entry entry, IReadOnlyList<string>? stringsPool)
    {
#pragma warning disable CS0612
        return entry.PathObsolete is { } message ? message.Value
            : entry.PathStrObsolete is { Length: > 0 } text ? text
#pragma warning restore CS0612
            : entry.PathCase switch
            {
                Proto.Bundle.Types.Entry.PathOneofCase.PathStringIdx => Pool(stringsPool, "path", "StringIdx")[entry.PathStringIdx],
                Proto.Bundle.Types.Entry.PathOneofCase.PathString => entry.PathString,
                _ => throw new NexarchException($"Unsupported bundle path type: {entry.PathCase}"),
            };
    }

    private static IReadOnlyList<string> Pool(IReadOnlyList<string>? stringsPool, string what, object type) =>
        Ensure.NotNull(stringsPool, nameof(stringsPool), $"Bundle {what} type is {type} but strings pool is null");

    private static T Required<T>(T? message)
        where T : class, IMessage => message ?? throw new NexarchException($"A message lacks its {typeof(T).Name}.");
}
