using Nexarch.Domain.Model.Bundles;
using Session.Models;
using Session.Preferences;

namespace Client.Lobby;

/// <summary>Asks for a rating after a match that went well.</summary>
public sealed class RateUsSequenceElement(RateUsUpdater updater, IPrefsDataProvider preferences) : IPopupSequenceElement
{
    private const string SkipFirstStepSetting = "rate_us_skip_first_step";

    public bool TryShow(IApplicationModel applicationModel)
    {
        if (preferences.AccountData!.RateUsData is not ({ Mvp: RateUsTriggerState.Activated }
            or { PlaceInTeam: RateUsTriggerState.Activated }))
        {
            return false;
        }
        var catalog = applicationModel.MetaData!.Catalog;
        updater.Show(catalog, catalog.Raw.Settings.GetBoolOptional(SkipFirstStepSetting).GetOrElse(true));
        return true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing) => keepShowing = updater.IsShown;
}
