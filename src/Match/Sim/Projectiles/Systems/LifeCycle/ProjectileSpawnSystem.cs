using System.Text;
using Tharn.Common.Logger;
using Tharn.Common.Projectiles.Factory;
using Tharn.Common.WorldState;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Fires the shots that weapons decided on in this tick. What it creates flies from the next tick on.</summary>
public sealed class ProjectileSpawnSystem(IProjectileFactory factory) : ProjectileSystemBase
{
    protected override void OnExecute()
    {
        var shots = State.WorldState.WeaponShot;
        for (var i = 0; i < shots.Count; i++)
        {
            var (weaponId, shot) = shots.At(i);
            while (shot.ShotsHandled < shot.ShotsFired)
            {
                try
                {
                    if (!TrySpawn(weaponId, shot)) break;
                }
                catch (Exception failure)
                {
                    Log.Error(Describe(i, weaponId, shot) + failure.StackTrace);
                    Log.Exception(failure);
                }

                // A failed shot counts too: it would fail again in every tick to come. A client has nothing to catch up with.
                if (!IsServer) shot.ShotsHandled = shot.ShotsFired - 1;
                shot.ShotsHandled++;
            }
        }
    }

    /// <summary>False when the shot has to wait: clients leave weapons that are not predicted to the server.</summary>
    private bool TrySpawn(uint weaponId, WeaponShot shot)
    {
        var weapon = State.WorldState.Weapon[weaponId]!;
        if (!IsServer)
        {
            if (!State.RuleBook.DropTeamProjectile[weapon.StatsId]!.IsPredicted) return false;

            // Shots that piled up on the way to a client are history; only the newest is shown.
            shot.ShotsHandled = shot.ShotsFired - 1;
        }

        factory.SpawnProjectiles(State, weaponId, weapon, shot, IsServer, IsServer ? 0 : ClientId);
        return true;
    }

    private string Describe(int position, uint weaponId, WeaponShot shot)
    {
        var weapon = State.WorldState.Weapon[weaponId];
        var text = new StringBuilder();
        text.Append($"NullReferenceException in ProjectileSpawnSystem Game {State.RuleBook.Match[1]?.GameId}, ");
        text.Append($"Shot {position} ({weaponId}) of {State.WorldState.WeaponShot.Count}:");
        text.Append($" CooldownTill {shot.CooldownTillTick}, Debt {shot.ProjectileDebt}, ");
        text.Append($"Fired {shot.ShotsFired}, Handled {shot.ShotsHandled}; Weapon is {weapon is not null}");
        if (weapon is null) return text.ToString();

        var rules = State.RuleBook.DropTeamProjectile[weapon.StatsId];
        text.Append($", Charge {weapon.ChargeId}, Owner {weapon.OwnerId}, Stats {weapon.StatsId}, Idx {weapon.WeaponIndex}, ");
        text.Append($"Rules are {rules is not null}");
        if (rules is null) return text.ToString();

        text.Append($", Cooldown {rules.CooldownTicks}, Predicted {rules.IsPredicted}, Speed {rules.ProjectileSpeed}, ");
        text.Append($"DestroyOnStop {rules.DestroyOnStop}, HitScans {rules.PerformHitScans}, ");
        text.Append($"LifeDuration {rules.ProjectileLifeDuration}, ");
        text.Append($"ProjectilesPerShot {rules.ProjectilesPerShot}, StopsOnCollision {rules.StopsOnCollision}");
        return text.ToString();
    }
}
