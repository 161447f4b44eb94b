using Client.Kit;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>One entry in the inbox's list. Those that are always there have their texts, by keys, in the template.</summary>
public sealed class NewsRowWidget : Component
{
    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _subheader = null!;

    /// <summary>Selected, not selected.</summary>
    [Authored]
    private StateStyleComponent _style = null!;

    [Authored]
    private string _subheaderKey = "";

    public Button ButtonSelect = null!;

    /// <summary>The player has not looked at it yet.</summary>
    public NotificationDot Dot = null!;
    public string Header = "";
    public string Text = "";

    /// <summary>Of the entry's button, by its key.</summary>
    public string ButtonText = "";
    public Sprite? Sprite;
    public InboxActionId ActionId;

    /// <summary>It can switch the hints on again.</summary>
    public bool TutorialHint;

    public void Initialize()
    {
        _header.Localize(Header);
        _subheader.Localize(_subheaderKey);
    }

    /// <summary>Shows texts as they are.</summary>
    public void Initialize(string title, string subtitle) => (_header.Value, _subheader.Value) = (title, subtitle);

    public void SetSelected(bool isSelected, Action select)
    {
        _style.ApplyStyle(isSelected ? 0 : 1);
        ButtonSelect.Chooses(isSelected, select);
    }
}
