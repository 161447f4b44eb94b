using System.Numerics;
using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The parts of <see cref="MetaUpBarWindow"/>. Its left side shows the player in the lobby, elsewhere the ways out.</summary>
public sealed class MetaHudWidget : UiAnimation
{
    private const float Change = 0.2f;

    private readonly SequenceSlot _lobbyState = new();
    private readonly SequenceSlot _slotPurchase = new();

    public LobbyLeagueWidget LobbyLeagueWidget = null!;
    public CurrencyWidget SoftValue = null!;
    public CurrencyWidget HardValue = null!;
    public CurrencyWidget KeysValue = null!;
    public PlayerWidget PlayerWidget = null!;
    public UpBarPremiumWidget Premium = null!;
    public Text WindowName = null!;
    public Button Settings = null!;
    public Button Inbox = null!;
    public Button Back = null!;
    public Button Bank = null!;
    public Button ToBattle = null!;
    public Button GetMoreHard = null!;
    public SceneObject InboxNotify = null!;
    public SceneObject SettingsNotufy = null!;
    public SceneObject ProfileBox = null!;
    public SceneObject Navigation = null!;
    public SceneObject TooltipHaveNoSoft = null!;
    public SceneObject TooltipHaveNoHard = null!;
    public Text HaveNoHard = null!;
    public TutorialFlagWidget TutorialWidget = null!;

    [Authored]
    private RectTransform _bar = null!;

    /// <summary>Grows as its side comes.</summary>
    [Authored]
    private RectTransform _navigationIcon = null!;

    [Authored]
    private RectTransform _profileIcon = null!;

    /// <summary>Behind the bar where a scene is seen through.</summary>
    [Authored]
    private SceneObject _lobbyBackground = null!;

    public void SetLobbyState(bool isLobby)
    {
        _lobbyBackground.Active = isLobby;
        var icon = isLobby ? _profileIcon : _navigationIcon;
        icon.LocalScale = new Vector3(0.6f);
        Restart(_lobbyState).Scale(icon, 1, Change).Ease(EaseKind.OutBack);
    }

    /// <summary>Leaves the picture to the creature that walks into the new slot.</summary>
    public void BuySlot()
    {
        _bar.AnchoredPosition = new Vector2(0, 250);
        Restart(_slotPurchase).Wait(4).Y(_bar, 0, 0.25f);
    }

    protected override void OnRectChanged()
    {
        SoftValue.Fit();
        HardValue.Fit();
        KeysValue.Fit();
    }
}
