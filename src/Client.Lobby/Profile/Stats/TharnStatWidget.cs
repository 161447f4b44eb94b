using System.Globalization;
using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>One number of a creature: what it is now, and what the next level makes of it.</summary>
public sealed class TharnStatWidget : UiAnimation
{
    // What the number looks like. The colours of the families follow.
    private const int Plain = 0;
    private const int Up = 1;
    private const int Down = 2;

    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _sequenceIncrement = new();
    private readonly SequenceSlot _sequenceHeaders = new();

    [Authored]
    private Text _currentValue = null!;

    /// <summary>What is added or taken.</summary>
    [Authored]
    private Text _deltaValue = null!;

    /// <summary>Of both.</summary>
    [Authored]
    private StateStyleComponent _color = null!;

    [Authored]
    private Image _icon = null!;

    /// <summary>The number's name; null for the one that needs none.</summary>
    [Authored]
    private Text? _header;

    /// <summary>While nothing is compared.</summary>
    private int _rest = Plain;
    private double _shown;
    private double _value;
    private double _newValue;

    /// <summary>The number looks otherwise than at rest.</summary>
    private bool _isCompared;
    private bool _isPaid;

    private double Delta => Math.Round(_newValue - _value, 2);

    public void SetValue(double value, double newValue)
    {
        _newValue = newValue;
        // A level that was just bought brings new numbers at once, while its gain still fades.
        if (!_isPaid || !_sequence.IsPlaying || Math.Abs(value - _value) >= 0.01) EndConfirmation(false);
        // It may be on its way to the number of another creature.
        _sequenceIncrement.Kill();
        if (Math.Abs(value - _shown) < 0.01)
        {
            Write(_shown = _value = value);
            return;
        }

        _value = value;
        var isWhole = value % 1 == 0;
        Restart(_sequenceIncrement)
            .Number(() => _shown, shown => Write(isWhole ? Math.Round(_shown = shown) : _shown = shown), value, 0.2f, this)
            .Call(() => Write(_shown = value));
    }

    /// <summary>For the numbers of a family of creatures, which have its colour.</summary>
    /// <param name="faction">Without one there is no such number.</param>
    public void SetFaction(FactionType faction, Sprite? icon, string? nameKey)
    {
        SceneObject.Active = faction != FactionType.Default;
        var rest = faction == FactionType.Default ? Plain : Down + (int)faction;
        if (rest != _rest) _color.ApplyStyle(_rest = rest);
        if (faction == FactionType.Default) return;
        if (icon is not null) _icon.Sprite = icon;
        if (nameKey is not null) _header.Localize(nameKey);
    }

    /// <summary>Shows what the next level brings, where it brings something.</summary>
    public void SetConfirmation()
    {
        EndConfirmation(false);
        if (Delta == 0) return;
        _isCompared = true;
        _sequenceIncrement.Kill();
        Write(_newValue);
        _deltaValue.Value = Delta.ToString("+0.#;-0.#", CultureInfo.InstalledUICulture);
        (_deltaValue.SceneObject.Active, _deltaValue.Alpha) = (true, 0);
        Restart(_sequence).Alpha(_deltaValue, 1, 0.15f);
        _color.ApplyStyle(Delta > 0 ? Up : Down);
    }

    /// <param name="isPaid">The new number is the creature's own from now on.</param>
    public void EndConfirmation(bool isPaid)
    {
        if (!_isCompared) return;
        var number = _currentValue.Transform;
        _isPaid = isPaid;
        if (!isPaid)
        {
            _sequence.Kill();
            _isCompared = _deltaValue.SceneObject.Active = false;
            number.LocalScale = Vector3.One;
            _color.ApplyStyle(_rest);
            Write(_shown);
            return;
        }

        _shown = _value = _newValue;
        Restart(_sequence).Scale(number, 1.1f, 0.5f).Ease(EaseKind.OutQuad).With.Alpha(_deltaValue, 0, 0.25f)
            .At(0.5f).Hide(_deltaValue.SceneObject).Wait(0.2f).Scale(number, 1, 0.35f).Ease(EaseKind.InQuad).With
            .Add(_color.To(_rest, 0.35f));
    }

    /// <summary>Unfolds the number's name, or folds it away.</summary>
    public void SetHeader(bool isShown)
    {
        if (_header is null) return;
        _header.SceneObject.Active = true;
        var sequence = Restart(_sequenceHeaders).Alpha(_header, isShown ? 1 : 0, isShown ? 0.3f : 0.2f);
        if (!isShown) sequence.Hide(_header.SceneObject);
    }

    protected override void OnHidden()
    {
        FinishAll();
        _currentValue.Transform.LocalScale = Vector3.One;
        if (_header is not null) _header.SceneObject.Active = false;
    }

    private void Write(double value) => _currentValue.Value = NumericFormatExtension.Format(value);
}
