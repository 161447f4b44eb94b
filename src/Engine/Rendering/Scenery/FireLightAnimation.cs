namespace Engine;

/// <summary>Lets a light flicker: it glides from one chance colour of a gradient to the next.</summary>
public sealed class FireLightAnimation : Component
{
    private Color _currentColor;
    private Color _nextColor;
    private float _progress;

    [Authored]
    private Light? light = null;

    /// <summary>Seconds for each colour. The light stays as it is where this is not above 0.</summary>
    [Authored]
    private float timeScale = 0.2f;

    [Authored]
    private Gradient randomGradient = Gradient.Constant(Color.White);

    protected override void OnStarted()
    {
        _currentColor = _nextColor = light?.Color ?? Color.White;
        _progress = 1;
    }

    protected override void OnUpdate()
    {
        if (light is null || timeScale <= 0) return;
        _progress += Clock.DeltaTime / timeScale;
        if (_progress > 1)
        {
            _progress -= 1;
            (_currentColor, _nextColor) = (_nextColor, randomGradient.Evaluate(Runtime.Random.NextSingle()));
        }

        light.Color = Color.Lerp(_currentColor, _nextColor, Math.Clamp(_progress, 0, 1));
    }
}
