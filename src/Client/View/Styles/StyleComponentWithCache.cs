namespace Client.View;

/// <summary>Applies a style only when it differs from the last one, for those who set it every frame.</summary>
public sealed class StyleComponentWithCache(BaseStyleComponent styleComponent)
{
    private string _subStyleName = "";
    private int _subStyleId = int.MinValue;

    public void ApplyStyle(string subStyleName)
    {
        if (subStyleName == _subStyleName) return;
        _subStyleName = subStyleName;
        styleComponent.ApplyStyle(subStyleName);
    }

    public void ApplyStyle(int subStyleId)
    {
        if (subStyleId == _subStyleId) return;
        _subStyleId = subStyleId;
        styleComponent.ApplyStyle(subStyleId);
    }
}
