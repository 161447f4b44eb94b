namespace Backend.Players;

/// <summary>Counts what an honest player does now and then: ten times in a row, but in the long run once in six seconds.</summary>
internal struct Tries
{
    private const int InARow = 10;
    private const long EachMs = 6000;

    private long _restedAt;

    public readonly bool AreOver => _restedAt - Environment.TickCount64 > (InARow - 1) * EachMs;

    public void Add() => _restedAt = Math.Max(_restedAt, Environment.TickCount64) + EachMs;
}
