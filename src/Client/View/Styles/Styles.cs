using Engine;
using Tharn.Common.Logger;

namespace Client.View;

/// <summary>A list of looks for one kind of element, each with a name. Code chooses one by its number.</summary>
public abstract class BaseStyle : Asset
{
    public List<string> Names = [];

    public int Count => Names.Count;
}

/// <summary>Entry i is the pair of <see cref="BaseStyle.Names"/>[i] and <see cref="Values"/>[i].</summary>
public abstract class BaseStyle<T> : BaseStyle where T : new()
{
    public List<T> Values = [];

    public (string Name, T Value) this[int index] => (Names[index], Values[index]);

    public bool Contains(string name) => Names.Contains(name);

    public void Add(string name, T value)
    {
        Names.Add(name);
        Values.Add(value);
    }

    public void RemoveAt(int index)
    {
        Names.RemoveAt(index);
        Values.RemoveAt(index);
    }

    /// <summary>An empty value, and an error in the log, where nothing has this name.</summary>
    public T Find(string name)
    {
        var index = Names.IndexOf(name);
        if (index >= 0) return Values[index];
        Log.Error("Wrong style name " + name);
        return new T();
    }
}

public sealed class ColorStyle : BaseStyle<Color>;

public sealed class ButtonStyle : BaseStyle<ControlColors>;

public sealed class LocalKey
{
    [Names(Named.Text)] public string Key = "";

    public override string ToString() => Key;
}

public sealed class LocalizationStyle : BaseStyle<LocalKey>;

public sealed class SpriteSettings
{
    public Sprite? Sprite;
}

public sealed class SpriteStyle : BaseStyle<SpriteSettings>;

public sealed class TextSetting
{
    public string Font = "";
    public Material? FontMaterial;
    public float FontSize;
    public float LineSpacing = 1;
}

public sealed class TextStyle : BaseStyle<TextSetting>;
