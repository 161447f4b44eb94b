using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Takes the code of a friend's squad.</summary>
public sealed class JoinSquadPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<JoinSquadPopupWidget>(prefabsProvider, uiRootProvider, "joinsquadpopup.prefab", true), IJoinSquadPopup
{
    private string _squadId = "";

    public UIMessage<string> JointSquad { get; } = new();

    private string Typed => Widget.SquadIdInputField.Value;

    public void Show(string squadId, int idLength)
    {
        _squadId = squadId;
        Show();
        Widget.SquadIdInputField.CharacterLimit = idLength;
        Widget.SquadIdInputField.Value = "";
        Widget.RecentSquadCode.Active = squadId.Length > 0;
        Widget.SquadCodeText.WriteTyped(squadId);
        UpdateJoinButton();
    }

    public void ShowSmallMessage(string key, params object[] parameters) => Widget.MessageWidget.SendSmallMessage(key, parameters);

    public void ShowMessage(string header, string description) => Widget.MessageWidget.SendMessage(header, description);

    protected override void OnWidgetInstantiate()
    {
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.CloseBack);
        Widget.JoinButton.Clicked.AddListener(() => JointSquad.Set(Typed));
        Widget.JoinDisabledButton.Clicked.AddListener(() =>
            ShowMessage(LocalizationKeys.SquadsTooltipCodeTitle, LocalizationKeys.SquadsTooltipCodeBody));
        Widget.RecentSquadCodeButton.Clicked.AddListener(() => Widget.SquadIdInputField.Value = _squadId);
        Widget.SquadIdInputField.Changed.AddListener(_ => UpdateJoinButton());
        Widget.SquadIdInputField.FindInPasted = CustomSquadIdGenerator.FindIn;
    }

    private void UpdateJoinButton()
    {
        var isValid = CustomSquadIdGenerator.IsValid(Typed.ToUpperInvariant());
        (Widget.JoinButton.SceneObject.Active, Widget.JoinDisabledButton.SceneObject.Active) = (isValid, !isValid);
    }
}

/// <summary>The parts of <see cref="JoinSquadPopup"/>.</summary>
public sealed class JoinSquadPopupWidget : Component
{
    public ProfileMessageWidget MessageWidget = null!;
    public Button CloseButton = null!;

    /// <summary>Beside the popup.</summary>
    public Button CloseBack = null!;
    public Button JoinButton = null!;

    /// <summary>In its place while what was typed is no code.</summary>
    public Button JoinDisabledButton = null!;
    public InputField SquadIdInputField = null!;
    public SceneObject RecentSquadCode = null!;
    public Button RecentSquadCodeButton = null!;
    public Text SquadCodeText = null!;
}
