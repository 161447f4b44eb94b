using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>What the player can spend on new creatures, and how it changes.</summary>
public sealed class TokensWidget : Component
{
    private readonly SequenceSlot _addTokenSequence = new();
    private readonly SequenceSlot _subTokenSequence = new();

    [Authored]
    private Text _addTokens = null!;

    [Authored]
    private Text _subTokens = null!;

    [Authored]
    private Text _tokens = null!;

    /// <summary>How far a subtraction sinks while it shows.</summary>
    [Authored]
    private float _fall = 90;

    /// <summary>
    /// What has come and gone while its screen was closed is played when that opens again: in the fight it is what the creature has cost.
    /// On any other screen it would look as if opening it had cost something.
    /// </summary>
    [Authored]
    private bool _playsWhatItMissed = false;

    private int? _shown;
    private int _tokenDelta;
    private int _tokensLeft;

    public void Show(int tokens)
    {
        if (tokens == _shown) return;
        if (_shown is not { } last) SetToken(tokens);
        else if (tokens > last) AddToken(tokens, tokens - last);
        else SubToken(tokens, tokens - last);
        _shown = tokens;
    }

    public void SetToken(int tokens) => _tokens.Write(tokens);

    /// <summary>What comes in while the last addition still shows is added to it.</summary>
    public void AddToken(int tokens, int delta)
    {
        // A subtraction that still shows must not bring the older count back.
        _tokensLeft = tokens;
        SetToken(tokens);
        _tokenDelta += delta;
        _addTokens.Write(_tokenDelta, "+0");
        _addTokens.Rect!.AnchoredPosition = Vector2.Zero;
        _addTokens.Alpha = 0;
        _addTokenSequence.Restart()
            .Scale(_tokens.Transform, 1.1f, 0.8f).With.X(_addTokens.Rect, 18, 0.4f).Ease(EaseKind.OutQuad).With.Alpha(_addTokens, 1, 0.3f)
            .Scale(_tokens.Transform, 1, 0.6f)
            .At(1).X(_addTokens.Rect, 0, 0.4f).Ease(EaseKind.OutQuad)
            .At(1).Alpha(_addTokens, 0, 0.4f)
            .OnComplete(this, static self => self._tokenDelta = 0);
    }

    /// <param name="tokens">What is left.</param>
    /// <param name="delta">Below 0.</param>
    public void SubToken(int tokens, int delta)
    {
        _tokensLeft = tokens;
        _subTokens.Write(delta);
        _subTokens.SceneObject.Active = true;
        _subTokens.Rect!.AnchoredPosition = _subTokens.Rect.AnchoredPosition with { Y = 0 };
        _subTokens.Alpha = 0;
        _subTokenSequence.Restart()
            .Scale(_tokens.Transform, 1.1f, 0.6f).With.Alpha(_subTokens, 1, 0.3f)
            .Call(this, static self => self.SetToken(self._tokensLeft))
            .Scale(_tokens.Transform, 1, 0.6f)
            .At(0).Y(_subTokens.Rect, -_fall, 1).Ease(EaseKind.OutQuad)
            .At(0.9f).Alpha(_subTokens, 0, 0.1f)
            .Hide(_subTokens.SceneObject);
    }

    protected override void OnDisabled()
    {
        _addTokenSequence.Kill(complete: true);
        _subTokenSequence.Kill(complete: true);
        if (!_playsWhatItMissed) _shown = null;
    }
}
