namespace Client.Battle;

public enum TeamType
{
    Self = 0,
    Neutral = 1,
    Ally = 2,
    Enemy = 3,
}
