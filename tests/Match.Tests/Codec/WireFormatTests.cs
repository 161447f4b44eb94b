/*
 * Pins the message layout with expected bits written out by hand. Each test fills a set, lets a
 * SectionProbe pack it and cut out one table's bits, and compares them through Same, where spaces
 * only group the fields. Number writes a value at a fixed width. The pools are static and outlive
 * the test instances, while each instance has its own probes.
 */
using System.Numerics;
using Common.Packer;
using Tharn.Common;
using Tharn.Meta;
using static Tharn.Tests.Codec.ReferenceCodec;
using Rules = Tharn.Common.RuleBook.TableSet;
using World = Tharn.Common.WorldState.TableSet;

namespace Tharn.Tests.Codec;

/// <summary>Messages bit by bit: a change here breaks every client that is out.</summary>
public sealed class WireFormatTests
{
    private static readonly World.Pools _worldPools = new();
    private static readonly Rules.Pools _rulePools = new();

    private readonly SectionProbe<World, Tharn.Common.WorldState.Entity> _world = new(new World.Packer(), () => new(_worldPools));
    private readonly SectionProbe<Rules, Tharn.Common.RuleBook.Entity> _rules = new(new Rules.Packer(), () => new(_rulePools));

    /// <summary>
    /// Each case changes one field of one table; the number is the size of the update without its
    /// six leading bits.
    /// </summary>
    public static TheoryData<string, Action<World>, int> UpdateWidths => new()
    {
        { "Ability", set => set[1]!.Ability!.Stage = AbilityStage.FirstStage, 35 },
        { "AvatarStatistic", set => set[1]!.AvatarStatistic!.Kills++, 16 },
        { "AvatarVolatile", set => set[1]!.AvatarVolatile!.ExtrapolatedInput = true, 3 },
        { "CaptureTower", set => set[1]!.CaptureTower!.Reachable = true, 37 },
        { "DamageZone", set => set[1]!.DamageZone!.isActive = true, 40 },
        { "Health", set => set[1]!.Health!.CurrentHealth = 5, 46 },
        { "SwarmTransform", set => set[1]!.SwarmTransform!.Position = Vector2.One, 34 },
        { "WeaponCharge", set => set[1]!.WeaponCharge!.ChargeTick = 7, 53 },
    };

    [Fact]
    public void AnEmptySetCostsOneBitForEachTable()
    {
        // Of the 122 bits, 48 are the 32-bit NextId and the 16-bit entity count, which leaves 74
        // for tables. The rule book follows in the same packer without a reset, so its 121 bits
        // (48 + 73) add up.
        var bits = new BitPacker();
        bits.Reset(new byte[100], 0, 100);
        new World.Packer().Pack(new World(_worldPools), bits);
        Assert.Equal(122, bits.BitCount);
        new Rules.Packer().Pack(new Rules(_rulePools), bits);
        Assert.Equal(122 + 121, bits.BitCount);
    }

    [Fact]
    public void EntitiesTravelAsGapsOrWholeIds()
    {
        // After NextId and the count come the gaps between ids in four bits: 1, 1 and 3 for ids 1,
        // 2 and 5. The gap from 5 to 40 is 35, too large for four bits, so 0000 announces the
        // whole id, here in six bits. Id 41 is a gap of 1 again.
        Same(
            $"{Number(42, 32)} {Number(5, 16)} 0001 0001 0011 0000 101000 0001",
            _rules.Whole("Entities", set => Rules(set, 42, 1, 2, 5, 40, 41)));
        // Id 2 leaves, named by its position 1 among 1, 2 and 5. Id 40 again needs 0000 and the
        // whole id, this time in 32 bits, and 41 follows as a gap.
        Same(
            $"{Number(6, 32)} 0011 001 010 001 0000 {Number(40, 32)} 0001",
            _rules.Change("Entities", set => Rules(set, 6, 1, 2, 5), set =>
            {
                // The bushes keep entities 1 and 5 from being removed as empty, so only 2 goes.
                set[1]!.AddBush();
                set[5]!.AddBush();
                set.DeleteEmptyEntities();
                Rules(set, 42, 40, 41);
            }));
    }

    [Theory]
    [MemberData(nameof(UpdateWidths))]
    public void AnUpdateCarriesNoMoreThanItMust(string table, Action<World> change, int bits)
    {
        var section = _world.Change(table, Fill, change);
        // The bits say that the table changed, that no rows were added or deleted, that one row is
        // updated, and that it is at position 0. An unchanged table costs a single 0.
        Assert.StartsWith("10" + "01" + "00", section);
        Assert.Equal(6 + bits, section.Length);
        Assert.Equal("0", _world.Change(table, Fill, _ => { }));

        static void Fill(World set)
        {
            var entity = set.CreateEntity(1);
            entity.AddAbility();
            entity.AddAvatarStatistic();
            entity.AddAvatarVolatile();
            entity.AddCaptureTower();
            entity.AddDamageZone();
            entity.AddHealth();
            entity.AddSwarmTransform();
            entity.AddWeaponCharge();
        }
    }

    [Fact]
    public void RowsOfOthersAreNotCountedInAPersonalDelta()
    {
        // Client 7 sees rows 12 and 15, so the updated row 12 has position 0 although entity 10
        // comes before it. The change to row 10 leaves no trace. The added row 20 is placed among
        // all entities instead, at position 3. Its update carries a flag per field, with 2.5 sent
        // as 25, while the added row is sent in full.
        Same(
            $"11 000 001 001 011 000  0 1 {Number(25, 10)} 0  {Number(9, 16)} {Number(15, 10)} {Number(1800, 12)}",
            _world.Change("BlinkAbility", set => Abilities(set, (10, 8), (12, 7), (15, 7)), set =>
            {
                set[10]!.BlinkAbility!.EndRotationTick = 3;
                set[12]!.BlinkAbility!.RemainingDistance = 2.5f;
                Abilities(set, (20, 7));
                set[20]!.BlinkAbility!.EndRotationTick = 9;
                set[20]!.BlinkAbility!.RemainingDistance = 1.5f;
            }, client: 7));

        static void Abilities(World set, params (uint Id, uint Avatar)[] abilities)
        {
            foreach (var (id, avatar) in abilities)
            {
                set.CreateEntity(id).AddAbility().AvatarId = avatar;
                set[id]!.AddBlinkAbility();
            }
        }
    }

    [Fact]
    public void AMarkAppearsForItsTargetWhenItBecomesActiveAndGoesWithIt()
    {
        // To client 7, the target, activation looks like an added row and deactivation like a
        // deleted one; client 8 gets only the unchanged bit. The closing 10 is the target
        // reference: the position of entity 7, which is 1, plus one, as zero stands for no entity.
        Same($"11 00 01 00 00  1 {Number(25, 6)} 10", Change(false, true, client: 7));
        Same("11 01 00 00", Change(true, false, client: 7));
        Same("0", Change(false, true, client: 8));

        string Change(bool was, bool now, uint client) => _world.Change("MarkOwner", set => Mark(set, was), set => Mark(set, now), client);

        static void Mark(World set, bool isActive)
        {
            set.CreateEntity(7);
            var mark = set.CreateEntity(5).AddMarkOwner();
            (mark.IsActive, mark.Progress, mark.TargetId) = (isActive, 0.5f, 7);
        }
    }

    [Fact]
    public void AListUpdateSaysWhatBecameOfEachItem()
    {
        // Three items remain after the fill. Each old item then gets its fate: 01 for the deleted
        // one, 1 for the untouched one, and 00 with the new EndTick, sent as 99 + 1, for the
        // changed one. The added item follows in full.
        Same(
            $"10 01 00 0  0 0 000011  01  1  00 {Number(100, 16)}  {Number(7, 11)} {Number(0, 16)} {Number(9, 6)}",
            _world.Change("EffectList", set => Effects(set, 13, 10), set =>
            {
                var list = set[1]!.EffectList!;
                list.DeleteAt(0);
                list.CmpAt(1).EndTick = 99;
                (list.Add().EffectRulesId, list.CmpAt(2).Type) = (7, EffectType.Slow);
            }));
        // These items have no update form, so one bit each is enough: 0 for deleted, 1 for kept.
        // The new Time of 30 is sent as 31.
        Same($"10 01 00 0  0 0 010  0 1  {Number(31, 16)} 01", _world.Change("CaptureEvents", set => Captures(set, 2), set =>
        {
            set[1]!.CaptureEvents!.DeleteAt(0);
            (set[1]!.CaptureEvents!.Add().Time, set[1]!.CaptureEvents!.CmpAt(1).TowerId) = (30, 1);
        }));
        // Clearing is one flag, with no fate sent for each item.
        Same("10 01 00 0  1", _world.Change("CaptureEvents", set => Captures(set, 2), set => set[1]!.CaptureEvents!.Clear()));
        // The second call adds to the six items already there. Seven items use the long form: the
        // flag after the position is 1 and the count takes 16 bits instead of three.
        Assert.StartsWith(
            "10" + "01" + "00" + "1" + "00" + Number(7, 16),
            _world.Change("CaptureEvents", set => Captures(set, 6), set => Captures(set, 1)));

        static void Effects(World set, int added, int deleted)
        {
            var list = set.CreateEntity(1).AddEffectList();
            for (var i = 0; i < added; i++) list.Add();

            for (var i = 0; i < deleted; i++) list.DeleteAt(0);
        }

        static void Captures(World set, int count)
        {
            for (var i = 0; i < count; i++) set.CreateEntity(1).AddCaptureEvents().Add();
        }
    }

    [Fact]
    public void WhatUpdatesDoNotCarryIsSentAgainWhole()
    {
        // The row is deleted and added again at the same position, because this change has no
        // update form. For Ability that holds for AvatarId, while a change of Stage goes as an
        // update.
        Same("1 01 01 00 00  011", _world.Change(
            "AimAssist", set => set.CreateEntity(1).AddAimAssist(), set => set[1]!.AimAssist!.TargetType = TargetType.TowerWeakSpot));
        Same($"11 01 01 00 00 00  01 00 {Number(0, 11)} 001 {Number(1, 16)} {Number(0, 16)}", _world.Change(
            "Ability", set => set.CreateEntity(1).AddAbility(), set => set[1]!.Ability!.AvatarId = 1));
        // The second list flag is 1, meaning that the items are sent anew, with a count and full
        // contents. Replacing the whole list, as in the next case, gives the same bits.
        Same($"10 01 00 0  0 1 000001  {Number(5, 11)} {Number(0, 16)} {Number(0, 6)}", _world.Change(
            "EffectList", set => Effect(set, 4), set => set[1]!.EffectList!.CmpAt(0).EffectRulesId = 5));
        Same($"10 01 00 0  0 1 000001  {Number(5, 11)} {Number(0, 16)} {Number(0, 6)}", _world.Change(
            "EffectList", set => Effect(set, 4), set => Effect(set, 5)));

        static void Effect(World set, uint rules)
        {
            // Deleting first makes a second call build a new list instead of extending the old
            // one; on the first call there is no list to delete.
            set.CreateEntity(1).DelEffectList();
            set[1]!.AddEffectList().Add().EffectRulesId = rules;
        }
    }

    [Fact]
    public void DamageFlagsAreNarrowerInSnapshots()
    {
        // The same flags take four bits in a snapshot and five in a delta.
        Same("1 01 0 00 001  1110 00", _world.Whole("IncomingDamageList", Hit));
        Same("11 00 01 00 00 0 001  01110 00", _world.Change("IncomingDamageList", set => set.CreateEntity(1), Hit));

        static void Hit(World set) =>
            set.CreateEntity(1).AddIncomingDamageList().Add().Flags = Tharn.Common.WorldState.DamageFlags.WeakRage;
    }

    [Fact]
    public void RowsOfTheRuleBook()
    {
        Same("1 001 000  00000101", _rules.Whole("Version", set => Rules(set, 4, 1, 2, 3)[0].AddVersion().Version = 5));
        // Row position 010 is the third entity. Each item is a stage and a reference: entity 1 is
        // sent as 001, its position plus one, and the unset reference of the second item as 000.
        Same("1 001 0 010 0010  001 001  010 000", _rules.Whole("AbilityStageTriggers", set =>
        {
            var list = Rules(set, 4, 1, 2, 3)[2].AddAbilityStageTriggers();
            (list.Add().AbilityStage, list.CmpAt(0).EffectRulesId) = (AbilityStage.Idle, 1);
            list.Add().AbilityStage = AbilityStage.FirstStageCharge;
        }));
        const string first = "1 001 000";
        // Coordinates are sent in tenths above an offset of 3000: 12.34 gives 3123, 0 gives 3000
        // and -5.05 gives 2950.
        Same($"{first}  {Number(3123, 13)} {Number(3000, 13)} {Number(2950, 13)} {Number(4500, 13)} 011", _rules.Whole("SpawnPoint", set =>
        {
            var point = Rules(set, 4, 1, 2, 3)[0].AddSpawnPoint();
            (point.Position, point.Rotation, point.SpawnPointId) = (new Vector3(12.34f, 0, -5.05f), 90, 3);
        }));
        Same($"{first}  {Number(5, 24)} 0 {Number(0, 12)} 000 000001 01", _rules.Whole("EffectRules", set =>
        {
            var effect = Rules(set, 4, 1, 2, 3)[0].AddEffectRules();
            (effect.AvatarId, effect.DurationTicks) = (5, -1);
            (effect.Type, effect.ValueType) = (EffectType.DamageBoost, EffectValueType.ConstantValue);
        }));
        // The first two values are hundredths above 16300: 1.5 gives 16450 and -0.05 gives 16295.
        Same($"{first}  {Number(16450, 15)} {Number(16295, 15)} {Number(2085000, 22)}", _rules.Whole("LinearEffectRules", set =>
        {
            var effect = Rules(set, 4, 1, 2, 3)[0].AddLinearEffectRules();
            (effect.FinalValue, effect.InitialValue, effect.ValueChangePerTick) = (1.5f, -0.05f, 0.25f);
        }));
        Assert.Equal(1 + 3 + 3 + 132 + 8 + 24, _rules.Whole(
            "DropTeamMember", set => Rules(set, 4, 1, 2, 3)[0].AddDropTeamMember().TharnBalancePrefix = "rex").Length);
    }

    /// <summary>
    /// Clients 10 and 11 each get only their own row, at entity position 2 or 4. Client 12 owns
    /// none and gets a count of zero after the leading 1, not the single 0 of an empty table.
    /// </summary>
    [Theory]
    [InlineData(10u, "1 001 010", true)]
    [InlineData(11u, "1 001 100", true)]
    [InlineData(12u, "1 000", false)]
    public void OnlyTheOwnerGetsThePrivateRulesOfADropTeamMember(uint client, string expected, bool owns) =>
        Same(expected + (owns ? Number(100, 16) + Number(3, 4) : ""), _rules.Whole("DropTeamMemberLives", set =>
        {
            var entities = Rules(set, 7, 1, 2, 3, 4, 5, 6);
            foreach (var (index, avatar) in new[] { (2, 10u), (4, 11u) })
            {
                entities[index].AddDropTeamMember().AvatarId = avatar;
                var lives = entities[index].AddDropTeamMemberLives();
                (lives.InitialCooldownTicks, lives.InitialLiveCount) = (100, 3);
            }
        }, client));

    [Fact]
    public void ADeltaDeletesAddsAndUpdatesInOneSection()
    {
        // The deleted row is position 0 among the old rows 3 and 4, the added one position 2 among
        // the entities 1, 4 and 6, and the updated one position 1 among the old rows. The contents
        // of row 4 come before those of row 6, each BushIndex sent plus one.
        Same("11 001 001 001 000 010 001  00000010 10  00000011 00", _rules.Change("Bush", set =>
        {
            // The Version row keeps entity 1 alive when empty entities are deleted, so the
            // positions still count it.
            Rules(set, 5, 1)[0].AddVersion();
            Bush(set, 3, 0, TharnSize.M);
            Bush(set, 4, 1, TharnSize.M);
        }, set =>
        {
            set[3]!.DelBush();
            set.DeleteEmptyEntities();
            Bush(set, 4, 1, TharnSize.L);
            Bush(set, 6, 2, TharnSize.S);
        }));

        static void Bush(Rules set, uint id, int index, TharnSize size)
        {
            var bush = set.CreateEntity(id).AddBush();
            (bush.BushIndex, bush.Size) = (index, size);
        }
    }

    private static void Same(string expected, string actual) => Assert.Equal(expected.Replace(" ", ""), actual);

    /// <summary>
    /// Sets NextId explicitly because it is part of the message, and returns the entities in the
    /// order of ids, so index 0 is the first id given.
    /// </summary>
    private static Tharn.Common.RuleBook.Entity[] Rules(Rules set, uint nextId, params uint[] ids)
    {
        set.NextId = nextId;
        return [.. ids.Select(set.CreateEntity)];
    }
}
