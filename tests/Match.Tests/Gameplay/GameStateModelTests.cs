using System.Numerics;
using Match.Testing;
using Tharn.Common;
using Tharn.Net.Gameplay;

namespace Match.Tests.Gameplay;

public sealed class GameStateModelTests : IDisposable
{
    private readonly ArenaMatch _match = new();
    private readonly uint _me;

    public GameStateModelTests()
    {
        _me = _match.AddTharn(new Vector3(1, 2, 3), teamId: 7);
        _match.State.RuleBook.DropTeamMember[_me]!.SpawnBlockInputDuration = 100;
    }

    private Tharn.Common.WorldState.TableSet World => _match.State.WorldState;

    public void Dispose() => _match.Dispose();

    [Fact]
    public void APlayerAppearsActsDiesAndComesBack()
    {
        AddWeaponAndAbility(_me);
        Block(_me);
        World.Avatar[_me]!.LastSpawnTick = 1;
        _match.State.Time = 26;
        var model = new GameStateModel(_match.State, null, _me);
        ref var player = ref model.Client;
        Assert.True(player is { IsAlive: true, IsSpawnFinished: false, IsClient: true, IsAlly: true, TharnDbId: 1, SpawnProgress: 0.25f });
        Assert.Equal((_me, 1, 0), (player.DropTeamId, player.Weapons.Count, player.Abilities.Count));
        Assert.Equal(new Vector3(1, 2, 3), player.Position);

        Free(_me);
        World.Movement[_me]!.VelocityPerTick = Vector3.UnitX;
        World.WeaponTransform.CmpAt(0).CanShoot = true;
        World.Ability.CmpAt(0).Stage = AbilityStage.FirstStage;
        model.Update(_match.State);
        Assert.True(player is { IsSpawnFinished: true, SpawnProgress: 1 });
        Assert.Equal(Vector3.UnitX, player.Velocity);
        Assert.True(player.Weapons[0].CanShoot);
        Assert.Equal(AbilityStage.FirstStage, player.Abilities[0].Stage);

        // The prediction was too early.
        Block(_me);
        model.Update(_match.State);
        Assert.True(player is { IsAlive: true, IsSpawnFinished: false });
        Assert.Equal((1, 0), (player.Weapons.Count, player.Abilities.Count));

        // Dead and back as another creature within one frame.
        var other = _match.AddTharn(Vector3.Zero, tharnDbId: 2);
        World.Avatar.Delete(other);
        World.CTransform.Delete(other);
        World.Avatar[_me]!.SelectedDropTeamMemberId = other;
        World.Avatar[_me]!.LastSpawnTick = 26;
        model.Update(_match.State);
        Assert.True(player is { IsAlive: true, TharnDbId: 2, SpawnProgress: 0 or 1 });

        World.BlockedTransform.Clear();
        model.Update(_match.State);
        Assert.True(player is { IsAlive: false, DropTeamId: 0, TharnDbId: -1 });
        Assert.Equal(0, player.Weapons.Count);
    }

    [Fact]
    public void SomebodyWithAnOlderIdCanComeLater()
    {
        var late = _match.AddTharn(Vector3.Zero, teamId: 8);
        var last = _match.AddTharn(Vector3.Zero, teamId: 7);
        World.Avatar.Delete(late);
        var model = new GameStateModel(_match.State, null, last);
        model.SetCurrentPlayer(_me);
        Assert.Equal(1, model.ClientIndex);

        World.Avatar.Insert(late).SelectedDropTeamMemberId = late;
        AddWeaponAndAbility(last);
        World.Avatar[last]!.LastSpawnTick++;
        model.Update(_match.State);
        Assert.Equal([_me, late, last], [model.Players[0].AvatarId, model.Players[1].AvatarId, model.Players[2].AvatarId]);
        Assert.Equal([true, false, true], [model.Players[0].IsAlly, model.Players[1].IsAlly, model.Players[2].IsAlly]);
        Assert.Equal(last, model.Client.AvatarId);
        Assert.True(model.Client.IsClient);
        Assert.Equal(1, model.Client.Weapons.Count);
        Assert.Equal(_me, model.CurrentPlayer.AvatarId);
        model.SetCurrentPlayer(12345u);
        Assert.Equal(_me, model.CurrentPlayerId);
    }

    [Theory]
    [InlineData(false, false, 3, 0, PlayerVisibility.Visible)]
    [InlineData(true, true, 3, 3, PlayerVisibility.HiddenByAbility)]
    [InlineData(true, false, 0, 3, PlayerVisibility.Visible)]
    [InlineData(true, false, 3, 3, PlayerVisibility.Visible)]
    [InlineData(true, false, 3, 4, PlayerVisibility.HiddenInBush)]
    [InlineData(true, false, 3, 0, PlayerVisibility.HiddenInBush)]
    public void WhoHidesIsSeenOnlyFromTheSameBush(
        bool isInvisible, bool byAbility, int bush, int viewersBush, PlayerVisibility expected)
    {
        var other = _match.AddTharn(Vector3.Zero);
        var modifiers = World.EffectModifiers[other]!;
        (modifiers.Invisible, modifiers.InvisibleByAbility) = (isInvisible, byAbility);
        if (bush > 0) World.InBush.Insert(other).BushIndex = bush;
        if (viewersBush > 0) World.InBush.Insert(_me).BushIndex = viewersBush;
        var model = new GameStateModel(_match.State, null, _me);
        Assert.Equal(expected, model.Players[1].Visibility);
        Assert.Equal(expected == PlayerVisibility.Visible, model.Players[1].IsShown);
        if (expected == PlayerVisibility.Visible) return;

        // The camera follows him, as it does after he has killed the player: then it must not show an empty place.
        model.SetCurrentPlayer(1);
        model.Update(_match.State);
        Assert.Equal(expected, model.Players[1].Visibility);
        Assert.True(model.Players[1].IsShown);
    }

    [Fact]
    public void DamageIsNewOnce()
    {
        var damages = World.OutgoingDamageHistory.Insert(_me);
        for (var tick = 1; tick <= 3; tick++) damages.Add().Tick = tick;
        _match.State.ServerTime = 2;
        var model = new GameStateModel(_match.State, null, _me);
        Assert.Equal([2, 1], model.NewOutgoingDamage.Select(damage => damage.Tick));
        damages.Add().Tick = 4;
        _match.State.ServerTime = 4;
        model.Update(_match.State);
        Assert.Equal([4, 3], model.NewOutgoingDamage.Select(damage => damage.Tick));
        model.Update(_match.State);
        Assert.Empty(model.NewOutgoingDamage);
    }

    [Fact]
    public void ATowerIsShownWithItsWeakSpots()
    {
        var tower = World.CreateEntity();
        var rules = _match.State.RuleBook.CreateEntity(tower.Id).AddCaptureTower();
        (rules.TowerIndex, rules.WeakSpotCount) = (4, 2);
        var row = tower.AddCaptureTower();
        (row.RulebookId, row.CaptureTeamId, row.State) = (tower.Id, 7, CapturePointState.Captured);
        for (var i = 0; i < 2; i++) World.CreateEntity().AddTowerWeakSpot();
        World.Health.Insert(World.TowerWeakSpot.IdAt(1)).CurrentHealth = 5;

        var model = new GameStateModel(_match.State, null, _me);
        var shown = Assert.Single(model.Towers);
        Assert.Equal((4, TowerCaptureState.Captured, TowerColorState.Ally), (shown.BodyIndex, shown.CaptureState, shown.ColorState));
        Assert.Equal([false, true], shown.WeakSpots.Select(spot => spot.IsAlive));
        row.CaptureTeamId = 8;
        model.Update(_match.State);
        Assert.Equal(TowerColorState.Enemy, shown.ColorState);
    }

    [Fact]
    public void ListsOfValuesGrowAndKeepThem()
    {
        var list = new StructList<int>(2);
        list.Add(1);
        list.Add(2);
        ref var third = ref list.Add(3);
        third = 4;
        list.RemoveAt(0);
        Assert.Equal((2, 2, 4), (list.Count, list[0], list[1]));
        Assert.Throws<IndexOutOfRangeException>(() => list.CheckIndex(2));

        var groups = new StructGroupList<int>(1, 3);
        groups.SetCount(1);
        groups[0].Add() = 5;
        groups.SetCount(9);
        groups[8].Add() = 6;
        Assert.Equal((1, 5, 1, 6), (groups[0].Count, groups[0][0], groups[8].Count, groups[8][0]));
    }

    private void AddWeaponAndAbility(uint avatarId)
    {
        var weapon = World.CreateEntity();
        weapon.AddWeapon().OwnerId = avatarId;
        weapon.AddWeaponTransform();
        World.CreateEntity().AddAbility().AvatarId = avatarId;
    }

    private void Block(uint id)
    {
        World.BlockedTransform.Insert(id).CopyFrom(World.CTransform[id]!);
        World.CTransform.Delete(id);
    }

    private void Free(uint id)
    {
        World.CTransform.Insert(id).CopyFrom(World.BlockedTransform[id]!);
        World.BlockedTransform.Delete(id);
    }
}
