using Engine;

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

    public sealed class AchievementItem
    {
        /// <summary>As the player's statistics know it.</summary>
        public string Name = "";
        public string NameKey = "";

        /// <summary>The name together with the value that was reached.</summary>
        public string NameKeyValue = "";
        public string DescriptionKey = "";
        public Sprite? Icon;
        public Sprite? SmallIcon;

        /// <summary>The number of the style in which rows of a table show it.</summary>
        public int SmallMedal;
    }
}
