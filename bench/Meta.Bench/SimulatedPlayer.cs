/*
 * Plays whole days of a simulated game and notes how long the player goes without lasting
 * progress. PlayDay signs in, then for each match picks a team, plays, moves the clock, takes
 * rewards, shops and notes the step. The order matters: rewards pay for the shopping, and both
 * must be over before NoteStep compares. Since Player is a snapshot, the methods ask the game for
 * a new one where they need to see what earlier commands did.
 */
using Tharn.Meta.Commands;

namespace Tharn.Meta.Bench;

/// <summary>
/// A player who wins every other match, takes whatever he is given at once, and saves for one thing at a time. He likes creatures best,
/// and what is near better than what is far.
/// </summary>
internal sealed class SimulatedPlayer(ICatalog catalog, PlayedMatches matches, DateTime firstDay, int seed)
{
    private const double ConquestShare = 0.75;

    private static readonly TimeSpan MatchTime = TimeSpan.FromMinutes(10);

    private readonly SimulatedGame _game = new(catalog) { UtcNow = firstDay };
    private readonly Random _random = new(seed);
    /// <summary>
    /// Gets the id of whatever is bought, but Wish.All looks only for those of parts. Creatures and
    /// ranks leave its list through the player's own state.
    /// </summary>
    private readonly HashSet<string> _bought = [];
    /// <summary>
    /// Kept from match to match, so that saving goes on. It is found again by Id, because the
    /// wishes are built anew from each snapshot.
    /// </summary>
    private Wish? _wish;
    private Progress _last;
    private int _sinceLastStep;

    /// <summary>The most matches in a row that brought nothing that lasts.</summary>
    public int LongestWait { get; private set; }

    public void PlayDay(int day, int battles)
    {
        // Counted from the first day, not from the last match. At ten minutes each, 144 matches
        // fill a day; with more, the next day's start would turn the clock back.
        _game.UtcNow = firstDay.AddDays(day);
        _game.SignIn();
        if (_game.Player.RegularGift.IsReadyToOpen(_game.Now, out var kind) && kind == RegularGiftKind.Free)
            _game.Send(Command.ReceiveRegularGift(kind));

        for (var battle = 0; battle < battles; battle++)
        {
            PickTeam();
            // Below a rating of 500 it is Tokens without a draw; from 500 on, a draw below 0.75
            // gives Tokens, about three matches in four.
            var isBeginner = _game.Player.Profile.League.RatingMax.Value < 500;
            var mode = isBeginner || _random.NextDouble() < ConquestShare ? SpawnType.Tokens : SpawnType.Lives;
            // Each match is an even chance of its own, so wins and losses can come in rows.
            _game.Finish(matches, _random, mode, won: _random.Next(2) == 0);
            _game.UtcNow += MatchTime;
            TakeRewards();
            Shop();
            NoteStep();
        }
    }

    public Progress Measure() => new(_game.Player);

    private void NoteStep()
    {
        var now = Measure();
        // Matches that bring no, no, yes, no progress give 1, 2, 0, 1, and LongestWait stays 2.
        // The count runs on over the end of a day.
        _sinceLastStep = now.IsBeyond(_last) ? 0 : _sinceLastStep + 1;
        LongestWait = Math.Max(LongestWait, _sinceLastStep);
        _last = now;
    }

    /// <summary>The best creatures, and in the last two slots those that still learn.</summary>
    private void PickTeam()
    {
        var player = _game.Player;
        var slots = player.DropTeam.FindAllOpenSlots().ToList();
        var best = player.Inventory.FindAllTharn().OrderByDescending(tharn => tharn.Level).ToList();
        // At least one of the best stays, even with one or two slots.
        var kept = best.Take(Math.Max(1, slots.Count - 2)).ToList();
        // With four slots and levels 9, 8, 7, 3, 2, none at its maximum, 9 and 8 are kept, then 2
        // and 3 join from the weak end. The last Concat fills up with the best when too few can
        // still learn.
        var team = kept
            .Concat(best.AsEnumerable().Reverse().Where(tharn => !tharn.MaxLevelInProgression && !kept.Contains(tharn)))
            .Concat(best).Distinct().Take(slots.Count).Select(tharn => tharn.Id).ToList();
        var missing = new Queue<ItemId>(team.Where(id => !slots.Any(slot => slot.InstalledTharnId.Match(id))));
        // Slots that already hold a team member are left alone. The queue runs dry early only when
        // there are fewer creatures than slots.
        foreach (var slot in slots.Where(slot => !(slot.InstalledTharnId.TryGetValue(out var id) && team.Contains(id))))
        {
            if (missing.TryDequeue(out var next)) _game.Send(Command.InstallTharnToDropTeam(slot.Number, next.Value));
        }
    }

    private void TakeRewards()
    {
        if (_game.Player.Profile.Progression.Value is { } account && account.CurrentLevel < account.ActualLevel)
            _game.Send(Command.ActualizePlayerLevel());

        for (var chests = _game.Player.BattleChest.ChestsCount; chests > 0; chests--) _game.Send(Command.OpenBattleChest());

        // The list comes from one snapshot, so a creature rises at most once per match here.
        foreach (var tharn in _game.Player.Inventory.FindAllTharn().Where(tharn => !tharn.MaxLevelInRank && tharn.ExpToNextLevel == 0))
            _game.Send(Command.UpgradeTharn(tharn.Id.Value, null));

        // A new snapshot each turn shows the keys that are left; the loop ends at zero. Single
        // throws unless exactly one line has an empty schedule.
        while (_game.Player is var player && player.Wallet.GachaKey > 0)
        {
            // What comes for some days only asks for more keys.
            var line = player.Gacha.Single(line => line.Description.Schedule.IsEmpty);
            _game.Send(Command.GachaSpinPayed(line.Kind.Value, line.NextSpin.Id.Id.Value));
        }

        foreach (var quest in _game.Player.Quests.QuestGroups.SelectMany(group => group.Quests).Where(quest => quest.CanCollect).ToList())
            _game.Send(Command.ReceiveQuestReward(quest.Id));

        if (_game.Player.BattlepassManager.Battlepass.TryGetValue(out var pass))
        {
            if (pass.HasUncollectedRewards()) _game.Send(Command.Battlepass.CollectReward());

            var offer = _game.Player.Shop.ActiveOffers.FirstOrDefault(offer => offer.Id.Value == "offer_season_pass");
            // The wallet is read anew, so a reward collected just above can help to pay. What the
            // purchase makes collectable waits for the next match.
            if (!pass.Purchased && offer?.Price is TharnCurrencyPrice { Price: var price } && _game.Player.Wallet.CanAfford(price))
                _game.Send(Command.ReceiveOfferViaCurrency(offer.Id));
        }
    }

    private void Shop()
    {
        while (_game.Player is var player && Wish.All(player, _game.Catalog, _bought) is { Count: > 0 } all)
        {
            // Shards serve nothing else.
            var wish = all.FirstOrDefault(one => one.CanBeCrafted(player.Wallet));
            // A creature that shards can pay for goes first and leaves _wish as it is. Otherwise
            // the old wish stands while it is still in the list, and only then is a new one
            // chosen.
            if (wish is null) _wish = wish = all.FirstOrDefault(one => one.Id == _wish?.Id) ?? Wish.Choose(all, _random);

            // Shards come before the normal price. When neither can be paid, the null ends the
            // shopping and the player saves on.
            var currency = wish?.InShards is { } shards && player.Wallet.CanAfford(shards) ? shards.Currency
                : wish is not null && player.Wallet.CanAfford(wish.Price) ? wish.Price.Currency
                : null;
            if (currency is null) return;

            _game.Send(wish!.Buy(currency));
            // Without this a part would stay in the list and could be bought again in the next
            // turn.
            _bought.Add(wish.Id);
        }
    }
}
