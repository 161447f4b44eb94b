using Tharn.Meta;

namespace Client.Lobby;

using Tharn = global::Tharn.Meta.Tharn;

/// <summary>The names of what the meta model knows.</summary>
public static class ContentIdEx
{
    public static ContentId ToContentId(this TharnBlueprint tharn) => new(tharn.BalancePrefix.Value);

    public static ContentId ToContentId(this Tharn tharn) => new(tharn.Id.Value, tharn.BalancePrefix.Value);

    public static ContentId ToContentId<TBlueprint>(this Detail<TBlueprint> detail) where TBlueprint : IDetailBlueprint =>
        detail.Blueprint.ToContentId(detail.Id.Value);

    /// <param name="itemId">0 for one that is only for sale.</param>
    public static ContentId ToContentId(this IDetailBlueprint detail, int itemId) => new(itemId, detail.BlueprintId.Value);

    /// <param name="itemId">0 for one that is only for sale.</param>
    public static ContentId ToContentId(this AbilityDescription ability, int itemId) => new(itemId, ability.Type.Value);
}
