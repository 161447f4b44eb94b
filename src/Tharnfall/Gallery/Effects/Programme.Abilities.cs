using System.Numerics;
using Client.Battle;
using Tharn.Common;

namespace Tharnfall.Gallery;

internal sealed partial class Programme
{
    private IEnumerable<Act> Abilities() => Enum.GetValues<AbilityType>().Where(type => type != AbilityType.None).SelectMany(Ability);

    private bool Has(int tharnId, AbilityType type) => theatre.Content.Game.Catalog.Tharns.Any(creature =>
        creature.TharnDbId == tharnId && creature.Abilities.Any(ability => _db.GetAbilitySettings(ability.AbilityDbId)?.Type == type));

    private IEnumerable<Act> Ability(AbilityType type)
    {
        var name = "ability-" + NameOf(type);
        var id = Creatures.FirstOrDefault(creature => Has(creature, type));
        if (id == 0) return [Unplayable(name)];

        var stages = _db.GetAbilityFx(id)?.Stages.Where(fx => fx.AbilityType == type) ?? [];
        var (seconds, distance) = type switch
        {
            AbilityType.Pterodactyls => (3.2, 26),
            AbilityType.Roar => (1.2, 18),
            AbilityType.Charge or AbilityType.Bite or AbilityType.Haste => (0.4, 24),
            AbilityType.Blink => (0.15, 20),
            AbilityType.Artillery or AbilityType.Sniper => (0.25, 14),
            AbilityType.TailSweep => (0.2, 9),
            _ => (0.2, 16),
        };
        var sights = stages
            .Select(fx => See(NameOf(fx.AbilityStage), fx.Prefab, fx.AbilityStage == AbilityStage.FirstStage ? seconds : 0.17)).ToList();
        // The strike's own template draws only its flock.
        if (type == AbilityType.Pterodactyls && sights is [var strike]) sights.Add(strike with { Name = "rays", Seconds = 0.5 });
        if (sights.Count == 0) sights.Add(new Sight("stage", null, 0));
        if (type == AbilityType.SummonShield) sights.Add(See("summon", _db.GetSummonSettings(SummonType.Shield)?.RenderPrefabName, 1));
        Sight[] aids = type == AbilityType.Bite
            ? [See("sector", SectorViewUpdater.FileName, 0.25), See("target", AbilityTargetUpdater.FileName, 0.25)]
            : [];
        return
        [
            new Act(name + "-own", id, duel => Attack(duel.Own, duel.Enemy, duel), [.. sights, .. aids])
                { Seat = Seat.Player, Distance = distance },
            new Act(name + "-enemy", id, duel => Attack(duel.Enemy, duel.Own, duel), [.. sights]) { Distance = distance },
        ];

        void Attack(Puppet user, Puppet victim, Duel duel)
        {
            var way = victim.Position - user.Position;
            var isThere = way.Length() < (type == AbilityType.Bite ? 3 : 8);
            user.Use(type);
            if (isThere && type == AbilityType.Charge) user.Stumble();
            if (type is not (AbilityType.Bite or AbilityType.Charge or AbilityType.Haste or AbilityType.Blink)) return;
            // Past the victim, so that the camera does not swing round on arrival.
            if (duel.Seconds < 0.1) user.Input.LookPoint = victim.Chest + (way * 0.5f);
            user.Input.MoveDirection = isThere ? default : new Vector2(way.X, way.Z);
        }
    }
}
