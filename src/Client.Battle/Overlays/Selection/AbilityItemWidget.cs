using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The small picture of an ability.</summary>
public sealed class AbilityItemWidget : PoolObject
{
    private const int Normal = 0;
    private const int Locked = 1;

    [Authored]
    private Image _icon = null!;

    [Authored]
    private BaseStyleComponent? _rarityStyle = null;

    [Authored]
    private StateStyleComponent _stateStyle = null!;

    public void SetView(Sprite? icon, int rarity)
    {
        _icon.Sprite = icon;
        _rarityStyle?.ApplyStyle(rarity);
        _stateStyle.ApplyStyle(Normal);
    }

    public void SetLockedView() => _stateStyle.ApplyStyle(Locked);
}
