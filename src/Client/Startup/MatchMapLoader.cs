using Client.Screens;
using Client.Texts;
using Client.View;
using Session.Models;
using Tharn.Common.RuleBook;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>
/// Loads the map of the match that the client is in. Whoever lacks it is told so and goes home: the match goes on without him.
/// </summary>
public sealed class MatchMapLoader(BaseViewStateArgs viewArgs)
{
    private readonly ICommonDialog _missingDialog = viewArgs.WindowsStack.RegisterPopupForUsage<ICommonDialog>();
    private Map? _map;

    /// <summary>Call it once a frame while the world is not loading.</summary>
    /// <param name="begun">Called with the map as its load begins.</param>
    /// <param name="isLeft">The player knows that the map is missing.</param>
    /// <returns>The map is there.</returns>
    public bool Load(IApplicationModel model, Action<Map>? begun, out bool isLeft)
    {
        isLeft = false;
        if (_map is null)
        {
            _map = model.InterpolatedState!.RuleBook.Map[SingletonUtils.EntityId]!;
            begun?.Invoke(_map);
            // Its camera would see the lobby in place of the battle.
            viewArgs.Lobby3DView?.SetActive(false);
            viewArgs.World3DView!.LoadWorldAsync(_map.PrefabId);
            return false;
        }

        if (viewArgs.MapDb is not { } maps) return true;
        if (maps.GetSettings(_map.PrefabId) is { } settings && settings.RenderSceneName == viewArgs.World3DView!.SceneName) return true;
        isLeft = _missingDialog.Close.TryGet();
        if (isLeft) _missingDialog.Hide();
        else if (!_missingDialog.IsShown) Tell();
        return false;
    }

    private void Tell()
    {
        _missingDialog.SetData(
            LocalizationKeys.MapMissingHeader, LocalizationKeys.MapMissingText, LocalizationKeys.CommonButtonOk, PopupButtonColor.Green);
        _missingDialog.Show();
    }
}
