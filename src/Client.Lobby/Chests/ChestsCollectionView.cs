using Client.Kit;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>A league's chests in a row of cards.</summary>
public sealed class ChestsCollectionView(BattleChestRewardWidget template, Transform parent)
{
    private readonly CardList<BattleChestRewardWidget> _cards = new(template, parent);

    /// <param name="currentStep">The chest that battles fill.</param>
    /// <param name="battlesToOpen">How many that still takes.</param>
    /// <param name="showProgress">Else the cards only say what there is to be had.</param>
    /// <param name="showLegacyChests">Every battle counts, not only wins.</param>
    public void SetData(
        IEnumerable<ChestViewData> chests, LeagueSettings? league, int currentStep, int battlesToOpen, bool showProgress,
        bool showLegacyChests)
    {
        var start = 0;
        _cards.Show(chests, (card, chest) =>
        {
            var (step, battles) = (chest.Entry.StepNumber, chest.Entry.BattlesToOpen);
            var (isNext, finish) = (step == currentStep, start + battles);
            card.SetLeague(league?.Id ?? 0);
            card.SetChestView(
                step, step < currentStep || (isNext && battlesToOpen == 0), isNext && showProgress, finish, !showLegacyChests);
            card.SetContent(chest);
            card.SetProgressBar(showProgress, start, isNext ? finish - battlesToOpen : step < currentStep ? finish : 0, finish);
            start = finish;
        });
    }
}
