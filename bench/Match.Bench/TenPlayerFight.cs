/*
 * Builds the world state on which the benchmarks of deltas and of whole table sets run. Create
 * adds the match, two teams, ten players, three towers and twenty loose destructibles, 140
 * entities in all. Entities refer to each other by id, so an owner is created before the parts
 * that point to it. DeltaBench changes this state tick by tick and counts on the components and
 * list entries given here.
 */
using System.Numerics;
using Tharn.Common;
using Tharn.Common.WorldState;

namespace Match.Bench;

/// <summary>Fills a world state as it is in the thick of a match: ten creatures with weapons, abilities, effects and damage.</summary>
internal static class TenPlayerFight
{
    public static TableSet Create(TableSet.Pools pools)
    {
        var state = new TableSet(pools);
        // The match asks for id 1 itself; the other entities take the id that the set gives them.
        var match = state.CreateEntity(1);
        match.AddMatch();
        Fill(match.AddKillEvents().Add, 6);
        Fill(match.AddCaptureEvents().Add, 4);
        // Ids of the team entities, not their numbers. With i % 2 as the index each team gets five
        // players, while the first gets two towers and the second one.
        uint[] teams = [AddTeam(state), AddTeam(state)];
        for (var i = 0; i < 10; i++) AddPlayer(state, teams[i % 2]);

        for (var i = 0; i < 3; i++) AddTower(state, teams[i % 2]);

        for (var i = 0; i < 20; i++)
        {
            var thing = state.CreateEntity();
            thing.AddDestructible();
            thing.AddTeamRef();
        }

        return state;
    }

    /// <summary>
    /// The spawn area is an entity of its own that points to the team by its TeamRef. The returned
    /// id is what players, towers and weak spots refer to.
    /// </summary>
    private static uint AddTeam(TableSet state)
    {
        var team = state.CreateEntity();
        team.AddTeamScore();
        team.AddTeamLives();
        var area = state.CreateEntity();
        area.AddSpawnArea();
        area.AddTeamRef(team.Id);
        return team.Id;
    }

    /// <summary>
    /// One player makes ten entities: the avatar, three abilities, two weapons and four weak spots.
    /// </summary>
    private static void AddPlayer(TableSet state, uint teamId)
    {
        var avatar = state.CreateEntity();
        avatar.AddAvatar();
        avatar.AddAvatarStatistic();
        avatar.AddAvatarStatisticVolatile();
        avatar.AddAvatarTokens();
        avatar.AddAvatarVolatile();
        // The id in each text makes the three names differ from player to player.
        avatar.AddClient($"account {avatar.Id}", $"player {avatar.Id}", $"device {avatar.Id}");
        avatar.AddTeamRef(teamId);
        avatar.AddInput();
        // The id serves as the coordinate too, so no two avatars stand in the same place: avatar 9
        // stands at (9, 0, 9).
        avatar.AddCTransform(new Vector3(avatar.Id, 0, avatar.Id), Quaternion.Identity);
        avatar.AddMovement();
        avatar.AddTharnDimensions();
        avatar.AddAimAssist();
        avatar.AddInBush();
        avatar.AddCombat();
        avatar.AddHealth(5000, 4000);
        avatar.AddHealthRegen();
        avatar.AddArmor(500, 400);
        avatar.AddEffectModifiers();
        avatar.AddWeaponStacks();
        avatar.AddWeaponEffect();
        avatar.AddLowHealthPerk();
        avatar.AddExplodingLaser();
        Fill(avatar.AddTokenSpawnDataList().Add, 5);
        Fill(avatar.AddAssistList().Add, 4);
        Fill(avatar.AddEffectList().Add, 3);
        Fill(avatar.AddMineList().Add, 1);
        Fill(avatar.AddIncomingDamageList().Add, 2);
        // With a count of 0 the list exists but stays empty.
        Fill(avatar.AddIncomingHealing().Add, 0);
        Fill(avatar.AddIncomingHealingHistory().Add, 2);
        Fill(avatar.AddOutgoingDamage().Add, 2);
        Fill(avatar.AddOutgoingDamageDelayed().Add, 2);
        // DeltaBench deletes the first entry in each tick before it adds a new one, so this list
        // must not start empty.
        Fill(avatar.AddOutgoingDamageHistory().Add, 10);

        var abilities = avatar.AddAbilitySlots();
        for (var i = 0; i < 3; i++)
        {
            var ability = state.CreateEntity();
            // The link goes both ways: the slot holds the id of the ability, and the ability holds
            // the id of the avatar. The weapons below are tied in the same way.
            abilities.Add().AbilityId = ability.Id;
            ability.AddAbility().AvatarId = avatar.Id;
            ability.AddAbilityHits();
        }

        var weapons = avatar.AddWeaponSlots();
        for (var i = 0; i < 2; i++)
        {
            var weapon = state.CreateEntity();
            weapons.Add().WeaponId = weapon.Id;
            weapon.AddWeapon().OwnerId = avatar.Id;
            // Transform, shot and charge go together on every weapon, since DeltaBench walks the
            // transforms and looks up the other two by the same id.
            weapon.AddWeaponTransform();
            weapon.AddWeaponShot();
            weapon.AddWeaponShotMods();
            weapon.AddWeaponCharge().AvatarId = avatar.Id;
        }

        // Weak spots are entities with health and a team of their own; only AvatarId ties them to
        // the player.
        for (var i = 0; i < 4; i++)
        {
            var weakSpot = state.CreateEntity();
            weakSpot.AddTharnWeakSpot().AvatarId = avatar.Id;
            AddTarget(weakSpot, teamId);
        }
    }

    private static void AddTower(TableSet state, uint teamId)
    {
        var tower = state.CreateEntity();
        tower.AddCaptureTower();
        tower.AddCTransform();
        tower.AddHealingArea();
        AddTarget(tower, teamId);
        for (var i = 0; i < 4; i++)
        {
            var weakSpot = state.CreateEntity();
            weakSpot.AddTowerWeakSpot().TowerId = tower.Id;
            AddTarget(weakSpot, teamId);
        }
    }

    /// <summary>
    /// What towers and weak spots have in common as something to shoot at. The caller creates the
    /// entity and adds what sets its kind apart.
    /// </summary>
    private static void AddTarget(Entity entity, uint teamId)
    {
        entity.AddHealth(100, 50);
        entity.AddHealthRegen();
        entity.AddTeamRef(teamId);
        entity.AddAimAssist().TargetType = TargetType.TharnWeakSpot;
    }

    /// <summary>
    /// Takes the Add method of any list whose entries are objects, because a method that returns a
    /// class fits Func&lt;object&gt;. The new entries keep their default values.
    /// </summary>
    private static void Fill(Func<object> add, int count)
    {
        for (var i = 0; i < count; i++) add();
    }
}
