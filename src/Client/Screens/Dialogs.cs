using Client.View;

namespace Client.Screens;

/// <summary>The looks of buttons.</summary>
public enum PopupButtonColor
{
    Green = 0,
    Red = 1,
    Blue = 2,
    Yellow = 3,

    /// <summary>Costs nothing and can be undone: equip, choose.</summary>
    Bone = 4,

    /// <summary>The player lacks what it costs, but may press it.</summary>
    Short = 5,

    /// <summary>Only its words are seen.</summary>
    Plain = 6,

    /// <summary>Not there now; pressing it tells why.</summary>
    Away = 7,
}

/// <summary>A text by key, with what goes into it.</summary>
public readonly record struct LocalizeData(string Key, params object[] Params);

public static class LocalizeDataExtension
{
    public static LocalizeData CreateLocalizeData(this string key, params object[] parameters) => new(key, parameters);
}

/// <summary>
/// Asks or tells something. With two buttons the first one raises <see cref="Ok"/> and the second one <see cref="Close"/>; a single
/// button raises <see cref="Close"/>.
/// </summary>
[LiesAbove(PopupPriority.Dialog)]
public interface ICommonDialog : IExtendedWindow
{
    UIMessage Ok { get; }

    UIMessage Close { get; }

    void SetData(string headerKey, string buttonKey, string textKey);

    void SetData(string buttonKey, LocalizeData header, LocalizeData text);

    void SetData(
        string headerKey, string button1Key, string button2Key, string textKey, PopupButtonColor firstButtonColor,
        PopupButtonColor secondButtonStyle);

    void SetData(string headerKey, string textKey, string button1Key, PopupButtonColor firstButtonColor);

    void SetData(string button1, string button2, LocalizeData header, LocalizeData text);
}

public interface IFeedbackLeavePopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage Leave { get; }
}

public interface IGameNoConnectionPopup : IExtendedWindow
{
    UIMessage Reconnect { get; }

    UIMessage LeaveGame { get; }

    void ShowInputRequest();

    void ShowReconnectionProcessCircle();
}

public interface IGameNotFoundPopup : IExtendedWindow
{
    bool Confirmed { get; }
}

public interface IMetaNoConnectionPopup : IExtendedWindow
{
    UIMessage Reconnect { get; }

    UIMessage Support { get; }
}

public interface IMetaReconnectionPopup : IExtendedWindow
{
    /// <summary>No animation runs.</summary>
    bool IsComplete { get; }

    void ShowProgress();

    void ShowSuccess();

    void ShowFailure();
}

public interface ITutorialWelcomeBackPopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage Reset { get; }

    void SetDaysSinceLastLogin(int daysSinceLastLogin);
}

public interface IGdprAgreementPopup : IExtendedWindow
{
    bool Apply { get; }

    bool Decline { get; }

    void SetText(string val);

    void SetAgreementUpdatedState(bool val);
}

public interface ICompensationPopup : IExtendedWindow
{
    UIMessage Close { get; }

    bool Inbox { get; }
}

public interface ISignOutPopup : IExtendedWindow
{
    UIMessage Ok { get; }

    UIMessage Close { get; }
}

public interface IResetTutorialPopup : IExtendedWindow
{
    UIMessage Restart { get; }

    UIMessage Close { get; }
}

/// <summary>Turns while the client waits for an answer, and lets nobody press anything meanwhile.</summary>
[LiesAbove(PopupPriority.Spinner)]
public interface ITharnSpinnerPopup : IExtendedWindow;

public interface IRateUsPopup : IExtendedWindow
{
    bool LikeIt { get; }

    bool DontLikeIt { get; }

    bool RateUs { get; }

    bool TellUs { get; }

    bool TellUsNotNow { get; }

    bool RateUsNotNow { get; }

    UIMessage Close { get; }

    void Show(bool skipFirstStep);

    void ShowRateUs();

    void ShowTellUs();
}

public interface IPushNotificationsPopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage Ok { get; }
}
