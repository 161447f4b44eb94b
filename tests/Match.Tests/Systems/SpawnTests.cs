using System.Numerics;
using Common.ECS;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Sim;

namespace Tharn.Tests.Systems;

public sealed class SpawnTests
{
    public enum Case
    {
        Fine,
        AlreadySpawned,
        StillDead,
        UnknownMember,
        SomebodyElses,
        TooDear,
        JustAffordable,
    }

    [Theory]
    [InlineData(Case.Fine, null)]
    [InlineData(Case.JustAffordable, null)]
    [InlineData(Case.AlreadySpawned, "Spawn request arrived late")]
    [InlineData(Case.StillDead, "Spawn request arrived early")]
    [InlineData(Case.UnknownMember, "Drop team member with id 9999 does not exist")]
    [InlineData(Case.SomebodyElses, "Selected drop team member belongs to different player")]
    [InlineData(Case.TooDear, "can't afford. Price: 100. Available tokens: 99.")]
    public void ARequestIsCheckedBeforeItCostsAnything(Case what, string? complaint)
    {
        using var match = new RulesMatch();
        var player = match.Join(0, rules => rules.AddDropTeamMemberTokens().MinSpawnPrice = 100);
        var other = match.Join(1);
        match.Rows.AvatarTokens[player]!.TokenCount = what switch { Case.TooDear => 99, Case.JustAffordable => 100, _ => 500 };
        if (what == Case.AlreadySpawned) match.Enter(player, new Vector3(0, 0, -40));
        if (what == Case.StillDead) match.Rows[player]!.AddDead().RespawnTick = match.State.Time + 2;
        var before = match.Rows.AvatarTokens[player]!.TokenCount;
        match.Match.TokenAddingTick = 1000;
        match.Rows.Avatar[player]!.GameJoinTick = 0;

        Request(match, player, what switch
        {
            Case.UnknownMember => 9999,
            Case.SomebodyElses => match.MemberOf(other),
            _ => match.MemberOf(player),
        });
        match.Tick();

        if (complaint is not null) Assert.Contains(match.Log, line => line.Contains(complaint));
        Assert.Equal(complaint is null ? before - 100 : before, match.Rows.AvatarTokens[player]!.TokenCount);
        Assert.Equal(complaint is null || what == Case.AlreadySpawned, match.Rows.Avatar[player]!.TharnInited);
        Assert.Equal(0, match.Rows.SpawnInput.Count);

        // Any player can send it, and operators are called for errors.
        Assert.Empty(match.Errors);
    }

    [Fact]
    public void ACreatureWaitsAtItsPlaceUntilItsInputCounts()
    {
        using var match = new RulesMatch();
        var player = match.Join(0, rules => rules.DropTeamMember!.SpawnBlockInputDuration = 5);
        Request(match, player, match.MemberOf(player));
        match.Tick();
        Assert.NotNull(match.Rows.Health[player]);
        Assert.Null(match.Rows.CTransform[player]);
        var place = match.Rows.BlockedTransform[player]!.Position;

        match.Rows.Input[player]!.MoveDirection = Vector2.UnitX;
        match.Tick(4);
        Assert.Equal(Vector2.Zero, match.Rows.Input[player]!.MoveDirection);
        match.Tick();
        Assert.Null(match.Rows.BlockedTransform[player]);
        Assert.Equal(place, match.Rows.CTransform[player]!.Position);
    }

    [Fact]
    public void PlayersOfATeamStartAtPlacesOfTheirOwnOrAtATowerThatTheyHold()
    {
        using var match = new RulesMatch();
        var players = Enumerable.Range(0, 4).Select(i => match.Join(i / 3)).ToArray();
        var towerId = match.Rows.CaptureTower.IdAt(0);
        match.Rows.TeamRef[towerId]!.TeamId = match.Team(0);
        for (var i = 0; i < 4; i++) Request(match, players[i], match.MemberOf(players[i]), i >= 2 ? towerId : 0);
        match.Tick();

        var places = players.Select(player => match.Rows.CTransform[player]!.Position).ToArray();
        Assert.True(Vector3.Distance(places[0], places[1]) >= 5);
        Assert.All(places[..2], place => Assert.Equal(-65, place.Z, 1));
        Assert.Equal(-14, places[2].Z, 1);
        Assert.Equal(65, places[3].Z, 1);
        Assert.Equal(towerId, match.Rows.Avatar[players[2]]!.LastSpawnPoint);
    }

    [Fact]
    public void OneRequestThatFailsDoesNotKeepTheOthers()
    {
        using var match = new RulesMatch();
        var (broken, fine) = (match.Join(0), match.Join(0));
        match.Rows.TeamRef[broken]!.TeamId = 999;
        Request(match, broken, match.MemberOf(broken));
        Request(match, fine, match.MemberOf(fine));
        match.Tick(2);

        Assert.NotNull(match.Rows.CTransform[fine]);
        Assert.Single(match.Errors);
    }

    [Fact]
    public void EachDeathMakesTheNextSpawnDearerUntilTheLastPriceRepeats()
    {
        using var match = new RulesMatch();
        match.Rules.Tokens[1]!.EnableCharity = true;
        var player = match.Join(0, rules =>
        {
            rules.AddDropTeamMemberTokens().MinSpawnPrice = 50;
            var timers = rules.AddDropTeamSpawnPriceTimers();
            timers.Clear();
            foreach (var (price, duration) in ((int, int)[])[(100, 60), (200, 120), (400, 600)])
                (timers.Add().MaxSpawnPrice, timers.CmpAt(timers.Count - 1).TimerDurationTicks) = (price, duration);
        });
        var member = match.MemberOf(player);
        var prices = new List<int>();
        for (var death = 0; death < 3; death++)
        {
            match.Enter(player, new Vector3(0, 0, -40));
            match.Rows.AvatarTokens[player]!.TokenCount = 0;
            match.State.Time = 1199 + death * 1200;
            match.Health(player).CurrentHealth = 0;
            match.Tick();
            prices.Add(SpawnPriceHelper.ResolveSpawnPrice(match.Rules.DropTeamMember[member]!, match.State, member));
            Assert.Equal(match.State.Time + (death == 0 ? 120 : 600), match.Rows.TokenSpawnDataList[player]!.CmpAt(0).MinPriceTick);

            // Whoever can afford nothing gets the cheapest creature.
            Assert.Equal(prices[^1], match.Rows.AvatarTokens[player]!.TokenCount);
            match.Rows.Dead.Clear();
        }

        Assert.Equal([200, 400, 400], prices);
    }

    [Fact]
    public void ACreatureReturnsAsOftenAsItHasLives()
    {
        using var match = new RulesMatch(MatchMode.Elimination);
        var player = match.Join(0, rules => rules.AddDropTeamMemberLives().InitialCooldownTicks = 4);
        var member = match.MemberOf(player);
        foreach (var (ticks, complaint) in ((int, string?)[])[(1, "Tharn is still on cooldown (respawn tick=4)"), (1, null),
            (1, "with zero lives")])
        {
            if (complaint?.Contains("zero") == true)
            {
                match.Health(player).CurrentHealth = 0;
                match.Tick();
                match.Rows.Dead.Clear();
            }

            Request(match, player, member);
            match.Tick(ticks);
            if (complaint is null) Assert.True(match.Rows.Avatar[player]!.TharnInited);
            else Assert.Contains(match.Log, line => line.Contains(complaint));
            match.State.Time += 3;
        }
    }

    /// <summary>Whatever a creature has is gone with it; what belongs to the player stays.</summary>
    [Fact]
    public void DeathTakesOffAllThatTheSpawnPutOn()
    {
        using var match = new RulesMatch();
        var player = match.Join(0, rules => Everything(match, rules));
        var before = TablesOf(match.Rows, player);
        var slots = match.Rows.WeaponSlots[player]!.Items.ToArray().Select(slot => slot.WeaponId)
            .Concat(match.Rows.AbilitySlots[player]!.Items.ToArray().Select(slot => slot.AbilityId)).ToArray();
        Assert.Equal(Enumerable.Range((int)player + 1, 6).Select(id => (uint)id).Order(), slots.Order());

        match.Enter(player, new Vector3(0, 0, -40));
        Assert.True(TablesOf(match.Rows, player).Count > before.Count + 20);
        match.Tick(2);
        match.Health(player).CurrentHealth = 0;
        match.Rows.Armor[player]!.CurrentHealth = 0;
        match.Tick();

        before.UnionWith([nameof(TableSet.Dead), nameof(TableSet.ForceProtectionLastDamage)]);
        Assert.Equal(before, TablesOf(match.Rows, player));
        Assert.All(slots, slot => Assert.Null(match.Rows[slot]));
        Assert.Equal(0, match.Rows.TharnWeakSpot.Count);
        Assert.Empty(match.Errors);
    }

    private static void Everything(RulesMatch match, Tharn.Common.RuleBook.Entity rules)
    {
        rules.AddDropTeamWeapon().WeaponCount = 2;
        rules.AddDropTeamProjectile().CooldownTicks = 10;
        rules.AddDropTeamProjectileDirectDamage();
        rules.AddDropTeamLaser();
        rules.AddDropTeamMine();
        rules.AddDropTeamWeaponCharge().MaxChargeCount = 5;
        rules.AddDropTeamDamageModifierByCharge();
        rules.AddDropTeamWeaponStacks();
        rules.AddDropTeamWeaponEffect().StacksToTriggerEffect = 5;
        rules.AddCriticalChanceRules();
        rules.AddDropTeamArmor().MaxArmor = 100;
        rules.AddDropTeamCarapace().InitialHealth = 100;
        rules.AddDropTeamForceProtection().MaxHealth = 100;
        rules.AddDropTeamMark().DamageToTrigger = 100;
        rules.AddDropTeamRage().DurationTicks = 10;
        rules.AddDropTeamWeakSpots().Add().MaxHealth = 50;
        match.AddAbility(rules, ability =>
        {
            ability.AddChargeAbilityRules();
            ability.AddBlinkAbilityRules();
            ability.AddCriticalChanceRules();
        });
    }

    private static void Request(RulesMatch match, uint player, uint member, uint point = 0)
    {
        var request = match.Rows[player]!.AddSpawnInput();
        (request.SelectedTharnItemId, request.SelectedSpawnPointId) = (member, point);
    }

    private static HashSet<string> TablesOf(TableSet rows, uint id)
    {
        var names = new HashSet<string>();
        foreach (var property in typeof(TableSet).GetFields())
        {
            if (property.GetValue(rows) is ITable table && table.Ids.Contains(id)) names.Add(property.Name);
        }

        return names;
    }
}
