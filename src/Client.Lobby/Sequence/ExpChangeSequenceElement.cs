using Session.Models;
using Session.Preferences;

namespace Client.Lobby;

/// <summary>Lets the player see his experience grow: from what he saw last, or from an empty bar after a new level.</summary>
public sealed class ExpChangeSequenceElement(IMetaUpBarWindow upBar, IPrefsDataProvider preferences) : IPopupSequenceElement
{
    public bool LeavesLobbyOpen => true;

    public bool TryShow(IApplicationModel applicationModel)
    {
        if (!applicationModel.MetaData!.LatestPlayerSnapshot!.Profile.Progression.TryGetValue(out var progression)) return false;
        var (account, level) = (preferences.AccountData!, progression.ActualLevel);
        var (seen, now) = (account.PlayerExpData, new PlayerExpData(progression.Exp, progression.NormalizedExp, level));
        if (seen is { Exp: 0, Level: 0 }) account.PlayerExpData = now;
        // The player is told of the new level first.
        if (level != progression.CurrentLevel && level == seen.Level) return false;
        if (seen.Exp == now.Exp)
        {
            upBar.SetExp(now.NormalizedExp, level >= progression.Progression.MaxLevel, level);
            return false;
        }

        if (seen.Level < level)
        {
            account.PlayerExpData = new PlayerExpData(0, 0, level);
            return true;
        }

        upBar.SetExpUp(now.NormalizedExp, seen.NormalizedExp, level);
        account.PlayerExpData = now;
        return true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing) => keepShowing = upBar.IsExpAnimationPlaying;
}
