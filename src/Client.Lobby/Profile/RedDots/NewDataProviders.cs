using Session.Preferences;

namespace Client.Lobby;

/// <summary>A list that is stored with the player's account. Whoever plays, it is that player's.</summary>
public abstract class NewDataProvider<T>(IPrefsDataProvider prefs, Func<INotifyData, List<T>> list) where T : struct
{
    protected IReadOnlyList<T> Entries => prefs.AccountData is { } account ? list(account.NotifyData) : [];

    /// <returns>False when it was there already.</returns>
    protected bool Add(T entry, Predicate<T> isSame)
    {
        if (prefs.AccountData is not { NotifyData: var data } || list(data).Exists(isSame)) return false;
        list(data).Add(entry);
        data.Save();
        return true;
    }

    /// <returns>False when it was not there.</returns>
    protected bool Remove(Predicate<T> isSame)
    {
        if (prefs.AccountData is not { NotifyData: var data } || list(data).RemoveAll(isSame) == 0) return false;
        data.Save();
        return true;
    }
}

/// <summary>Creatures that the player has got and not looked at yet.</summary>
public sealed class NewTharnDataProvider(IPrefsDataProvider prefs) : NewDataProvider<NewContentData>(prefs, static data => data.NewTharns)
{
    public bool ContainsTharn(ContentId id) => Entries.Any(entry => Is(entry, id));

    public bool AddNewTharn(ContentId id) => Add(new NewContentData(id.ItemId, id.ShopId), entry => Is(entry, id));

    public bool RemoveTharn(ContentId id) => Remove(entry => Is(entry, id));

    private static bool Is(NewContentData entry, ContentId id) => new ContentId(entry.ItemId, entry.ShopId) == id;
}

/// <summary>Details and abilities that the player has got and not looked at yet.</summary>
public sealed class NewEquipmentDataProvider(IPrefsDataProvider prefs)
    : NewDataProvider<NewEquipmentItemData>(prefs, static data => data.NewEquipment)
{
    public bool ContainsEquip(ContentId equipId) => Entries.Any(entry => entry.ItemId == equipId.ItemId);

    /// <summary>Of what kinds there is something new for this kind of creature.</summary>
    public EquipmentType GetNewEquipmentTypes(TharnViewModel tharn) =>
        Entries.Where(entry => entry.TharnDbId == tharn.DbId).Aggregate(EquipmentType.None, (types, entry) => types | entry.Type);

    public bool AddEquipItem(NewEquipmentItemData info) => Add(info, entry => entry.ItemId == info.ItemId);

    public bool RemoveEquipItem(ContentId equipId) => Remove(entry => entry.ItemId == equipId.ItemId);
}

/// <summary>Details and abilities that a creature can have since it has grown, until the player buys them.</summary>
public sealed class NewEquipmentAccessDataProvider(IPrefsDataProvider prefs)
    : NewDataProvider<NewEquipmentAccessData>(prefs, static data => data.NewEquipmentAccess)
{
    public bool ContainsEquip(ContentId tharnId, ContentId equipId) => Entries.Any(entry => Is(entry, tharnId, equipId));

    /// <summary>Of what kinds there is something new for this creature.</summary>
    public EquipmentType GetNewEquipmentAccessTypes(TharnViewModel tharn) =>
        Entries.Where(entry => entry.TharnItemId == tharn.Id.ItemId).Aggregate(EquipmentType.None, (types, entry) => types | entry.Type);

    public bool AddEquipAccess(NewEquipmentAccessData info) =>
        Add(info, entry => Is(entry, new ContentId(info.TharnItemId), new ContentId(info.ShopId)));

    public bool RemoveEquipAccess(ContentId tharnId, ContentId equipId) => Remove(entry => Is(entry, tharnId, equipId));

    private static bool Is(NewEquipmentAccessData entry, ContentId tharnId, ContentId equipId) =>
        entry.ShopId == equipId.ShopId && entry.TharnItemId == tharnId.ItemId;
}
