using System.Text.Json;

namespace Engine;

/// <summary>
/// Small settings by name that outlast the process: whole numbers, numbers and texts. Changes reach the disk with
/// <see cref="Flush"/>. Without a file everything stays in memory.
/// </summary>
public sealed class StoredPreferences
{
    private readonly string? _path;
    private readonly Dictionary<string, object> _values = new(StringComparer.Ordinal);
    private bool _isChanged;
    private bool _isRefused;

    /// <param name="isCopy">The file belongs to another process: it is read once, and nothing is written there.</param>
    public StoredPreferences(string? path = null, bool isCopy = false)
    {
        _path = isCopy ? null : path;
        if (path is null || !File.Exists(path)) return;
        try
        {
            using var document = JsonDocument.Parse(File.ReadAllBytes(path));
            foreach (var member in document.RootElement.EnumerateObject())
            {
                if (member.Value.ValueKind == JsonValueKind.String) _values[member.Name] = member.Value.GetString()!;
                else if (member.Value.ValueKind != JsonValueKind.Number) continue;
                else if (member.Value.TryGetInt32(out var whole)) _values[member.Name] = whole;
                else if (member.Value.TryGetSingle(out var number)) _values[member.Name] = number;
            }
        }
        catch (Exception exception)
            when (exception is JsonException or IOException or InvalidOperationException or UnauthorizedAccessException)
        {
            // Unreadable settings are worth a line, not the start of the game.
            EngineLog.Error($"Stored preferences can't be read and start anew: {exception.Message}");
            _values.Clear();
            if (!isCopy) StoredFile.PutAside(path);
        }
    }

    public bool Has(string key) => _values.ContainsKey(key);

    public int GetInt(string key, int otherwise = 0) => _values.GetValueOrDefault(key) switch
    {
        int whole => whole,
        float number => Numbers.ToInt32(number),
        _ => otherwise,
    };

    public float GetFloat(string key, float otherwise = 0) => _values.GetValueOrDefault(key) switch
    {
        float number => number,
        int whole => whole,
        _ => otherwise,
    };

    public string GetString(string key, string otherwise = "") => _values.GetValueOrDefault(key) as string ?? otherwise;

    public void SetInt(string key, int value) => Set(key, value);

    public void SetFloat(string key, float value) => Set(key, float.IsFinite(value) ? value : 0f);

    public void SetString(string key, string value) => Set(key, value);

    public void Delete(string key) => _isChanged |= _values.Remove(key);

    public void DeleteAll()
    {
        _isChanged |= _values.Count > 0;
        _values.Clear();
    }

    /// <summary>Where the disk takes nothing, the changes last as long as the process, and the next call tries again.</summary>
    public void Flush()
    {
        if (!_isChanged || _path is null) return;
        using var buffer = new MemoryStream();
        using (var writer = new Utf8JsonWriter(buffer, new JsonWriterOptions { Indented = true }))
        {
            writer.WriteStartObject();
            foreach (var (key, value) in _values.OrderBy(pair => pair.Key, StringComparer.Ordinal))
            {
                if (value is string text) writer.WriteString(key, text);
                else if (value is int whole) writer.WriteNumber(key, whole);
                else writer.WriteNumber(key, (float)value);
            }

            writer.WriteEndObject();
        }

        try
        {
            StoredFile.Replace(_path, buffer.GetBuffer().AsSpan(0, (int)buffer.Length), isPrivate: true);
            _isChanged = _isRefused = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            if (!_isRefused) EngineLog.Warning($"Preferences can't be stored: {exception.Message}");
            _isRefused = true;
        }
    }

    private void Set(string key, object value)
    {
        if (_values.TryGetValue(key, out var old) && old.Equals(value)) return;
        _values[key] = value;
        _isChanged = true;
    }
}
