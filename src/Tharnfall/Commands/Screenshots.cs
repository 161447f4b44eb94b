using System.Globalization;
using Engine;
using Engine.Desktop;

namespace Tharnfall.Commands;

/// <summary>The pictures that a command line asks for with <c>--screenshot file --at seconds</c>, as often as it likes.</summary>
internal sealed class Screenshots
{
    private const int DrawInterval = 30;

    private readonly List<(double At, string File)> _pictures = [];

    public Screenshots(Arguments arguments)
    {
        while (arguments.Text("screenshot", "FILE --at SECONDS") is { } file)
        {
            var at = arguments.Text("at") ?? "1";
            if (!double.TryParse(at, CultureInfo.InvariantCulture, out var seconds) || seconds < 0)
                throw new UsageException($"--at takes seconds, not \"{at}\".");
            _pictures.Add((seconds, file));
        }

        _pictures.Sort();
    }

    public bool IsEmpty => _pictures.Count == 0;

    /// <summary>Runs until the last one is saved. Nobody watches meanwhile, so most frames between them are not drawn.</summary>
    /// <param name="now">The seconds that <c>--at</c> counts.</param>
    /// <param name="frameSeconds">Makes pictures come out the same however slow the machine is; null while somebody else keeps the
    /// time.</param>
    public void Take(Runtime runtime, GameWindow window, Func<double> now, Func<double?> frameSeconds)
    {
        (window.KeepsFullSize, runtime.Graphics.DrawInterval) = (true, DrawInterval);
        foreach (var (at, file) in _pictures)
        {
            while (now() < at && !runtime.IsQuitting) runtime.Step(frameSeconds());
            if (runtime.IsQuitting) return;
            window.TakePicture(file);
            runtime.Step(frameSeconds());
        }
    }

    /// <summary>As <see cref="Take"/>, for a game that ends by itself.</summary>
    public void TakeAndRunOn(Runtime runtime, GameWindow window, Func<double> now, Func<double?> frameSeconds)
    {
        Take(runtime, window, now, frameSeconds);
        while (!runtime.IsQuitting) runtime.Step(frameSeconds());
    }
}
