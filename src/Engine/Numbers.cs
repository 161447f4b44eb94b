namespace Engine;

/// <summary>
/// Float conversions as stored data and network peers expect them: what does not fit becomes the smallest integer, and a
/// negative number made unsigned keeps its two's complement. A plain cast saturates instead.
/// </summary>
public static class Numbers
{
    public static int ToInt32(float value) => value is > -2147483904f and < 2147483648f ? (int)value : int.MinValue;

    public static uint ToUInt32(float value) => value is >= 2147483648f and < 4294967296f ? (uint)value : unchecked((uint)ToInt32(value));
}
