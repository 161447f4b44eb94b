using Client.Texts;
using Engine;

namespace Client.Lobby;

/// <summary>The parts of <see cref="InboxWindow"/>.</summary>
public sealed class InboxWidget : Component
{
    public Button Close = null!;

    /// <summary>Beside the popup.</summary>
    public Button Veil = null!;

    /// <summary>The button of most entries; some bring one of their own into <see cref="ButtonsContainer"/>.</summary>
    public Button Action = null!;
    public Text ActionText = null!;
    public Transform ButtonsContainer = null!;

    /// <summary>Switches the hints on again.</summary>
    public Button TutorOn = null!;

    /// <summary>To the game's pages on the networks where players talk.</summary>
    public Button Facebook = null!;
    public Button Youtube = null!;
    public Button Twitter = null!;
    public Button Reddit = null!;
    public Button Discord = null!;
    public Transform TabsContainer = null!;

    /// <summary>Entries that are always there.</summary>
    public NewsRowWidget[] StaticTabs = [];
    public Text Header = null!;
    public Text Body = null!;
    public Image HeaderImage = null!;

    /// <summary>Takes the picture that an entry brings with it.</summary>
    public Transform PictureContainer = null!;
    public CompensationListWidget Compensation = null!;
}

/// <summary>What a player got for things that left the game.</summary>
public sealed class CompensationListWidget : Component
{
    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _body = null!;

    /// <param name="compensation">Shown as it is.</param>
    public void SetData(string playerId, string compensation)
    {
        _header.Localize(LocalizationKeys.FactionsNewsCompensationHeader, $"<color=#fff200>{new Typed(playerId)}</color>");
        _body.Value = compensation;
    }
}
