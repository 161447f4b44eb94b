using Nexarch.Common.Logging;

namespace Tharn.Meta;

/// <summary>A joker that a player has. All jokers of one kind share a count of videos, which outlives them.</summary>
public sealed class Joker
{
    private static readonly ILog Log = LastingLog.Of<Joker>();

    private readonly ItemUnion _item;
    private readonly VideoAdGlobal _videoAdGlobal;
    private readonly VideoViewCounter _views;

    private Joker(ITharnCatalog catalog, ProfileUnion profile, VideoAdGlobal videoAdGlobal, ItemUnion item, JokerDescription description)
    {
        (_videoAdGlobal, _item, Description) = (videoAdGlobal, item, description);
        var path = $"joker/{item.BlueprintId}";
        _views = VideoViewCounter.Daily(
            profile.Attributes, $"{path}/view_count", $"{path}/reset_at", catalog.VideoAdGlobalSettings.ResetTime);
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

    public bool IsVideoAdLimitReached(DateTimeOffset now) =>
        (Description.LimitAffectsByGlobalLimit && _videoAdGlobal.IsLimitReachedAt(now))
        || (Description.ViewLimit.TryGetValue(out var limit) && _views.CountAt(now) >= limit);

    /// <summary>Counts anew once the time of day has passed at which all videos are counted anew.</summary>
    public void TryReset(DateTimeOffset now)
    {
        if (!_item.IsReadonly) _views.TryReset(now);
    }

    public void RegisterView(DateTimeOffset now)
    {
        TryReset(now);
        _views.Add(now);
        if (Description.LimitAffectsByGlobalLimit) _videoAdGlobal.VideoAdViewed(now);
    }
}
