using System.Text.Json;
using Client.Screens;
using Client.Testing;
using Client.View;
using Engine;
using Nexarch.Domain.Events;
using Nexarch.Sandbox;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Meta.Commands;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

/// <summary>What an operator has published, from a day on.</summary>
internal sealed record Edition(DateTime From, ICatalog Catalog);

/// <summary>
/// A player who lives in the game for a year. On his days he fights, hears in the lobby what is due, and takes all that he is given.
/// </summary>
internal sealed class Resident(string habit, Func<DateTime, bool> comes) : IDisposable
{
    private const string Id = "player";

    private readonly IPrefsDataProvider _preferences = PrefsDataProvider.InMemory();
    private readonly Dictionary<Currency, int> _money = [];
    private readonly HashSet<ItemId> _items = [];
    private readonly HashSet<ItemBlueprintId> _passes = [];
    private readonly Queue<string> _paid = [];

    /// <summary>What went wrong, with the day on which it did for the first time.</summary>
    private readonly Dictionary<string, DateTime> _complaints = [];

    private TestGame _game = null!;
    private PlayerDataVersion _readUntil = PlayerDataVersion.Initial;
    private int _matches, _level;

    /// <summary>He ends the game whenever it tells him something of a season.</summary>
    public bool ClosesAtNotices { get; init; }

    /// <summary>On these days he ends the game after the match, and sees nothing of the lobby.</summary>
    public Func<DateTime, bool> OnlyFights { get; init; } = static _ => false;

    /// <summary>What he pays for as he leaves. The store tells of it when he comes again.</summary>
    public Func<DateTimeOffset, TharnPlayerSnapshot, string?> Pays { get; init; } = static (_, _) => null;

    /// <summary>How wrong his machine's clock is on a day.</summary>
    public Func<DateTime, TimeSpan> ClockError { get; init; } = static _ => TimeSpan.Zero;

    /// <summary>What he has from the beginning.</summary>
    public Action<TharnCatalog, TharnPlayer, ITharnAnalytics> Begins { get; init; } = static (_, _, _) => { };

    public IEnumerable<string> Complaints => _complaints.Select(one => $"{habit}, {one.Value:d MMMM}: {one.Key}");

    private ICatalog Catalog => _game.Catalog;

    /// <param name="editions">In their order.</param>
    public void Live(DateTime firstDay, IReadOnlyList<Edition> editions)
    {
        using var runtime = new Runtime();
        _game = new TestGame(editions[0].Catalog) { UtcNow = firstDay };
        _game.Change(_game.SignIn(Id), player => Begins(TharnCatalog.Create(Catalog), player, new TestPlayer(new TestCatalog())));
        for (var day = firstDay; day < firstDay.AddYears(1); day = day.AddDays(1))
        {
            var edition = editions.Last(edition => edition.From <= day);
            (_game.UtcNow, _game.Catalog) = (day + ClockError(day), edition.Catalog);
            if (comes(day)) Try(PlayDay);
            if (day.Day == 1) Try(CheckThatAllIsThere);
        }

        Try(CheckThatAllIsThere);
    }

    public void Dispose() => _game.Dispose();

    private void Try(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            _complaints.TryAdd(error.Message.ReplaceLineEndings(" "), _game.UtcNow);
        }
    }

    private void PlayDay()
    {
        using var lobby = new PlayedMetaData(_game, Id);
        while (_paid.TryDequeue(out var sku)) Try(() => Receive(lobby, sku));
        var isFirstEvening = _matches == 0;
        for (var matches = isFirstEvening ? 4 : 1; matches > 0; matches--)
        {
            Fight(lobby);
            if (OnlyFights(_game.UtcNow) || !HearNotices(lobby)) return;
            TakeRewards(lobby);
        }

        var player = lobby.LatestPlayerSnapshot!;
        var daily = player.Quests.QuestGroups.First(group => group.Id.Value == "quests_daily");
        if (isFirstEvening && daily.Quests.Count + daily.CompletedQuestsCount == 0) Complain("has no quests on his first evening");
        CheckSeason(lobby.Catalog, player);
        CheckLevel(player);
        CheckWaits(player);
        if (Pays(_game.Now, player) is { } sold) _paid.Enqueue(sold);
    }

    private void Complain(string text) => _complaints.TryAdd(text, _game.UtcNow);

    private void Fight(PlayedMetaData lobby)
    {
        _game.UtcNow += TimeSpan.FromMinutes(10);
        var before = lobby.LatestPlayerSnapshot!;
        var (battles, chests) = (before.BattleChest.BattlesPlayed, before.BattleChest.ChestsCount);
        lobby.Finish($"match {++_matches}", PlayedMatch.Win(before));
        var after = lobby.LatestPlayerSnapshot!.BattleChest;
        if (after.BattlesPlayed <= battles && after.ChestsCount <= chests && !after.IsFinished)
            Complain("lost battles that counted for a chest");
    }

    /// <returns>False if he has ended the game.</returns>
    private bool HearNotices(PlayedMetaData lobby)
    {
        var (model, popup, rewards) = (new SignedInModel(lobby), WatchedScreen.Create<IBattlePassTechPopup>(), new EarnedRewards());
        var spinner = new BusySpinner(WatchedScreen.Create<ITharnSpinnerPopup>(), new WindowsStack(null!));
        IPopupSequenceElement[] notices =
        [
            new LevelUpSequenceElement(WatchedScreen.Create<IPlayerLevelUpPopup>(), spinner, rewards),
            new BattlePassSoonEndingSequenceElement(popup, _preferences),
            new BattlePassOverSequenceElement(popup, spinner, rewards, _preferences),
        ];
        foreach (var notice in notices.Where(notice => notice.TryShow(model)))
        {
            if (ClosesAtNotices && popup.IsShown) return false;
            for (var keeps = true; keeps; notice.Update(model, out keeps))
            {
                popup.Hide();
                Runtime.Current.Step();
            }
        }

        if (lobby.LatestPlayerSnapshot!.Profile.Progression.Value is { } level && level.CurrentLevel != level.ActualLevel)
            Complain("can't claim his account's levels");
        return true;
    }

    private void TakeRewards(PlayedMetaData lobby)
    {
        for (var chests = lobby.LatestPlayerSnapshot!.BattleChest.ChestsCount; chests > 0; chests--) Send(lobby, Command.OpenBattleChest());
        var quests = lobby.LatestPlayerSnapshot.Quests.QuestGroups.SelectMany(group => group.Quests);
        foreach (var quest in quests.Where(quest => quest.CanCollect).ToList()) Send(lobby, Command.ReceiveQuestReward(quest.Id));
    }

    private void Send(PlayedMetaData lobby, ICommand command)
    {
        if (lobby.Send(command).Result is { IsSuccess: false } refusal) Complain($"{command.GetType().Name}: {refusal.ErrorMessage}");
    }

    /// <summary>He has more than before, or an operator knows that he lacks something.</summary>
    private void Receive(PlayedMetaData lobby, string sku)
    {
        var before = Worth();
        lobby.HandleReceipt(JsonSerializer.Serialize(new { Payload = sku, _matches }));
        if (Worth().Equals(before) && _game.Undelivered.All(purchase => purchase.ProductId.Value != sku))
            Complain($"got nothing for {sku}");

        (int, Option<DateTimeOffset>, bool, int) Worth()
        {
            var player = lobby.LatestPlayerSnapshot!;
            var hasPass = player.BattlepassManager.Battlepass.Map(pass => pass.Purchased).GetOrElse(false);
            return (player.Wallet.Hard, player.Premium.ActingUntil, hasPass, player.Raw.Inventory.Items.Count);
        }
    }

    /// <summary>He is in the one that runs, and the pass that he has bought for it is his to its end.</summary>
    private void CheckSeason(TharnCatalog catalog, TharnPlayerSnapshot player)
    {
        if (!player.BattlepassManager.Battlepass.TryGetValue(out var pass)) return;
        if (catalog.BattlepassConfig.FindCurrentActiveSeason(_game.Now).Filter(season => season.Id != pass.SeasonId).IsExists)
            Complain("is kept in a season that is over");
        if (pass.Purchased) _passes.Add(pass.SeasonId);
        else if (_passes.Contains(pass.SeasonId)) Complain("has lost his season pass");
    }

    /// <summary>Whoever falls back to a level gets all that follow it once more.</summary>
    private void CheckLevel(TharnPlayerSnapshot player)
    {
        var account = player.Profile.Progression.Value;
        if (Math.Min(account.CurrentLevel, account.ActualLevel) < _level) Complain("has lost levels of his account");
        _level = Math.Max(_level, account.ActualLevel);
    }

    /// <summary>What comes daily comes within a day.</summary>
    private void CheckWaits(TharnPlayerSnapshot player)
    {
        var (now, daily) = (_game.Now, player.Quests.QuestGroups.First(group => group.Id.Value == "quests_daily"));
        TimeSpan[] waits = [daily.GetTimeToActivate(now), player.BattleChest.TimeTillReset(now), player.RegularGift.TimeToOpen(now)];
        if (waits.Max() > TimeSpan.FromDays(1)) Complain($"waits for quests, chests and gift: {string.Join(", ", waits)}");
    }

    /// <summary>What his events say is his.</summary>
    private void CheckThatAllIsThere()
    {
        ReadEvents();
        var player = _game.View(TestGame.Open(Id));
        var wallet = player.Wallet.ToDictionary(money => money.Currency, money => money.Amount);
        if (_money.Any(money => wallet.GetValueOrDefault(money.Key) != money.Value)) Complain("has another sum than his events say");

        var items = player.Raw.Inventory.Items;
        if (!_items.SetEquals(items.Select(item => item.Id))) Complain("has other things than his events say");
        var shown = player.Inventory.FindAllTharn().Select(tharn => tharn.Id)
            .Concat(player.Inventory.WeaponDetails.Select(detail => detail.Id))
            .Concat(player.Inventory.ArmorDetails.Select(detail => detail.Id))
            .ToHashSet();
        if (items.Any(item => IsShown(item.BlueprintId) && !shown.Contains(item.Id))) Complain("doesn't see all that he has");
        if (player.DropTeam.FindAllInstalledTharn().Count() < Math.Min(3, player.Inventory.FindAllTharn().Count))
            Complain("lacks a creature in his team");

        bool IsShown(ItemBlueprintId id) => Catalog.FindItemBlueprint(id).TryGetValue(out var blueprint)
            && (TharnBlueprint.IsTharnBlueprint(blueprint) || blueprint.HasTag("weapon_detail") || blueprint.HasTag("armor_detail"));
    }

    private void ReadEvents()
    {
        IReadOnlyCollection<Transaction> page;
        do
        {
            page = _game.Engine.FindTransactions(
                TestGame.Open(Id), OperationSource.AdministrationPanel, _readUntil, new PlayerDataVersion(int.MaxValue));
            foreach (var change in page.SelectMany(transaction => transaction.Events)) Read(change.Event);
            if (page.Count > 0) _readUntil = page.Last().VersionAfterExecution;
        }
        while (page.Any(transaction => transaction.Events.Count > 0));
    }

    private void Read(IEvent change)
    {
        switch (change)
        {
            case MoneyReceived received:
                _money[received.Currency] = _money.GetValueOrDefault(received.Currency) + received.Amount;
                break;
            case MoneySpent spent:
                _money[spent.Currency] -= spent.Amount;
                break;
            case ItemGranted granted:
                _items.Add(granted.ItemId);
                break;
            case ItemRemoved removed:
                _items.Remove(removed.Id);
                break;
        }
    }
}
