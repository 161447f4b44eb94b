using Engine;
using Tharn.Common.Logger;

namespace Client.View;

/// <summary>Gives its element one of the looks of a style.</summary>
public abstract class BaseStyleComponent : Component
{
    /// <summary>The entry that the template was drawn with; nothing reads it while the game runs.</summary>
    public int Selected;

    public abstract IReadOnlyList<string> Names { get; }

    public abstract void ApplyStyle(string subStyleName);

    public abstract void ApplyStyle(int subStyleId);

    /// <summary>The way to another look, where there is one between.</summary>
    public virtual Sequence? To(int subStyleId, float duration) => null;
}

public abstract class BaseStyleComponent<T, TStyle> : BaseStyleComponent where TStyle : BaseStyle<T> where T : new()
{
    public TStyle? Style;

    public override IReadOnlyList<string> Names => Style!.Names;

    public override void ApplyStyle(string subStyleName) => ApplyStyle(Style!.Find(subStyleName));

    public override void ApplyStyle(int subStyleId)
    {
        if (subStyleId >= 0 && subStyleId < Style!.Values.Count) ApplyStyle(Style.Values[subStyleId]);
        else Log.Error($"Style {Style!.Name} have no substyle with id {subStyleId}");
    }

    public abstract void ApplyStyle(T value);
}
