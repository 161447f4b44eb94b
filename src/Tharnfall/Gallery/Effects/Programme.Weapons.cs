using System.Numerics;
using Client.Battle;
using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Settings.Weapons;
using Tharn.Sim;

namespace Tharnfall.Gallery;

internal sealed partial class Programme
{
    private IEnumerable<Act> Weapons() => Enum.GetValues<WeaponType>().SelectMany(type =>
        Creatures.FirstOrDefault(id => RulesOf(id).WeaponType.DefaultValue == type) is not 0 and var id
            ? Weapon("weapon-" + NameOf(type), id)
            : [Unplayable("weapon-" + NameOf(type))]);

    private WeaponSettings RulesOf(int tharnId) => _db.GetWeaponSettings(tharnId)!.LogicSettings!.WeaponSettings;

    private IEnumerable<Act> Weapon(string name, int id)
    {
        var (fx, parts) = (_db.GetWeaponFx(id) ?? new WeaponFxSettings(), RulesOf(id).Parts);
        var isBeam = parts.Any(part => part is WeaponLaserSettings);
        var isBlade = parts.Any(part => part is WeaponSawBladeSettings);
        var flight = RulesOf(id).WeaponType.DefaultValue switch
        {
            WeaponType.SawBlade => 2,
            WeaponType.Spray or WeaponType.Flame => 0.9,
            WeaponType.Rocket or WeaponType.Grenade or WeaponType.Artillery => 0.22,
            WeaponType.Bullet or WeaponType.Flak or WeaponType.NailGun => 0.06,
            _ => 0.14,
        };
        var shot = isBeam ? See("beam", fx.Laser, 0.4) : See("flight", fx.Bullet, flight);

        // A beam and a blade stay at their weapon, and are its muzzle fire too.
        List<Sight> sights = isBeam || isBlade ? [shot] : [See("muzzle", fx.Shot, 0.05), shot];
        var sparks = isBlade ? shot.Template?.GetComponent<SawBladeBehavior>()?.Hit?.SceneObject : null;
        sights.Add(isBlade ? new Sight("hit", sparks, 1) : See("hit", fx.Hits.Tharn, 0.14));
        var leaps = parts.Any(part => part is WeaponTeslaSettings);
        if (leaps) sights.Add(See("leap", ElectricArcView.FileName, 0.7));
        if (fx.Charge.Length > 0) sights.Add(See("charge", fx.Charge, 0));
        yield return new Act(name, id, duel => duel.Own.Fire(duel.Enemy.Chest), [.. sights])
        {
            Distance = isBlade ? 14 : 18,
            Prepare = leaps ? CallBystander : null,
        };

        yield return new Act(name + "-own", id, duel => duel.Own.Fire(duel.Enemy.Chest), shot)
        {
            Seat = Seat.Player, Distance = isBlade ? 14 : 22,
        };

        if (isBeam && Has(id, AbilityType.Sniper))
            yield return new Act(name + "-zoomed", id, FireZoomed, shot with { Seconds = 1 }) { Seat = Seat.Player, Distance = 26 };

        if (isBlade) yield break;
        var bounces = parts.Any(part => part is WeaponProjectileBounceSettings);
        yield return new Act(
            name + "-ground", id, FireAtGround, bounces ? See("bounce", fx.Hits.Bounce, 0.1) : See("hit", fx.Hits.Geometry, 0.18));
        if (!bounces) yield return new Act(name + "-tower", id, FireAtTower, See("hit", fx.Hits.Tower, 0.1)) { Prepare = WalkToTower };

        if (!parts.Any(part => part is WeaponMineSettings)) yield break;
        var mine = fx.Mine.Length > 0 ? theatre.Library.Load<SceneObject>(fx.Mine).GetComponent<ExplosiveMine>() : null;
        yield return new Act(
            name + "-mine", id, FireAtGround,
            See("lying", mine?.Mine ?? -1, 0.9), See("blast", mine?.Explosion ?? -1, 0.12), See("zone", fx.DamageZoneFx, 1.1))
        {
            Prepare = LetMinesBurnOn,
        };
        yield return new Act(name + "-own-mine", id, duel => duel.Own.Fire(Sweep(duel)), See("lying", mine?.OwnMine ?? -1, 0.9))
        { Seat = Seat.Player };
    }

    private static void FireZoomed(Duel duel)
    {
        duel.Own.Use(AbilityType.Sniper);
        duel.Own.Fire(duel.Enemy.Chest);
        // Only while the zoom lasts.
        duel.Own.Input.FireButtonPressed = duel.Seconds is > 1 and < 4;
    }

    private static void CallBystander(Duel duel) =>
        duel.Bystander.Stand(Vector3.Lerp(duel.Enemy.Position, duel.Outlook.From, 0.4f), duel.Own.Position);

    /// <summary>Gives the perk that leaves zones behind, which no module of the catalog has.</summary>
    private static void LetMinesBurnOn(Duel duel) =>
        duel.Game.CurrentGameState.RuleBook[duel.Enemy.MemberId]!.AddDropTeamResidualDamageZonePerk().LifeTime = 3 * GameState.Hz;

    private static void FireAtGround(Duel duel)
    {
        duel.Enemy.Fire(Sweep(duel));
        // One burst, so that nothing covers what it leaves behind.
        duel.Enemy.Input.FireButtonPressed = duel.Seconds % 3 < 0.8;
    }

    /// <summary>A point that wanders over the ground between the two.</summary>
    private static Vector3 Sweep(Duel duel)
    {
        var middle = Vector3.Lerp(duel.Own.Position, duel.Enemy.Position, 0.5f);
        return Clearing.OnGround(duel.Game.World, Vector3.Lerp(middle, duel.Outlook.From, 0.35f * MathF.Sin((float)duel.Seconds * 2)));
    }

    private static void FireAtTower(Duel duel) => duel.Own.Fire(duel.Outlook.To);

    private static void WalkToTower(Duel duel)
    {
        var tower = duel.Game.World.Map!.Towers.MinBy(tower => tower.Position.LengthSquared())!.TowerCenter;
        var foot = Clearing.OnGround(duel.Game.World, tower + new Vector3(0, 0, -11));
        duel.Own.Stand(foot, tower);
        // Near the tower he would contest it, and draw what seeks a target.
        duel.Enemy.Stand(duel.Bystander.Position + new Vector3(0, 0, 6), tower);
        duel.Own.Input.LookPoint = tower with { Y = foot.Y + 3 };
        duel.Outlook = (foot + new Vector3(11, 5, 1), duel.Own.Input.LookPoint);
    }
}
