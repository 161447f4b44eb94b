using Client.Screens;
using Client.View;
using Engine;
using Nexarch.Domain.Model.Bundles;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Goes through the questions for a rating, and notes whether and when the player may be asked again.</summary>
public sealed class RateUsUpdater(IRateUsPopup popup, IPrefsDataProvider preferences, BaseViewStateArgs viewArgs) : LobbyUpdater
{
    /// <summary>In the catalog: where players rate the game. Without one they are only asked whether they like it.</summary>
    public const string AddressSetting = "rate_us_url";

    private static readonly TimeSpan Rest = TimeSpan.FromDays(3);

    private string _address = "";

    public bool IsShown => popup.IsShown;

    public void Show(ITharnCatalog catalog, bool skipFirstStep)
    {
        _address = catalog.Raw.Settings.GetStringOptional(AddressSetting).GetOrElse("")!;
        popup.Show(skipFirstStep && _address.Length > 0);
    }

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (!popup.IsShown) return false;
        if (popup.LikeIt)
        {
            if (_address.Length > 0) popup.ShowRateUs();
            else UpdateRateUsTriggers(likeIt: true, agreed: true);
        }

        if (popup.DontLikeIt) popup.ShowTellUs();
        if (popup.Close.TryGet() || popup.RateUsNotNow) UpdateRateUsTriggers(likeIt: true, agreed: false);
        if (popup.TellUsNotNow) UpdateRateUsTriggers(likeIt: false, agreed: false);
        if (popup.RateUs)
        {
            UpdateRateUsTriggers(likeIt: true, agreed: true);
            Runtime.Current.OpenAddress(_address);
        }

        if (!popup.TellUs) return false;
        UpdateRateUsTriggers(likeIt: false, agreed: true);
        viewArgs.SupportWrapper.OpenSupportWindow();
        return false;
    }

    private void UpdateRateUsTriggers(bool likeIt, bool agreed)
    {
        var data = preferences.AccountData!.RateUsData;
        if (likeIt && !agreed)
        {
            // Whoever puts it off after his best match may be asked once more, after a good one.
            var wasMvp = data.Mvp == RateUsTriggerState.Activated;
            if (wasMvp) data.Mvp = RateUsTriggerState.Disable;
            if (data.PlaceInTeam == RateUsTriggerState.Activated)
                data.PlaceInTeam = wasMvp ? RateUsTriggerState.Idle : RateUsTriggerState.Disable;
            data.ActivationTime = DateTime.UtcNow + Rest;
        }
        else
        {
            (data.Mvp, data.PlaceInTeam) = (RateUsTriggerState.Disable, RateUsTriggerState.Disable);
        }

        Log.Debug($"[RateUs] MVP {data.Mvp}");
        Log.Debug($"[RateUs] PlaceInTeam {data.PlaceInTeam}");
        Log.Debug($"[RateUs] ActivationTime {data.ActivationTime}");
        popup.Hide();
    }
}
