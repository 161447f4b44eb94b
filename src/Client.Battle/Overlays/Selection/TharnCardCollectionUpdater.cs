using Session.Models;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>What the creature choice asks of the rest of the client.</summary>
/// <param name="PhotoMaker">For the cards.</param>
/// <param name="Inventory">Null in a match without a backend.</param>
public sealed record TharnSelectServices(IPhotoMaker PhotoMaker, IPlayerInventoryViewModel? Inventory = null);

/// <summary>Fills the cards of the creature choice once, then keeps them up to date and one that can be had chosen.</summary>
public sealed class TharnCardCollectionUpdater : IDisposable
{
    private readonly List<ITharnCardUpdater> _cards = new(5);
    private readonly CallbackExecutor _callbacks = new(false);
    private readonly IPhotoMaker _photoMaker;
    private long _deaths = -1;

    public TharnCardCollectionUpdater(ITharnSelectWindow window, TharnSelectServices services, GameState state, uint clientId)
    {
        _photoMaker = services.PhotoMaker;
        var team = services.Inventory?.DropTeam;
        var members = state.RuleBook.DropTeamMember;
        for (var row = 0; row < members.Count && _cards.Count < window.Cards.Count; row++)
        {
            var (id, member) = members.At(row);
            if (member.AvatarId != clientId) continue;
            var card = window.Cards[_cards.Count];
            card.InitTharnStats(Describe(state, id, member, team, _cards.Count), _callbacks, _photoMaker);
            ITharnCardUpdater updater = SingletonUtils.GetMatchMode(state) == MatchMode.Elimination
                ? new EliminationCardUpdater(card) : new ConquestCardUpdater(card);
            updater.Init(state, clientId, id);
            _cards.Add(updater);
        }

        for (var index = _cards.Count; index < window.Cards.Count; index++)
            window.Cards[index].InitEmptySlot(index < team?.Count ? team[index] : null);
    }

    public IReadOnlyList<ITharnCardUpdater> Cards => _cards;

    public bool HasSelectableCards { get; private set; }

    public ITharnCardUpdater? GetSelectedCard()
    {
        foreach (var card in _cards)
        {
            if (card.Card.IsSelected) return card;
        }

        return null;
    }

    public void Update(GameState state, uint clientId)
    {
        _photoMaker.ProcessPhotos();
        _callbacks.Process();

        ITharnCardUpdater? cheapest = null;
        // After a death the one that costs least is chosen, not the one that has just died and costs most.
        var deaths = (long)(state.WorldState.AvatarStatistic[clientId]?.Deaths ?? 0);
        var isSelectionGood = deaths == _deaths;
        _deaths = deaths;
        foreach (var updater in _cards)
        {
            updater.Update(state, clientId);
            var card = updater.Card;
            if (card.IsSelectable && (cheapest is null || updater.Price < cheapest.Price)) cheapest = updater;
            if (card.IsSelected) isSelectionGood &= card.IsSelectable;
        }

        if (cheapest is not null && (GetSelectedCard() is null || !isSelectionGood)) cheapest.Card.IsSelected = true;
        HasSelectableCards = cheapest is not null;
    }

    public void Dispose() => _callbacks.CancelAll();

    private static TharnCardData Describe(
        GameState state, uint id, DropTeamMember member, IReadOnlyList<DropTeamSlotLevel>? dropTeam, int index)
    {
        var abilities = new List<TharnCardAbilityData>();
        if (state.RuleBook.DropTeamAbilityDescriptions[id] is { } descriptions)
        {
            for (var item = 0; item < descriptions.Count; item++)
            {
                var ability = descriptions.CmpAt(item);
                var isActive = ability.MetaState == AbilityMetaState.Active;
                abilities.Add(new TharnCardAbilityData(
                    isActive ? state.RuleBook.AbilityRules[ability.RulesId]?.DbId ?? -1 : -1, ability.Rarity, ability.MetaState));
            }
        }

        var details = state.RuleBook.DropTeamMemberDetails[id];
        var looks = new TharnRenderData(
            member.TharnDbId, details?.ArmorId ?? 0, details?.BarrelId ?? 0, details?.AmmoId ?? 0, details?.ScopeId ?? 0,
            details?.ImplantId ?? 0, details?.ReactorId ?? 0);
        var level = GetLevel(dropTeam, index, member);
        return new TharnCardData(
            looks, member.TharnGrade, member.Level, member.Power, 0, level.IsMaxLevelInRank, level.IsMaxLevelInProgression, abilities);
    }

    private static DropTeamSlotLevel GetLevel(IReadOnlyList<DropTeamSlotLevel>? dropTeam, int index, DropTeamMember member)
    {
        if (dropTeam is null) return default;
        if (index >= dropTeam.Count) Log.Error($"Slot {index} with tharn '{member.TharnBalancePrefix}' was not found in local dropteam!");
        else if (dropTeam[index].State != SlotState.Full) Log.Error($"Slot {index} is '{dropTeam[index].State}' in local dropteam!");
        else return dropTeam[index];
        return default;
    }
}
