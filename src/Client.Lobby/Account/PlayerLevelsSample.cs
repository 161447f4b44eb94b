using Client.Samples;
using Client.Screens;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The player's own screen with what its levels bring.</summary>
public sealed class PlayerLevelsSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        new PlayerProfileSample().Show(stage);
        SampleBar.Show(stage, "profile.player.title");
        stage.Open<IPlayerProfileWindow>().SetRewardsByLevel(
            Enumerable.Range(1, 100).ToDictionary(level => level, level => Make(level).Take(level % 4 == 0 ? 2 : 1).ToList()), 88,
            stage.Make<ICommonTooltipPopup>());
    }

    private static IEnumerable<BaseRewardContent> Make(int level) =>
    [
        CurrencyRewardContent.Create(level % 3 == 0 ? TharnCurrency.GachaKey : TharnCurrency.Soft, level % 3 == 0 ? 12 : 500),
        CurrencyRewardContent.Create(TharnCurrency.Hard, 40),
    ];
}
