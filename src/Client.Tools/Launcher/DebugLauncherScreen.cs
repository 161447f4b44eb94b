using Engine;
using Session.Preferences;

namespace Client.Tools;

/// <summary>The widget of <see cref="DebugLauncherWindow"/>. It keeps what is typed for the next start.</summary>
public sealed class DebugLauncherScreen : Component
{
    private const string UsualName = "Player";

    private readonly List<Button> _options = [];
    private IDebugData? _data;

    [Authored]
    private InputField _playerNameInputField = null!;

    [Authored]
    private InputField _serverAddressInputField = null!;

    /// <summary>One button for each known address.</summary>
    [Authored]
    private Button _optionTemplate = null!;

    public Button CreateAndConnectButton = null!;
    public Button PlayLocalButton = null!;
    public Button RefreshButton = null!;
    public Transform RoomAnchor = null!;

    public string PlayerName => _playerNameInputField.Value is { Length: > 0 } name ? name : UsualName;

    /// <summary>The last valid one.</summary>
    public string ServerAddress { get; private set; } = "";

    public void LoadView(string[] predefinedServerAddresses, bool localPlayIsEnabled, IPrefsDataProvider prefsDataProvider)
    {
        var data = _data = prefsDataProvider.CommonData.DebugData;
        PlayLocalButton.SceneObject.Active = localPlayIsEnabled;
        _playerNameInputField.SetValueWithoutNotify(data.PlayerName);
        _optionTemplate.SceneObject.Active = false;
        foreach (var (index, address) in predefinedServerAddresses.Index())
        {
            var option = _optionTemplate.SceneObject.Instantiate(_optionTemplate.Transform.Parent).GetComponent<Button>()!;
            option.SceneObject.Active = true;
            option.GetComponentInChildren<Text>(includeInactive: true)!.Value = address.IndexOf('@') is >= 0 and var at
                ? address.Insert(at, "\n")
                : address;
            option.Clicked.AddListener(() => Choose(index, address));
            _options.Add(option);
        }

        Mark(data.ServerAddressIndex);
        if (data.ServerAddress.Length == 0 && predefinedServerAddresses.Length > 0) Choose(0, predefinedServerAddresses[0]);
        else Accept(data.ServerAddress);
    }

    protected override void OnCreated()
    {
        _playerNameInputField.Ended.AddListener(name =>
        {
            if (_data is not null) _data.PlayerName = name;
        });
        _serverAddressInputField.Changed.AddListener(address => RefreshButton.Interactable = IsValid(address));
        _serverAddressInputField.Ended.AddListener(Accept);
    }

    private static bool IsValid(string address) =>
        address.Any(static character => char.IsAsciiLetterOrDigit(character) || character is '-' or '.');

    private void Choose(int index, string address)
    {
        _data!.ServerAddressIndex = index;
        Mark(index);
        Accept(address.Split('@')[0]);
    }

    private void Mark(int chosen)
    {
        foreach (var (index, option) in _options.Index()) option.Interactable = index != Math.Clamp(chosen, 0, _options.Count - 1);
    }

    private void Accept(string address)
    {
        if (IsValid(address))
        {
            ServerAddress = address.Trim();
            if (_data is not null) _data.ServerAddress = ServerAddress;
        }

        _serverAddressInputField.SetValueWithoutNotify(ServerAddress);
        RefreshButton.Interactable = ServerAddress.Length > 0;
    }
}

/// <summary>One match of the list.</summary>
public sealed class DebugRoomWidget : Component
{
    [Authored]
    private Text _roomId = null!;

    [Authored]
    private Text _playerQuantity = null!;

    [Authored]
    private Text _playerNames = null!;

    public Button SelectionButton = null!;

    public void LoadView(string id, int playerQuantity, string playerNames)
    {
        _roomId.Value = id;
        _playerQuantity.Write(playerQuantity);
        _playerNames.Value = playerNames;
    }
}
