namespace Client.Texts;

/// <summary>The number of a place in a row, with the Roman numeral that names it.</summary>
public readonly record struct SlotNumber(int Number)
{
    public string Name { get; } = ToRoman(Number);

    /// <summary>Written with I, V and X only; empty below 1.</summary>
    public static string ToRoman(int number) => number switch
    {
        < 1 => "",
        > 9 => "X" + ToRoman(number - 10),
        9 => "IX",
        > 4 => "V" + ToRoman(number - 5),
        4 => "IV",
        _ => "I" + ToRoman(number - 1),
    };
}
