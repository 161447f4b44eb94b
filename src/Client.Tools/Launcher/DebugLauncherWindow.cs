using Client.Kit;
using Client.Screens;
using Client.View;
using Session.Preferences;
using Tharn.Content;

namespace Client.Tools;

/// <summary>What the debug launcher offers.</summary>
/// <param name="Addresses">Known game servers; what stands behind an "@" is a name for people.</param>
public sealed record LauncherOffer(string[] Addresses, bool LocalPlayIsEnabled);

/// <inheritdoc cref="IDebugLauncherWindow"/>
public sealed class DebugLauncherWindow(
    IPrefsDataProvider prefsDataProvider, IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, LauncherOffer? offer = null)
    : BaseWindow<DebugLauncherScreen>(prefabsProvider, uiRootProvider, "debuglauncherscreen.prefab", true, null, "debugroomwidget.prefab"),
        IDebugLauncherWindow
{
    private CardList<DebugRoomWidget> _rooms = null!;

    public UIMessage<string, string> CreateAndConnect { get; } = new();

    public UIMessage<string> RefreshRoomList { get; } = new();

    public UIMessage<string, string, string> ConnectToRoom { get; } = new();

    public UIMessage<string> PlayLocal { get; } = new();

    public void UpdateRoomList(string data) => _rooms.Show(DebugRoomData.ReadAll(data), (row, room) =>
    {
        row.LoadView(room.Id, room.Players.Count, string.Join(", ", room.Players));
        row.SelectionButton.Does(() => ConnectToRoom.Set(Widget.ServerAddress, room.Id, Widget.PlayerName));
    });

    protected override void OnWidgetInstantiate()
    {
        _rooms = new CardList<DebugRoomWidget>(GetResourceById("debugroomwidget.prefab")!.GetComponent<DebugRoomWidget>()!,
            Widget.RoomAnchor);
        Widget.CreateAndConnectButton.Clicked.AddListener(() => CreateAndConnect.Set(Widget.ServerAddress, Widget.PlayerName));
        Widget.PlayLocalButton.Clicked.AddListener(() => PlayLocal.Set(Widget.PlayerName));
        Widget.RefreshButton.Clicked.AddListener(() => RefreshRoomList.Set(Widget.ServerAddress));
        Widget.LoadView(offer?.Addresses ?? [], offer is { LocalPlayIsEnabled: true }, prefsDataProvider);
    }
}
