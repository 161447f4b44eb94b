using Client.Samples;
using Client.View;
using Tharn.Common;

namespace Client.Screens;

/// <summary>On the way into the first arena.</summary>
public sealed class GameMapLoadingSample : ScreenSample
{
    public override void Show(SampleStage stage)
    {
        var map = Enumerable.Range(0, stage.Game.MapDb.EntryCount).Select(stage.Game.MapDb.GetSettingsAt)
            .First(map => map.MetaId == stage.Game.ShownMaps[0]);
        stage.Open<IGameMapLoadingWindow>().Init(map.MapLoadingImage, map.MapName, stage.Game.MatchModeDb.GetSettings(MatchMode.Conquest)!);
    }
}
