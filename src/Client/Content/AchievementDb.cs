using Engine;
using Tharn.Meta;

namespace Client.Content;

/// <summary>How the achievements of a match are named and drawn.</summary>
public sealed class AchievementDb : Asset
{
    public AchievementItem TeamPlace = new();
    public AchievementItem BestInTeam = new();
    public AchievementItem Bonus = new();
    public AchievementItem Participation = new();
    public AchievementItem MvP = new();
    public AchievementItem TopKillStreak = new();
    public AchievementItem TopKills = new();
    public AchievementItem TopDamage = new();
    public AchievementItem TowerDestroyer = new();
    public AchievementItem TopTowerDamage = new();
    public AchievementItem TopAssists = new();
    public AchievementItem TopTowerCapture = new();
    public AchievementItem TopDeaths = new();
    public AchievementItem TopTokens = new();

    private Dictionary<AchievementType, AchievementItem>? _byType;

    public AchievementItem this[AchievementType type] => (_byType ??= new()
    {
        [AchievementType.PlaceInTeam] = TeamPlace, [AchievementType.BestInTeam] = BestInTeam, [AchievementType.WinTeam] = Bonus,
        [AchievementType.Participation] = Participation, [AchievementType.Mvp] = MvP, [AchievementType.TopKillStreaks] = TopKillStreak,
        [AchievementType.TopKills] = TopKills, [AchievementType.TopDamage] = TopDamage, [AchievementType.TopAssists] = TopAssists,
        [AchievementType.TopTowerDestroyer] = TowerDestroyer, [AchievementType.TopTowerDamage] = TopTowerDamage,
        [AchievementType.TopTowersCaptured] = TopTowerCapture, [AchievementType.LeastDeath] = TopDeaths,
        [AchievementType.TopTokens] = TopTokens,
    })[type];

    public sealed class AchievementItem
    {
        /// <summary>As the player's statistics know it.</summary>
        public string Name = "";
        [Names(Named.Text)] public string NameKey = "";

        /// <summary>The name together with the value that was reached.</summary>
        [Names(Named.Text)] public string NameKeyValue = "";
        [Names(Named.Text)] public string DescriptionKey = "";
        public Sprite? Icon;
        public Sprite? SmallIcon;

        public SmallMedalStyle SmallMedal;
    }
}

/// <summary>What a medal is made of; the numbers are those of its colours.</summary>
public enum SmallMedalStyle
{
    Bronze = 0,
    Silver = 1,
    Gold = 2,

    /// <summary>For what everybody gets.</summary>
    Plain = 3,
}
