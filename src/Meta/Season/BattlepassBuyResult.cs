namespace Tharn.Meta;

/// <summary>What came of buying the premium line: one of the three kinds below.</summary>
public interface IBattlepassBuyResult
{
    T Accept<T>(IBattlepassBuyResultVisitor<T> visitor);
}

/// <summary>Tells the kinds of <see cref="IBattlepassBuyResult"/> apart.</summary>
public interface IBattlepassBuyResultVisitor<out T>
{
    T Visit(NormalBattlepassBuyResult result);

    T Visit(CompensationBattlepassBuyResult result);

    T Visit(InProgressBattlepassBuyResult result);
}

/// <summary>The player got the line, and with it this.</summary>
public sealed record NormalBattlepassBuyResult(BattlepassContent Content) : IBattlepassBuyResult
{
    public T Accept<T>(IBattlepassBuyResultVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The player had no use for the line and got hard currency.</summary>
public sealed record CompensationBattlepassBuyResult(int HardAmount) : IBattlepassBuyResult
{
    public T Accept<T>(IBattlepassBuyResultVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The purchase is not complete yet.</summary>
public sealed record InProgressBattlepassBuyResult : IBattlepassBuyResult
{
    public T Accept<T>(IBattlepassBuyResultVisitor<T> visitor) => visitor.Visit(this);
}
