namespace Tharn.Meta;

/// <summary>How far the next super spin is: ordinary spins that are left, and those of a whole cycle.</summary>
public sealed record GachaNextSuperSpinInfo(int StepsLeft, int StepsTotal);

/// <summary>A line of the gacha as one player has it. An item of its own counts his spins and videos.</summary>
public sealed partial class GachaLine
{
    private static readonly BundlePath SpinsCountAttr = "spins_count";
    private static readonly BundlePath AdViewCountAttr = "ad_view_count";
    private static readonly BundlePath AdViewFirstViewAtAttr = "ad_view_first_view_at";
    private static readonly BundlePath LastSpinAtAttr = "last_spin_at";

    private readonly ItemUnion _item;
    private readonly VideoAdGlobal _videoAdGlobal;

    private GachaLine(ItemUnion item, GachaLineDescription description, VideoAdGlobal videoAdGlobal)
    {
        (_item, Description, _videoAdGlobal) = (item, description, videoAdGlobal);
        if (!item.IsReadonly) ActualizeSuperSteps();
    }

    public GachaLineDescription Description { get; }

    public GachaLineKind Kind => Description.Kind;

    public int TotalSpinsCount
    {
        get => _item.Attributes.GetInt(SpinsCountAttr, 0);
        private set => _item.Attributes.Set(SpinsCountAttr, value);
    }

    /// <summary>Videos since the window of time began that their limit is counted in.</summary>
    public int VideoAdViewCount
    {
        get => _item.Attributes.GetInt(AdViewCountAttr, 0);
        private set => _item.Attributes.Set(AdViewCountAttr, value);
    }

    /// <summary>A special or super step whose turn it is, or else the regular one.</summary>
    public GachaLineEntry NextSpin
    {
        get
        {
            var due = Description.Special.Where(step => step.Step.Match(TotalSpinsCount + 1))
                .Concat(Description.Super.Where(step => FindSuperCounter(step).TryGetValue(out var count) && step.Step.Match(count + 1)));
            return due.MaxByOrDefault(step => step.Priority) ?? Description.Regular.MaxByOrDefault(step => step.Priority)!;
        }
    }

    /// <summary>Nothing where the catalog has no more of them for so many spins.</summary>
    public Option<GachaNextSuperSpinInfo> FindNextSuperSpin() => Description.Super
        .Where(step => GetSuperCounter(step) > 0 || step.IsActiveAfter(TotalSpinsCount))
        .MinBy(step => step.Step.Value - GetSuperCounter(step)).AsOption()
        .Map(next => new GachaNextSuperSpinInfo(next.Step.Value - GetSuperCounter(next) - 1, next.Step.Value - 1));

    /// <summary>As <see cref="FindNextSuperSpin"/>, for lines that always have one.</summary>
    public GachaNextSuperSpinInfo StepsToNextSuperSpin => FindNextSuperSpin().GetOrThrow(() => new TharnException(
        $"Something get wrong. Expected ad least 1 super step to be active in gacha kind={Kind}, item={_item.Id}"));

    /// <summary>A stored player who has never seen the line has no item for it; a live one gets it now.</summary>
    public static Option<GachaLine> Create(
        ProfileUnion profile, InventoryUnion inventory, GachaLineDescription description, VideoAdGlobal videoAdGlobal)
    {
        BundlePath itemIdAttr = $"gacha/{description.Kind}/item_id";
        if (profile.Attributes.GetIntOptional(itemIdAttr).TryGetValue(out var id))
            return Option.Some(new GachaLine(inventory.GetItemById(ItemId.ValueOf(id)), description, videoAdGlobal));

        if (inventory.IsReadonly) return default;

        var item = inventory.GrantItem(ItemBlueprintId.ValueOf(description.Kind.Value), checkBlueprint: false);
        profile.Attributes.Set(itemIdAttr, item.Id);
        return Option.Some(new GachaLine(item, description, videoAdGlobal));
    }

    public void ResetTotalSpinsTo(int count) => TotalSpinsCount = count;

    /// <summary>Its count is that of an earlier time: the backend's clock has not come to this one yet.</summary>
    public bool IsOutdated(DateTimeOffset now) => Description.Schedule.TryGetValue(out var schedule)
        && TotalSpinsCount > 0
        && _item.Attributes.GetOptional(LastSpinAtAttr).TryGetValue(out var lastSpin)
        && !(schedule.TryFindActiveEntry(now.UtcDateTime, out var active) && lastSpin.AsDateTime().UtcDateTime >= active.DateRange.Start);

    /// <summary>A line that comes and goes counts from 0 each time.</summary>
    public void ResetIfOutdated(DateTimeOffset now)
    {
        if (!IsOutdated(now)) return;

        TotalSpinsCount = 0;
        foreach (var step in Description.Super.Where(step => GetSuperCounter(step) > 0))
            _item.Attributes.Remove(GetSuperStepCounterPath(step));

        _item.Attributes.Remove(LastSpinAtAttr);
    }

    private static BundlePath GetSuperStepCounterPath(GachaLineEntry step) => $"super/{step.Id}/count";

    private Option<int> FindSuperCounter(GachaLineEntry step) => _item.Attributes.GetIntOptional(GetSuperStepCounterPath(step));

    private int GetSuperCounter(GachaLineEntry step) => FindSuperCounter(step).GetOrElse(0);

    /// <summary>A catalog that made a cycle shorter must not leave a count behind its end.</summary>
    private void ActualizeSuperSteps()
    {
        foreach (var step in Description.Super.Where(step => GetSuperCounter(step) >= step.Step.Value))
            _item.Attributes.Set(GetSuperStepCounterPath(step), step.Step.Value - 1);
    }

    /// <summary>Each super step counts while its range of spins is open, and goes on once it has begun.</summary>
    private void IncreaseSpinsCount(DateTimeOffset now)
    {
        var before = TotalSpinsCount;
        TotalSpinsCount = before + 1;
        foreach (var step in Description.Super)
        {
            var count = GetSuperCounter(step);
            var next = count > 0 || step.IsActiveAfter(before) ? count + 1 : count;
            _item.Attributes.Set(GetSuperStepCounterPath(step), next < step.Step.Value ? next : 0);
        }

        if (Description.Schedule.IsExists) _item.Attributes.Set(LastSpinAtAttr, now);
        else _item.Attributes.Remove(LastSpinAtAttr);
    }
}
