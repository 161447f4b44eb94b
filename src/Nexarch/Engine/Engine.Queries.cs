/*
 * Answers questions about a player, and overwrites stored data for an operator. The reads load the
 * record through the core and build their result from it without saving a transaction. The two
 * replacing operations tell the lifecycle first, write straight to the repository and then drop
 * the cached player, in that order. Counting a match goes to the repository as well, without
 * loading the player here.
 */
using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.PersonalData;
using Nexarch.Infrastructure;

namespace Nexarch.Sandbox;

// Operations that read a player, and the two by which an operator replaces what is stored.

public sealed partial class Engine
{
    private GetPlayerResult GetPlayerWithTriggersAvoidingInternal(IUnitOfWork unit)
    {
        var record = _core.GetPlayerData(unit);
        // The same version stands before and after, with no events, which marks a transaction that
        // changed nothing.
        return new GetPlayerResult(
            record.CreateSnapshot(), new Transaction(record.Version, record.Version, unit.CreatedAt, [], ReadonlyBundle.Empty));
    }

    private int TrackMatchedGameInternal(IUnitOfWork unit)
    {
        var count = _core.PlayerDataRepository.TrackMatchedGame(unit);
        var action = new AttachProperties(unit.PlayerId);
        action.Properties.Set("battle_count_start", count);
        _core.AnalyticsService.RegisterActions([action]);
        return count;
    }

    private MatchmakingInfo GetMatchmakingInfoInternal(IUnitOfWork unit)
    {
        var record = _core.GetPlayerData(unit);
        var snapshot = record.CreateSnapshot();
        // Without a provider the caller still gets the snapshot and version, with an empty bundle.
        if (_core.MatchmakingInfoProvider is not { } createProvider)
            return new MatchmakingInfo(snapshot, record.Version, ReadonlyBundle.Empty);

        using var stage = unit.ProcessStage(OperationStage.GetMmInfo);
        unit.Lifecycle.InvokeHandler();
        return new MatchmakingInfo(snapshot, record.Version, createProvider().GetMatchmakingInfo(unit, unit.Catalog, snapshot));
    }

    private IReadOnlyCollection<NewsItem> GetNewsInternal(IUnitOfWork unit, Option<Locale> requested)
    {
        var record = _core.GetPlayerData(unit);
        // The locale asked for wins over the one in the profile; with neither, only the default
        // attributes are used.
        var locale = requested.IsExists ? requested : record.Profile.Locale;
        return
        [
            .. unit.Catalog.News.Select(description =>
            {
                // A copy, since the catalog's description is shared. Localized values then
                // overwrite by path: defaults title=Hi and image=a with a localized title=Salut
                // give title=Salut and image=a.
                var attributes = description.DefaultAttributes.ToDictionary();
                foreach (var (path, value) in locale.FlatMap(description.LocalizedAttributes.GetOptional).GetOrElse(ReadonlyBundle.Empty))
                    attributes[path] = value;

                return new NewsItem(description.Id, new ReadonlyBundle(attributes, copyOnWrite: false));
            }),
        ];
    }

    private bool ProtectPersonalDataInternal(IUnitOfWork unit)
    {
        unit.Lifecycle.ProtectPlayerPersonalData();
        var snapshot = _core.GetPlayerData(unit).CreateSnapshot();
        _core.PlayerDataRepository.ProtectPersonalData(unit, PersonalDataGuard.Protect(snapshot, _core.PersonalDataProvider));
        return ForgetCachedPlayer(unit);
    }

    private bool ReplacePlayerInternal(IUnitOfWork unit, PlayerSnapshot newPlayer)
    {
        unit.Lifecycle.ReplacePlayerData();
        var current = _core.GetPlayerData(unit);
        // The player keeps his present name, and both dates become the time of this operation.
        // Everything else in the profile comes from the new data.
        var profile = newPlayer.Profile with
        {
            Name = current.Profile.Name,
            LastLogin = Option.Some(unit.CreatedAt),
            RegisteredAt = unit.CreatedAtOffset(),
        };
        _core.PlayerDataRepository.ReplacePlayerData(unit, Domain.Immutable.Player.Profile.Set(newPlayer, profile));
        return ForgetCachedPlayer(unit);
    }

    /// <summary>The next save would otherwise bring the replaced data back.</summary>
    private static bool ForgetCachedPlayer(IUnitOfWork unit)
    {
        // Called after the repository has been written; clearing the player also clears the
        // version, the domain models and the resting hooks.
        unit.PlayerState.DetachPlayer();
        return true;
    }
}
