using Engine;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows that a creature's protective layer was hit, each faction in its way.</summary>
public sealed class FactionsHitView(FxEngine engine, IFxSpawnPlaceCollection spawnPlaces, ITharnDb db, ITime time)
{
    /// <summary>By drop-team member; null for those without such a layer.</summary>
    private readonly Dictionary<uint, LayerHits?> _hitStrategies = [];
    private TickGate _ticks;

    public void Prepare(GameState gs)
    {
        foreach (var (id, member) in gs.RuleBook.DropTeamMember)
        {
            if (!_hitStrategies.ContainsKey(id)) _hitStrategies.Add(id, Create(member.TharnDbId, member.AvatarId));
        }
    }

    public void PostUpdate(GameState gs)
    {
        if (!_ticks.Pass(gs.ClientTime)) return;
        foreach (var (_, avatar) in gs.WorldState.Avatar)
        {
            if (avatar.TharnInited) _hitStrategies.GetValueOrDefault(avatar.SelectedDropTeamMemberId)?.UpdateHits(gs);
        }
    }

    private LayerHits? Create(int tharnId, uint avatarId)
    {
        var (faction, fx) = (db.GetFaction(tharnId), db.GetFactionFx(tharnId));
        if (faction is null || fx is null)
        {
            Log.Error($"Can't spawn hit fx, because faction settings are missing. Ignoring... TharnDb Id:{tharnId}");
            return null;
        }

        return faction.Faction switch
        {
            FactionType.Red => new LayerHits(static world => world.Armor, true, Effect(fx.ArmorHit), avatarId),
            FactionType.Green => new LayerHits(static world => world.Carapace, false, Effect(fx.CarapaceHit), avatarId),
            FactionType.Blue => new LayerHits(static world => world.ForceProtection, false, Effect(fx.ForceProtectionHit), avatarId),
            _ => null,
        };

        FxEngineHitEffect Effect(FxEngineLink link) => new(engine, avatarId, link, spawnPlaces, time);
    }
}
