using Client.Screens;
using Client.Texts;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Lobby;

using Tharn = global::Tharn.Meta.Tharn;

/// <summary>A whole creature. An id of a part that it does not have is the largest number there is.</summary>
public class TharnRewardContent : BaseRewardContent, IItemRewardContent
{
    public string BlueprintId { get; set; } = "";

    public int ItemId { get; set; }

    public bool IsTharnBought;

    /// <summary>The player gets the right to buy it.</summary>
    public bool IsBuyUnlock;

    /// <summary>And he has not done so.</summary>
    public bool IsOnlyForSale => IsBuyUnlock && !IsTharnBought;

    /// <summary>What the creature's records in the catalog begin with.</summary>
    public string TharnMetaId = "";
    public int TharnDbId;
    public int ArmorDbId = int.MaxValue;
    public int ImplantDbId = int.MaxValue;
    public int ReactorDbId = int.MaxValue;
    public int ScopeDbId = int.MaxValue;
    public int AmmoDbId = int.MaxValue;
    public int BarrelDbId = int.MaxValue;
    public int AbilityDbId = int.MaxValue;
    public int Size;
    public int Level;
    public int MaxLevel;

    /// <summary>Level, rank and power are those of one level.</summary>
    public bool WithLevel;
    public TharnRank Rank;
    public TharnRank MaxRank;
    public int Power;
    public int Dps;
    public int Health;
    public int FactionHp;
    public int FactionDMG;

    protected override int KindOrder => 3;

    /// <summary>With all that it comes with.</summary>
    public TharnRenderData GetRenderData() => new(TharnDbId, ArmorDbId, BarrelDbId, AmmoDbId, ScopeDbId, ImplantDbId, ReactorDbId);

    /// <summary>As it is when somebody gets it.</summary>
    public static TharnRewardContent Create(TharnBlueprint blueprint)
    {
        var (balance, last) = (blueprint.InitialBalance, FindLastUpgrade(blueprint));
        return new()
        {
            BlueprintId = blueprint.Id.Value, TharnMetaId = blueprint.BalancePrefix.Value, TharnDbId = blueprint.TharnDbId,
            ArmorDbId = DefaultOf(blueprint.ArmorSlots, 1), ImplantDbId = DefaultOf(blueprint.ArmorSlots, 2),
            ReactorDbId = DefaultOf(blueprint.ArmorSlots, 3), BarrelDbId = DefaultOf(blueprint.WeaponSlots, 1),
            AmmoDbId = DefaultOf(blueprint.WeaponSlots, 2), ScopeDbId = DefaultOf(blueprint.WeaponSlots, 3),
            AbilityDbId = GetInnateAbilityDbId(blueprint), Size = (int)balance.Size, Level = blueprint.InitialLevel,
            MaxLevel = last.Level + 1,
            Rank = (TharnRank)balance.Grade, MaxRank = (TharnRank)last.Grade, Power = blueprint.InitialFullPower.FullPower,
            Dps = balance.TharnStats.DPS, Health = balance.TharnStats.HP, FactionHp = balance.TharnStats.FactionHP,
            FactionDMG = balance.TharnStats.FactionDmg,
        };
    }

    public static TharnRewardContent Create(TharnBlueprint blueprint, int level)
    {
        var content = Create(blueprint);
        (content.Level, content.WithLevel) = (level, true);
        if (blueprint.Progression.FindBalanceFor(level).TryGetValue(out var balance))
            (content.Rank, content.Power) = ((TharnRank)balance.Grade, balance.Power);
        else Log.Error($"Can't find balance for {blueprint.Id} with {level} level");
        return content;
    }

    /// <summary>One that the player has.</summary>
    public static TharnRewardContent Create(Tharn tharn, TharnBlueprint blueprint)
    {
        var (content, stats) = (Create(blueprint), TharnStatsData.Create(tharn, tharn.Balance));
        (content.Level, content.WithLevel, content.Rank, content.Power) = (tharn.Level, true, (TharnRank)tharn.Grade,
            tharn.FullPower.FullPower);
        (content.Dps, content.Health, content.FactionHp, content.FactionDMG) = (stats.DPS, stats.HP, stats.FactionHp, stats.FactionDMG);
        return content;
    }

    public static int GetInnateAbilityDbId(TharnBlueprint blueprint) =>
        blueprint.InitialBalance.AbilitySlots.FirstOrDefault(slot => slot.Number == 1) is { ComingSoon: false } slot
        && slot.DefaultAbility.TryGetValue(out var type)
            ? blueprint.Abilities.FirstOrDefault(ability => ability.Type == type)?.AbilityDbId ?? int.MaxValue
            : int.MaxValue;

    protected override bool IsSameThing(BaseRewardContent other) => ((TharnRewardContent)other).TharnMetaId == TharnMetaId;

    /// <summary>The last level that leads to another one.</summary>
    private static TharnBalance FindLastUpgrade(TharnBlueprint blueprint) =>
        blueprint.Progression.Entries.Select(entry => entry.Balance).LastOrDefault(balance => balance.UpgradePrice.IsExists)
        ?? blueprint.InitialBalance;

    private static int DefaultOf<T>(IReadOnlyList<DetailSlotBlueprint<T>> slots, int number) where T : class, IDetailBlueprint =>
        slots.FirstOrDefault(slot => slot.SlotNumber == number)?.Default.GetOrElse(null)?.DbId ?? int.MaxValue;
}
