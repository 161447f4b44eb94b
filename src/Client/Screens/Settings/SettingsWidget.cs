using System.Numerics;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>The panel of the settings; rows that don't apply go away, and it closes up around the others.</summary>
public sealed class SettingsWidget : UiAnimation
{
    private const float OpenTime = 0.2f;
    private const float HideTime = 0.15f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _panel = null!;

    [Authored]
    private CanvasGroup _group = null!;

    public AudioSettingWidget MusicSettings = null!;
    public AudioSettingWidget SoundSettings = null!;
    public SettingsLanguageWidget Language = null!;
    public TutorialSettingWidget TutorialSettingWidget = null!;
    public Button Close = null!;

    /// <summary>The same in the corner, where all popups have it.</summary>
    public Button Cross = null!;

    /// <summary>Everything around the panel.</summary>
    public Button BGClose = null!;
    public Button Leave = null!;
    public SceneObject LeaveMatch = null!;
    public SceneObject Tutorial = null!;

    /// <summary>Only between battles, as is all that follows.</summary>
    public SceneObject LanguageBlock = null!;
    public SceneObject Account = null!;
    public Button TutorialRestart = null!;

    /// <summary>The player's name at the device's game service.</summary>
    public Text Nickname = null!;

    /// <summary>Says what an account is good for, as long as there is none.</summary>
    public Text Warning = null!;
    public Button SignOut = null!;
    public Text SignOutText = null!;
    public Button OpenHelpShift = null!;
    public SceneObject SupportNotification = null!;
    public SceneObject LegalPages = null!;
    public Button TermsOfService = null!;
    public Button PrivacyPolicy = null!;
    public SceneObject CcpaPart = null!;
    public Button CcpaButton = null!;
    public TutorialToggleAnimation CcpaStyle = null!;
    public Button DidomiWindow = null!;
    public Button DeleteAccount = null!;

    public void Show()
    {
        (_group.BlocksInput, _group.Alpha, _panel.LocalScale) = (true, 0, new Vector3(0.92f));
        Restart(_sequence).Unscaled().Scale(_panel, 1, OpenTime).Ease(EaseKind.OutBack).With.Alpha(_group, 1, HideTime);
    }

    /// <summary>Takes no more clicks and shrinks. Showing it again ends the sequence, with whatever was added to it.</summary>
    public Sequence Hide()
    {
        _group.BlocksInput = false;
        return Restart(_sequence).Unscaled()
            .Scale(_panel, 0.5f, HideTime).Ease(EaseKind.InBack).With.Alpha(_group, 0, HideTime).Ease(EaseKind.InQuad);
    }
}
