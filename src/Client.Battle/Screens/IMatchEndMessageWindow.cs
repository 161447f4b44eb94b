namespace Client.Battle;

public interface IMatchEndMessageWindow
{
    void ShowMessage(MatchEndMessageType type, int number = 0);
}

public enum MatchEndMessageType
{
    AllyLastPlayer = 0,
    EnemyLastPlayer = 1,
    AllyRemainPoints = 2,
    EnemyRemainPoints = 3,
    RemainingTime = 4,
}
