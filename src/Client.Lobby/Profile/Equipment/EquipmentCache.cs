namespace Client.Lobby;

/// <summary>
/// The models of all that one creature carries or could carry. Each item keeps its model, which is refreshed once after a change of the
/// player, however many slots and pages ask for it.
/// </summary>
public sealed class EquipmentCache
{
    // A part may have the name of an ability.
    private readonly HashSet<(Type Kind, ContentId Id)> _upToDateModels = [];
    private readonly Dictionary<(Type Kind, ContentId Id), ContentViewModel> _models = new(28);

    internal EquipmentSource Source { get; private set; } = null!;

    internal void Reset(EquipmentSource source)
    {
        Source = source;
        _upToDateModels.Clear();
    }

    internal T GetDetail<T, TBlueprint>(TBlueprint detail, SlotId? equippedSlot, int itemId)
        where T : DetailViewModel<TBlueprint>, new()
        where TBlueprint : Tharn.Meta.DetailBlueprint
    {
        var model = GetModel<T>(detail.ToContentId(itemId), out var isUpToDate);
        if (!isUpToDate) model.Update(Source, detail, equippedSlot, itemId);
        return model;
    }

    internal AbilityViewModel GetAbility(AbilityEntry ability)
    {
        var model = GetModel<AbilityViewModel>(ability.Description.ToContentId(ability.ItemId), out var isUpToDate);
        if (!isUpToDate) model.Update(Source, ability);
        return model;
    }

    private T GetModel<T>(ContentId id, out bool isUpToDate) where T : ContentViewModel, new()
    {
        var key = (typeof(T), id);
        isUpToDate = !_upToDateModels.Add(key);
        if (!_models.TryGetValue(key, out var model)) _models.Add(key, model = new T());
        return (T)model;
    }
}
