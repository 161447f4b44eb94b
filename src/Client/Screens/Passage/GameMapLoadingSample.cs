/*
 * Opens the map loading window with the first shown map and the Conquest mode; the list of shown
 * maps must not be empty.
 */
using Client.Samples;
using Tharn.Common;

namespace Client.Screens;

/// <summary>On the way into the first arena.</summary>
public sealed class GameMapLoadingSample : ScreenSample
{
    public override void Show(SampleStage stage)
    {
        var map = stage.Game.MapDb.GetSettings(stage.Game.MapDb.ShownMaps[0])!;
        stage.Open<IGameMapLoadingWindow>().Init(map.MapLoadingImage, map.MapName, stage.Game.MatchModeDb.GetSettings(MatchMode.Conquest)!);
    }
}
