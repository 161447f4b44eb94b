/*
 * Drives visual effects through their fades by stepping a runtime, and checks state and progress
 * in between. The constructor sets up one manager with two effects: Veil, which can turn back
 * midway and names a shader property, and Burst, whose clips cannot be interrupted. A test starts
 * or stops an effect, lets time pass with Run and reads the outcome. The last test builds its own
 * model from text instead.
 */
using Client.Effects;
using Engine;

namespace Client.Tests.Effects;

public sealed class EffectTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly VfxManager _effects;

    public EffectTests()
    {
        var model = new SceneObject("Model");
        var renderer = model.AddComponent<VfxRenderer>();
        renderer.Initialize([model.AddComponent<MeshRenderer>()], true);
        _effects = model.AddComponent<VfxManager>();
        _effects.Initialize(
            new VfxDatabase
            {
                _effects =
                [
                    new VfxScriptableSettings { Id = "Veil", FadeInTime = 1, FadeOutTime = 2, ShaderProperty = "_Veil" },
                    new VfxAnimation
                    {
                        Id = "Burst", FadeInTime = 1, FadeOutTime = 0.5f, FadeInAnim = new VfxAnimationClip { CantBeInterrupted = true },
                        FadeOutAnim = new VfxAnimationClip { CantBeInterrupted = true },
                    },
                ],
            }, renderer);
    }

    [Fact]
    public void FadesFromWhereItIsWhenItTurnsBack()
    {
        _effects.EnableEffect("Veil");
        Run(0.5f);
        _effects.DisableEffect("Veil", false);
        Run(0.5f);
        // Half of the one-second fade-in gives 0.5. Half a second of the two-second fade-out then
        // takes 0.25 away, which leaves 0.25.
        Assert.Equal((VfxState.FadeOut, 0.25f), (_effects.GetEffectState("Veil"), MathF.Round(_effects.GetEffectProgress("Veil"), 2)));

        _effects.EnableEffect("Veil");
        Run(0.5f);
        // The fade-in goes on from 0.25 and not from 0, so half a second brings it to 0.75. One
        // more second would overshoot, and progress stops at 1.
        Assert.Equal(0.75f, _effects.GetEffectProgress("Veil"), 0.01f);
        Run(1);
        Assert.Equal((VfxState.Enabled, 1), (_effects.GetEffectState("Veil"), _effects.GetEffectProgress("Veil")));
    }

    [Fact]
    public void WhatCannotBeInterruptedPlaysOnceToItsEnd()
    {
        _effects.PlayEffect("Burst", 0);
        Run(0.5f);
        Assert.Equal(VfxState.FadeIn, _effects.GetEffectState("Burst"));
        Run(0.6f);
        // At 1.1 s the one-second fade-in has ended and the effect is already off, without its
        // half second of fade-out.
        Assert.Equal((VfxState.Disabled, 0), (_effects.GetEffectState("Burst"), _effects.GetEffectProgress("Burst")));
        Run(2);
        Assert.Equal(VfxState.Disabled, _effects.GetEffectState("Burst"));
    }

    [Fact]
    public void WhatCannotBeInterruptedEndsWhenItHasCome()
    {
        _effects.EnableEffect("Burst");
        Run(0.5f);
        // Asked to stop at 0.5 s, the effect is still fading in at 0.8 s. The request takes hold
        // once the fade-in is over, so the fade-out is seen at 1.2 s.
        _effects.DisableEffect("Burst", true);
        Run(0.3f);
        Assert.Equal(VfxState.FadeIn, _effects.GetEffectState("Burst"));
        Run(0.4f);
        Assert.Equal(VfxState.FadeOut, _effects.GetEffectState("Burst"));
        Run(1);
        Assert.Equal(VfxState.Disabled, _effects.GetEffectState("Burst"));
    }

    [Fact]
    public void PlaysOnceAndNotAnewWhileItPlays()
    {
        _effects.PlayEffect("Veil", 0);
        Run(0.6f);
        // Had this call started the effect anew, it would still be fading in 0.6 s later.
        _effects.PlayEffect("Veil", 0);
        Run(0.6f);
        Assert.Equal((VfxState.Disabled, 0), (_effects.GetEffectState("Veil"), _effects.GetEffectProgress("Veil")));
    }

    [Fact]
    public void AModelThatIsCleanedUpWhileAnEffectGoesOutKeepsNothingOfIt()
    {
        _effects.EnableEffect("Veil");
        Run(1.2f);
        _effects.DisableEffect("Veil", false);
        Run(0.5f);
        // The fade-out is only a quarter done here, so the shader property would stay well above 0
        // if the cleanup did not reset it.
        _effects.Cleanup();
        Assert.Equal(0, _effects.GetComponent<MeshRenderer>()!.PropertyBlock!.GetFloat(NameId.Of("_Veil")));
    }

    [Fact]
    public void AModelThatStartsItsEffectsItselfHasThemOnceHoweverOftenItIsShown()
    {
        var files = new TextSource
        {
            ["spark.prefab"] = """{ "name": "Spark" }""",
            ["model.prefab"] = """
                { "id": "model", "components": [{ "type": "VfxRenderer", "_renderers": [] },
                  { "type": "VfxManager", "_autoInitialize": true, "_vfxRenderer": "#model",
                    "_vfxDb": { "_effects": [{ "type": "VfxPrefabsScriptableSettings", "SpawnOnDisable": "spark.prefab" }] } }] }
                """,
        };
        var model = new ContentLibrary(new TypeCatalog(typeof(VfxManager).Assembly), files).Load<SceneObject>("model.prefab").Instantiate();

        // Hiding and showing the model again would leave a second spark under it if its effects
        // were set up at each showing.
        model.Active = false;
        model.Active = true;

        Assert.Equal(1, model.Transform.ChildCount);
    }

    public void Dispose() => _runtime.Dispose();

    private void Run(float seconds)
    {
        // Steps in tenths of a second, so 0.5 makes five steps. The small threshold keeps a
        // rounding remainder of the repeated subtraction from adding one more.
        for (; seconds > 0.001f; seconds -= 0.1f) _runtime.Step(0.1);
    }
}
