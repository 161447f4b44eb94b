using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Tells of the selected module or ability.</summary>
public sealed class CommonItemDescriptionWidget : Component
{
    /// <summary>Whose it is.</summary>
    [Authored]
    private Text _tharnName = null!;

    [Authored]
    private Text _name = null!;

    [Authored]
    private Text _rarityText = null!;

    [Authored]
    private Text _power = null!;

    [Authored]
    private StateStyleComponent _rarity = null!;

    [Authored]
    private StateStyleComponent _marks = null!;

    [Authored]
    private SceneObject _equippedIcon = null!;

    [Authored]
    private SceneObject _info = null!;

    public Text Description = null!;

    /// <summary>Against the one in the slot: as strong, stronger, weaker.</summary>
    public StateStyleComponent PowerState = null!;
    public DescriptionRowWidget[] Stats = [];
    public SlidingPanel Animation = null!;
    public ProfileActionPanelWidget ActionPanel = null!;

    public void SetInfo(string? tharnNameKey, string nameKey, Rarity rarity, string? rarityKey, int power, bool isEquipped)
    {
        _tharnName.Localize(tharnNameKey);
        _name.Localize(nameKey);
        _power.WriteAmount(power);
        _rarity.ApplyStyle((int)rarity);
        _marks.ApplyStyle((int)rarity);
        _rarityText.Localize(rarityKey);
        _equippedIcon.Active = isEquipped;
    }

    /// <summary>There is nothing to tell of.</summary>
    public void SetEmpty(bool isEmpty) => _info.Active = !isEmpty;
}
