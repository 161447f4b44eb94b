using System.Diagnostics.CodeAnalysis;
using System.Security;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;

namespace Nexarch.Sandbox;

/// <summary>What a game's model is made of: the catalog, and the live data of the player whom an operation works on.</summary>
public sealed record ModelBindingContext(
    ICatalog Catalog, IProfile Profile, IInventory Inventory, IExperiments Experiments, IWallet Wallet, ISchedule Schedule)
{
    public ModelBindingContext(ICatalog catalog, PlayerScope player)
        : this(catalog, player.Profile, player.Inventory, player.Experiments, player.Wallet, player.Schedule)
    {
    }
}

/// <summary>How one type of model is made.</summary>
public sealed record ModelBinderDescription(Type ToType, Func<ModelBindingContext, object> BindFunction);

/// <summary>The game's own models of a player; handlers ask for them by type.</summary>
public sealed class ModelBindersCollection
{
    private readonly Dictionary<Type, ModelBinderDescription> _binders = [];

    public IReadOnlyCollection<ModelBinderDescription> Binders => _binders.Values;

    public ModelBindersCollection Bind<T>(Func<ModelBindingContext, T> bind)
        where T : notnull
    {
        if (!_binders.TryAdd(typeof(T), new ModelBinderDescription(typeof(T), context => bind(context))))
            throw new SecurityException($"Type {typeof(T).Name} already bind.");

        return this;
    }

    public bool TryGetBindFunction(Type type, [NotNullWhen(true)] out Func<ModelBindingContext, object>? bind) =>
        (bind = _binders.GetValueOrDefault(type)?.BindFunction) is not null;
}
