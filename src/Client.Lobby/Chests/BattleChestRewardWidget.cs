using Client.Texts;
using Client.View;
using Engine;
using Nexarch.Domain.Model;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>One of the chests that battles bring: how many it takes, and what may be in it.</summary>
public sealed class BattleChestRewardWidget : Component
{
    /// <summary>Had, on the way, later.</summary>
    [Authored]
    private StateStyleComponent _look = null!;

    [Authored]
    private BaseStyleComponent? _league;

    [Authored]
    private Text _name = null!;

    [Authored]
    private Text _condition = null!;

    [Authored]
    private BattleChestProgressWidget _progress = null!;

    /// <summary>What may be in it; more than there are rows is not told.</summary>
    [Authored]
    private BattleChestContentWidget[] _contents = [];

    public void SetLeague(int style) => _league?.ApplyStyle(style);

    /// <param name="isPassed">The player has earned it.</param>
    /// <param name="isNext">Battles fill it now.</param>
    /// <param name="toOpen">Battles from the first chest to this one.</param>
    /// <param name="onlyWins">Else every battle counts.</param>
    public void SetChestView(int step, bool isPassed, bool isNext, int toOpen, bool onlyWins)
    {
        _look.ApplyStyle(isPassed ? 0 : isNext ? 1 : 2);
        _name.Localize(onlyWins ? LocalizationKeys.LeagueVictoryChestTitle : LocalizationKeys.LeagueBattleChestTitle,
            SlotNumber.ToRoman(step));
        _condition.Localize(onlyWins ? LocalizationKeys.LeagueChestVictoryCount : LocalizationKeys.LeagueChestBattleCount, toOpen);
    }

    /// <inheritdoc cref="BattleChestProgressWidget.SetProgress"/>
    public void SetProgressBar(bool isShown, int startBattles, int currentBattles, int finishBattles)
    {
        _progress.SceneObject.Active = isShown;
        if (isShown) _progress.SetProgress(startBattles, currentBattles, finishBattles);
    }

    public void SetContent(ChestViewData chest)
    {
        var (content, premium, row) = (chest.GetContent(), chest.GetPremiumContent(), 0);
        if (content is not null)
        {
            foreach (var currency in (Currency[])[TharnCurrency.Soft, TharnCurrency.Hard, TharnCurrency.GachaKey])
            {
                if (content.Currency.TryGetValue(currency, out var range) && row < _contents.Length)
                {
                    _contents[row++].SetCurrency(
                        currency, range, premium is not null && premium.Currency.TryGetValue(currency, out var more) ? more : default);
                }
            }

            foreach (var (rarity, range) in content.Shards)
            {
                if (row < _contents.Length) _contents[row++].SetShards(rarity, range);
            }
        }

        for (; row < _contents.Length; row++) _contents[row].SceneObject.Active = false;
    }
}
