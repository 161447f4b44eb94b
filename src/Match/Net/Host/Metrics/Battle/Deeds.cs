namespace Tharn.Net.Metrics;

/// <summary>A player's counters at one moment of the match.</summary>
public readonly record struct Deeds(
    int Kills, int Assists, int Captures, int TowersDestroyed, int DamageToTharn, int DamageToTowers, int Tokens)
{
    public static Deeds operator +(Deeds one, Deeds other) => new(
        one.Kills + other.Kills, one.Assists + other.Assists, one.Captures + other.Captures,
        one.TowersDestroyed + other.TowersDestroyed, one.DamageToTharn + other.DamageToTharn,
        one.DamageToTowers + other.DamageToTowers, one.Tokens + other.Tokens);

    public static Deeds operator -(Deeds one, Deeds other) => new(
        one.Kills - other.Kills, one.Assists - other.Assists, one.Captures - other.Captures,
        one.TowersDestroyed - other.TowersDestroyed, one.DamageToTharn - other.DamageToTharn,
        one.DamageToTowers - other.DamageToTowers, one.Tokens - other.Tokens);
}
