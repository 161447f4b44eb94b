using Client.View;
using Session.Preferences;

namespace Client.Screens;

/// <summary>The choice between the account of this device and the one of the platform.</summary>
public interface ISelectProfilePopup : IExtendedWindow
{
    bool LocalProfile { get; }

    bool NativeFactorProfile { get; }

    bool HelpShift { get; }
}
