using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A part of a weapon or an armour, in cells of any kind.</summary>
public sealed class DetailItemWidget : PoolObject
{
    [Authored]
    private Image _icon = null!;

    public void SetData(Sprite? icon) => _icon.Sprite = icon;
}
