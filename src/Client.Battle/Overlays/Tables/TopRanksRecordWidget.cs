using Client.Texts;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The best of the match in one thing.</summary>
public sealed class TopRanksRecordWidget : Component
{
    private const int Nobody = 3;

    public ColorStyleComponent GlowStyle = null!;
    public ColorStyleComponent NameStyle = null!;
    public new Text Name = null!;
    public Text Value = null!;

    private float _value = -1;
    private string? _name;

    public void Show(TopInfo info)
    {
        if (info.Value == _value && info.Name == _name) return;
        (_value, _name) = (info.Value, info.Name);
        var isHeld = info.Name.Length > 0;
        Name.WriteTyped(isHeld ? info.Name : LocalizationWrapper.Localize(LocalizationKeys.Nobody));
        Value.Write(isHeld ? (int)info.Value : 0);
        var style = !isHeld ? Nobody : info.Color switch
        {
            PlayerColorType.Local => 0,
            PlayerColorType.Ally => 1,
            _ => 2,
        };
        GlowStyle.ApplyStyle(style);
        NameStyle.ApplyStyle(style);
    }
}
