/*
 * Checks how Refusal.Is sorts exceptions caught from the engine: true for an error that answers
 * the player's order, false for a breakdown. Each case makes a TestBackend call throw, and Fail
 * hands the caught exception over for judging. One backend serves all the cases and is disposed
 * after the test.
 */
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Sandbox;
using Nexarch.TestGame;

namespace Nexarch.Tests.Engines;

public sealed class RefusalTests : IDisposable
{
    private readonly TestBackend _backend = new(Game.CreateCatalog());

    public void Dispose() => _backend.Dispose();

    /// <summary>Both throw the same exception: one answers the player, the other keeps him out until somebody mends it.</summary>
    [Fact]
    public void WhatAnOrderMeetsIsAnAnswerAndWhatKeepsAPlayerOutAnAccident()
    {
        var player = _backend.SignIn("Ann");
        Assert.True(Refusal.Is(Fail(() => _backend.Do(player, _ => throw new NexarchException("Too dear")))));
        Assert.True(Refusal.Is(Fail(() => _backend.Do(player, _ => throw new ArgumentException("No such sword")))));
        // A duplicate key also throws ArgumentException, as the case above does, yet counts as an
        // accident, so the exception type alone does not decide.
        Assert.False(Refusal.Is(Fail(() => _backend.Do(player, _ => new Dictionary<int, int> { { 1, 1 } }.Add(1, 1)))));
        Assert.True(Refusal.Is(Fail(() => _backend.Do(Game.CreateState("Nobody"), _ => { }))));
        Assert.True(Refusal.Is(Fail(() =>
            _backend.Engine.GetStoredPlayerGameResult(player, OperationSource.ClientApi, new("unknown")))));

        // The hook stays in the engine and breaks the sign-in and the command that follow, so
        // these cases stand last.
        _backend.Engine.AddHook(() => new BrokenHook());
        Assert.False(Refusal.Is(Fail(() => _backend.SignIn("Ann"))));
        Assert.False(Refusal.Is(Fail(() => _backend.Do(player, _ => { }))));
    }

    private static Exception Fail(Action action) => Assert.ThrowsAny<Exception>(action);

    private sealed class BrokenHook : IBeforeCommandExecuteHook
    {
        public void Execute() => throw new NexarchException("His creature is not in the catalog");
    }
}
