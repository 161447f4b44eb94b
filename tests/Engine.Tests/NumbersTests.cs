namespace Engine.Tests;

public sealed class NumbersTests
{
    [Theory]
    [InlineData(2.9f, 2)]
    [InlineData(-2.9f, -2)]
    [InlineData(3e9f, int.MinValue)]
    [InlineData(float.PositiveInfinity, int.MinValue)]
    [InlineData(float.NaN, int.MinValue)]
    public void WhatDoesNotFitBecomesTheSmallestInteger(float value, int expected) => Assert.Equal(expected, Numbers.ToInt32(value));

    [Theory]
    [InlineData(-1f, uint.MaxValue)]
    [InlineData(3e9f, 3_000_000_000u)]
    [InlineData(float.PositiveInfinity, 0x8000_0000u)]
    public void UnsignedKeepsTheTwosComplement(float value, uint expected) => Assert.Equal(expected, Numbers.ToUInt32(value));
}
