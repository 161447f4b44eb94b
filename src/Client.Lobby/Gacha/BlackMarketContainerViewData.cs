using Client.Screens;
using Nexarch.Domain.Model;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A container of the black market as its card shows it.</summary>
public sealed record BlackMarketContainerViewData : IComparable<BlackMarketContainerViewData>
{
    public required string Kind { get; init; }

    /// <summary>Of the time in which it is sold, or will be next; 0 for one that always is.</summary>
    public int DbId { get; init; }

    public int KeysWallet { get; init; }

    public int KeysPrice { get; init; }

    public bool HaveKeys => KeysWallet >= KeysPrice;

    public int TotalSpinCount { get; init; }

    public int StepsLeftToSuperSpin { get; init; }

    /// <summary>0 where no more of them come.</summary>
    public int StepsTotalToSuperSpin { get; init; }

    /// <summary>Sent with the order to open it.</summary>
    public string SpinId { get; init; } = "";

    /// <summary>The next one holds the top prize.</summary>
    public bool IsDisplaySuper { get; init; }

    /// <summary>What a player may find in the next container that he opens.</summary>
    public IReadOnlyList<BaseRewardContent> Rewards { get; init; } = [];

    /// <summary>It is on sale on certain days only.</summary>
    public bool IsScheduled { get; init; }

    public bool IsActive { get; init; } = true;

    public bool HasSpinLimit { get; init; }

    public int ScheduleEntryMaxSpins { get; init; }

    /// <summary>While it is sold, or when it comes next.</summary>
    public DateRange? ScheduleEntryDateRange { get; init; }

    public static BlackMarketContainerViewData Create(IMetaData metaData, GachaLine gachaLine)
    {
        var (player, spin, now) = (metaData.LatestPlayerSnapshot!, gachaLine.NextSpin, metaData.MetaServerTime.UtcDateTime);
        var super = gachaLine.FindNextSuperSpin().GetOrElse(new GachaNextSuperSpinInfo(0, 0));
        var data = new BlackMarketContainerViewData
        {
            Kind = gachaLine.Kind.Value, KeysWallet = player.Wallet.GachaKey, KeysPrice = spin.Price.Amount,
            TotalSpinCount = gachaLine.TotalSpinsCount,
            StepsLeftToSuperSpin = super.StepsLeft, StepsTotalToSuperSpin = super.StepsTotal, SpinId = spin.Id.ToString(),
            IsDisplaySuper = spin.DisplaySuper,
            Rewards = RewardParser.ParseGachaWellKnownLootBox(
                metaData, [spin.Content.Resolve(player.Experiments.GetExperimentGroup(TharnExperiments.GachaLootboxId))]),
        };
        if (!gachaLine.Description.Schedule.TryGetValue(out var schedule)) return data;
        var isOpen = schedule.TryFindActiveEntry(now, out var entry);
        var limit = entry?.MaxSpinsCount.GetOrElse(int.MaxValue) ?? 0;
        var isActive = isOpen && gachaLine.TotalSpinsCount < limit;
        var shown = isActive || (isOpen && gachaLine.IsOutdated(metaData.MetaServerTime))
            ? entry
            : schedule.Entries.Where(next => next.DateRange.Start >= now).MinBy(next => next.DateRange.Start);
        return data with
        {
            IsScheduled = true,
            IsActive = isActive,
            DbId = (shown ?? entry)?.DbId.GetOrElse(0) ?? 0,
            ScheduleEntryMaxSpins = limit,
            HasSpinLimit = entry is { MaxSpinsCount.IsExists: true },
            ScheduleEntryDateRange = shown?.DateRange,
        };
    }

    public bool IsActuallyActiveNow(DateTime metaTime) =>
        !(HasSpinLimit && TotalSpinCount >= ScheduleEntryMaxSpins) && ScheduleEntryDateRange is { } range && range.Contains(metaTime);

    /// <summary>Those that go again first, then the dearest.</summary>
    public int CompareTo(BlackMarketContainerViewData? other) =>
        other is null ? -1 : (other.IsScheduled, other.KeysPrice).CompareTo((IsScheduled, KeysPrice));
}
