using Client.View;
using Nexarch.Domain.Model.Players;
using Tharn.Meta;

namespace Client.Screens;

/// <summary>The choice between the account of this device and the one of the platform.</summary>
public interface ISelectProfilePopup : IExtendedWindow
{
    bool LocalProfile { get; }

    bool NativeFactorProfile { get; }

    bool HelpShift { get; }

    /// <param name="local">Whom this device knows; null for nobody.</param>
    /// <param name="native">Whom the platform knows; null for nobody.</param>
    void SetData(PlayerSnapshot? local, PlayerSnapshot? native, TharnCatalog catalog, string socialName);
}
