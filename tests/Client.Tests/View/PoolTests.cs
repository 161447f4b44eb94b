/*
 * Checks that PoolManager lends out copies of a template, takes them back and copes with copies it
 * no longer knows. The constructor gives the template its components before Take asks for the
 * first copy under the UI root of the fixture.
 */
using System.Numerics;
using Client.Testing;
using Client.View;
using Engine;

namespace Client.Tests.View;

public sealed class PoolTests : IDisposable
{
    private readonly ScreenFixture _fixture = new();
    private readonly PoolManager _pools = new("Pool", true);
    private readonly SceneObject _template = SceneObject.CreateTemplate("Cell");

    public PoolTests()
    {
        _template.AddComponent<RectTransform>();
        _template.AddComponent<PoolObject>();
    }

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void CopiesComeBackAsTheyWereMadeTheLastOneFirst()
    {
        var (first, second) = (Take(), Take());
        Assert.NotSame(first, second);
        first.RectTransform.SizeDelta = new Vector2(7);
        _pools.ReturnToPool(second);
        _pools.ReturnToPool(first);

        Assert.Same(first, Take());
        // The size of 7 set above must not reach the next borrower; the copy has its 100 back.
        Assert.Equal((new Vector2(100), _fixture.UiRoot.Transform), (first.RectTransform.SizeDelta, first.Transform.Parent));
        // Destroyed while it lies in the pool, so the next Take has to pass over it and give a
        // living copy.
        second.SceneObject.DestroyNow();
        Assert.True(Take().IsAlive());
        Assert.Empty(_fixture.Errors);
    }

    [Fact]
    public void WhatNoPoolKnowsAnyMoreEndsWhenItIsReturned()
    {
        var copy = Take();
        _pools.Clear();
        _pools.ReturnToPool(copy);
        // The destruction takes effect with this step. After it the copy is treated as null, which
        // gives the second message.
        _fixture.Runtime.Step(0.02);
        _pools.ReturnToPool(copy);

        Assert.True(copy.IsDestroyed);
        Assert.Equal(["No pool for Cell available. Object will be destroyed!", "Object to push to the pool is null!"], _fixture.Errors);
    }

    private PoolObject Take() => _pools.GetFromPool<PoolObject>(_template, _fixture.UiRoot.Transform, true)!;
}
