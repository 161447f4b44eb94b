/*
 * Fills a pooled ability picture through style components: SetView sets icon, rarity and the
 * normal state, and SetLockedView then changes the state alone, so it must come after SetView.
 */
using Client.View;
using Engine;

namespace Client.Kit;

/// <summary>The picture of an ability, in cells and on cards.</summary>
public sealed class AbilityItemWidget : PoolObject
{
    private const int Normal = 0;
    private const int Locked = 1;

    [Authored]
    private Image _icon = null!;

    [Authored]
    private StateStyleComponent? _rarityStyle;

    [Authored]
    private StateStyleComponent _stateStyle = null!;

    /// <summary>For what the creature was born with.</summary>
    [Authored]
    private SceneObject? _nativeFrame;

    [Authored]
    private SceneObject? _regularFrame;

    public void SetView(Sprite? icon, int rarity)
    {
        _icon.Sprite = icon;
        _rarityStyle?.ApplyStyle(rarity);
        _stateStyle.ApplyStyle(Normal);
    }

    /// <summary>
    /// The shorter overload leaves both frames as they were; this one shows one and hides the
    /// other, where they are authored.
    /// </summary>
    public void SetView(Sprite? icon, int rarity, bool isNative)
    {
        SetView(icon, rarity);
        if (_nativeFrame is not null) _nativeFrame.Active = isNative;
        if (_regularFrame is not null) _regularFrame.Active = !isNative;
    }

    public void SetLockedView() => _stateStyle.ApplyStyle(Locked);
}
