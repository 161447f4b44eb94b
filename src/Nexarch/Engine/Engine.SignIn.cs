/*
 * Signs a player in, creating him if no data is found, and saves everything as one transaction.
 * The record passes through profile attributes, migrations and before-triggers, then the set-up of
 * a new player, the authentication handler and the post-triggers. Each step works on the same
 * record and may build on what the earlier ones left in it, so their order matters. Session
 * analytics follow the save, and the snapshot returned is taken last.
 */
using Nexarch.Common;
using Nexarch.Domain;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure;
using Nexarch.Persistence;
using Nexarch.Protocol;

namespace Nexarch.Sandbox;

/// <summary>Names the parameters of a sign-in that the engine itself reads.</summary>
public static class AuthParameters
{
    public const string DeviceId = "device_id";
}

// How a player comes in, for the first time or again.

public sealed partial class Engine
{
    private GetPlayerResult GetOrCreateInternal(
        IUnitOfWork unit,
        TransactionId transactionId,
        IReadonlyBundle parameters,
        ProfileAttributes profileAttributes,
        bool isAuthServiceRequest)
    {
        unit.SetTransactionId(transactionId);
        var found = _core.FindPlayerData(unit);
        var newPlayer = found.IsEmpty;
        var record = found.GetOr(() => _core.CreateNewPlayer(unit));
        if (newPlayer) TrackDeviceEvent(unit, "server/server_install", parameters);

        // Taken before any step touches the record, as the save needs the version that the changes
        // started from.
        var before = record.Version;
        // Only a returning player who comes through the auth service gets a new login date here.
        ApplyProfileAttributes(unit, record, profileAttributes, updateLoginDate: !newPlayer && isAuthServiceRequest);
        _core.ApplyMigrations(unit, record, newPlayer);
        _core.ApplyBeforeTriggers(unit, record, newPlayer);
        if (newPlayer) SetUpNewPlayer(unit, record, parameters);

        if (isAuthServiceRequest) InvokeIfPresent(unit, record, _core.Handlers.AuthenticationHandler, parameters);

        _core.ApplyPostTriggers(unit, record);

        // Whoever signs in waits for a whole player anyway. His first command shall not have to.
        if (isAuthServiceRequest) _core.SettleHooks(unit, record);

        var transaction = _core.SaveTransaction(
            unit, before, (events, attributes) => DataToSave.CommandResult(record, events, attributes));
        // Comes after the save, so a sign-in that could not be saved reports no session. Other
        // operation sources report none either.
        if (unit.OperationSource == OperationSource.ClientApi && (newPlayer || isAuthServiceRequest))
            TrackPlayerSession(unit, record, parameters);

        unit.Lifecycle.Finish();
        return new GetPlayerResult(record.CreateSnapshot(), transaction);
    }

    private static void ApplyProfileAttributes(
        IUnitOfWork unit, PlayerData record, ProfileAttributes attributes, bool updateLoginDate)
    {
        using var stage = unit.ProcessStage(OperationStage.HandleCommand);
        // Null means that the caller sent nothing, and the stored value stays.
        if (attributes.PushToken is { } pushToken) record.PushTokenStorage.Register(pushToken);

        if (attributes.Locale is { } locale) record.Profile.SetLocale(locale);

        if (updateLoginDate) record.Profile.SetLastLogin(unit.CreatedAt);
    }

    private void SetUpNewPlayer(IUnitOfWork unit, PlayerData record, IReadonlyBundle parameters)
    {
        // The block ends this stage before the creation handler opens its own.
        using (unit.ProcessStage(OperationStage.PreInitPlayer))
        {
            unit.Lifecycle.PreInitPlayer();
            var movement = unit.Analytics.CreateResourceMovement("account_creation");
            unit.SetPlayerCreationResourceMovement(movement);
            // Starting money goes through Grant like any other, so it becomes events and is
            // tracked. CurrencyDescription ensures that the initial amount is within the limit,
            // and Grant ignores an initial amount of 0.
            foreach (var description in unit.Catalog.Currencies)
                record.Wallet.Grant(description.InitialAmount, description.Currency, CurrencySource.Free, movement);
        }

        InvokeIfPresent(unit, record, _core.Handlers.CreationHandler, parameters);
        // Runs after the creation handler, which may have set a name; the generator only fills an
        // empty one.
        if (record.Profile.Name.Length == 0 && _core.Handlers.PlayerNameGenerator is { } generator)
        {
            using var stage = unit.ProcessStage(OperationStage.HandleCommand);
            unit.Lifecycle.InvokeHandler();
            record.Profile.Name = generator.Generate(unit.PlayerId, unit.Catalog);
        }
    }

    private void InvokeIfPresent(IUnitOfWork unit, PlayerData record, Option<HandlerDescription> handler, IReadonlyBundle parameters)
    {
        // Without a configured handler no stage is opened and the lifecycle isn't told.
        if (handler.TryGetValue(out var description))
        {
            using var stage = unit.ProcessStage(OperationStage.HandleCommand);
            unit.Lifecycle.InvokeHandler();
            _core.InvokeHandler(description, unit, unit, record, unit, parameters);
        }
    }

    /// <summary>Tells analytics what money the player comes with.</summary>
    private static void TrackPlayerSession(IUnitOfWork unit, PlayerData record, IReadonlyBundle parameters)
    {
        var properties = TrackDeviceEvent(unit, "server/server_login", parameters).Properties;
        // Joins catalog and wallet: a listed currency that the player lacks is reported as 0, and
        // one that he holds is reported even if the catalog no longer lists it. Distinct is needed
        // because a currency has one wallet entry per source.
        var currencies = unit.Catalog.Currencies.Select(description => description.Currency)
            .Concat(record.Wallet.Money.Keys.Select(money => money.Currency))
            .Distinct();
        // The amount is summed over the sources: 30 Paid and 50 Free are reported as 80.
        foreach (var currency in currencies) properties.Set($"{currency.Name}_context", record.Wallet.GetAmountOf(currency));
    }

    private static IAnalyticsAction TrackDeviceEvent(IUnitOfWork unit, string name, IReadonlyBundle parameters)
    {
        var deviceId = parameters.GetStringWithConversion(AuthParameters.DeviceId, "");
        var action = unit.Analytics.TrackPlayerEvent(name);
        // A missing or blank device id leaves the property out, but the event is still tracked.
        if (!string.IsNullOrWhiteSpace(deviceId)) action.Properties.Set("$deviceKey", deviceId);

        return action;
    }
}
