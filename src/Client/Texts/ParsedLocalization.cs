namespace Client.Texts;

/// <summary>The texts of one language as they are authored: keys and values side by side.</summary>
public sealed class ParsedLocalization
{
    private readonly List<string> _keys = [];
    private readonly List<string> _values = [];

    /// <summary>A new map from key to text. Of a key that stands twice the later text counts.</summary>
    public Dictionary<string, string> GetData()
    {
        var data = new Dictionary<string, string>(_keys.Count, StringComparer.Ordinal);
        for (var index = 0; index < _keys.Count; index++) data[_keys[index]] = _values[index];
        return data;
    }

    /// <summary>Replaces all texts.</summary>
    public void FillData(IEnumerable<KeyValuePair<string, string>> data)
    {
        _keys.Clear();
        _values.Clear();
        foreach (var (key, value) in data)
        {
            _keys.Add(key);
            _values.Add(value);
        }
    }
}
