using Nexarch.Common.Logging;

namespace Tharn.Meta;

/// <summary>A joker that a player has. All jokers of one kind share a count of videos, which outlives them.</summary>
public sealed class Joker
{
    private static readonly ILog Log = LogManager.Create<Joker>();
    private static readonly DateTimeOffset DefaultLastResetAt = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly ITharnCatalog _catalog;
    private readonly ItemUnion _item;
    private readonly VideoAdGlobal _videoAdGlobal;
    private readonly IntProperty _viewCount;
    private readonly DateTimeProperty _lastResetAt;

    private Joker(ITharnCatalog catalog, ProfileUnion profile, VideoAdGlobal videoAdGlobal, ItemUnion item, JokerDescription description)
    {
        (_catalog, _videoAdGlobal, _item, Description) = (catalog, videoAdGlobal, item, description);
        _viewCount = new IntProperty(profile.Attributes, $"joker/{item.BlueprintId}/view_count");
        _lastResetAt = new DateTimeProperty(profile.Attributes, $"joker/{item.BlueprintId}/reset_at", DefaultLastResetAt);
    }

    public ItemId Id => _item.Id;

    public JokerDescription Description { get; }

    public static bool IsJoker(ITharnCatalog catalog, ItemUnion item) =>
        catalog.Raw.FindItemBlueprint(item.BlueprintId).TryGetValue(out var blueprint) && blueprint.HasTag(JokerDescription.JokerTag);

    /// <summary>Nothing, and a line in the log, for an item that is none.</summary>
    public static Option<Joker> Create(ITharnCatalog catalog, ProfileUnion profile, VideoAdGlobal videoAdGlobal, ItemUnion item)
    {
        if (!IsJoker(catalog, item))
        {
            Log.Error($"Item with id '{item.Id}' is not a Joker item.");
            return default;
        }

        if (catalog.Jokers.FirstOrDefault(joker => joker.Id == item.BlueprintId) is { } description)
            return Option.Some(new Joker(catalog, profile, videoAdGlobal, item, description));

        Log.Error($"Can't create Joker because it description with id '{item.BlueprintId}' not found.");
        return default;
    }

    public bool IsVideoAdLimitReached(DateTimeOffset now)
    {
        TryReset(now);
        return (Description.LimitAffectsByGlobalLimit && _videoAdGlobal.IsLimitReached)
            || (Description.ViewLimit.TryGetValue(out var limit) && _viewCount.Get() >= limit);
    }

    /// <summary>Counts anew once the time of day has passed at which all videos are counted anew.</summary>
    public void TryReset(DateTimeOffset now)
    {
        var resetAt = new DateTimeOffset(now.UtcDateTime.Date + _catalog.VideoAdGlobalSettings.ResetTime, TimeSpan.Zero);
        if (!_item.IsReadonly && _viewCount.Get() != 0 && _lastResetAt.Get() < resetAt)
        {
            _viewCount.Set(0);
            _lastResetAt.Set(now.ToUniversalTime());
        }
    }

    public void RegisterView(DateTimeOffset now)
    {
        if (_viewCount.Inc(1) == 1 && _lastResetAt.Get() == DefaultLastResetAt) _lastResetAt.Set(now.ToUniversalTime());

        if (Description.LimitAffectsByGlobalLimit) _videoAdGlobal.VideoAdViewed(now);
    }
}
