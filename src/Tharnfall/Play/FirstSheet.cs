using Client.Sheets;
using Client.View;
using Engine;
using Engine.Desktop;
using VX.NativeServices;

namespace Tharnfall.Play;

/// <summary>Asks and tells what can't wait for the game: the program's own files are all that it needs.</summary>
internal sealed class FirstSheet : IDisposable
{
    private readonly Runtime _runtime;
    private readonly DeviceSheet _sheet;
    private readonly PhysicalBackButtonHandler _backKey = new();

    public FirstSheet(Runtime runtime)
    {
        var authored = ContentFiles.OpenAuthored();
        PictureImport.AddTo(authored);
        FirstTexts.Load(authored, runtime.Preferences);
        _runtime = runtime;
        _sheet = DeviceSheet.Open(authored);
        runtime.InputPhase += _backKey.Update;
    }

    /// <summary>Waits for the player. Answers which button he pressed, and null where he has closed the window.</summary>
    public int? Ask(SheetQuestion question)
    {
        var answer = _sheet.Ask(question);
        _runtime.RunUntil(() => answer.IsCompleted);
        return answer.IsCompleted ? answer.Result.Button : null;
    }

    public void Dispose()
    {
        _runtime.InputPhase -= _backKey.Update;
        _sheet.Transform.Parent!.SceneObject.DestroyNow();
    }
}
