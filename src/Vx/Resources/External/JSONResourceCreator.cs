/*
 * Deserializes UTF-8 JSON into T, first skipping a byte order mark, which JsonSerializer would
 * reject as invalid JSON.
 */
using System.Text.Json;

namespace VX.ResourceSystem;

/// <summary>Reads an object from a JSON file.</summary>
public sealed class JSONResourceCreator<T>(JsonSerializerOptions? jsonSerializerSettings = null) : IResourceCreator
{
    private static ReadOnlySpan<byte> ByteOrderMark => [0xEF, 0xBB, 0xBF];

    /// <summary>
    /// With the mark, reading starts at index 3, otherwise at 0.
    /// </summary>
    public object? Create(byte[] data) =>
        JsonSerializer.Deserialize<T>(data.AsSpan(data.AsSpan().StartsWith(ByteOrderMark) ? ByteOrderMark.Length : 0),
            jsonSerializerSettings);
}
