using Engine;

namespace Client.Battle;

/// <summary>The colours of the player's own health, each with a lighter one for the layer below.</summary>
public sealed class HpColorsWidget : Component
{
    public Color Green = Color.Green;
    public Color GreenLight = Color.Green;
    public Color Yellow = Color.Yellow;
    public Color YellowLight = Color.Yellow;
    public Color Red = Color.Red;
    public Color RedLight = Color.Red;
    public Color White = Color.White;
}

/// <summary>A health bar's number, which changes its colour for a while when the value changes.</summary>
public sealed class HpTextWidget : Component
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private float _animationDuration = 1.5f;

    [Authored]
    private Text _currentText = null!;

    private Color _newColor;
    private Color _baseColor;

    public void SetNumber(int number) => _currentText.Write(number);

    public void SetColor(Color color) => _currentText.Color = color;

    public void PlayColorAnimation(Color newColor, Color baseColor)
    {
        if (_sequence.Current is not null) return;
        (_newColor, _baseColor) = (newColor, baseColor);
        _sequence.Restart()
            .Call(this, static self => self.SetColor(self._newColor)).Wait(_animationDuration)
            .Call(this, static self => self.SetColor(self._baseColor));
    }

    protected override void OnDisabled() => _sequence.Kill(complete: true);
}
