using Client.Screens;
using Client.View;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>Covers the screen while the player waits for something, and lets go however it ends. All who wait share it.</summary>
public sealed class BusySpinner(ITharnSpinnerPopup popup, IWindowsStack windows)
{
    private int _count;

    /// <summary>An order is answered, and whatever sold it has closed.</summary>
    public event Action? Answered;

    /// <summary>Somebody waits: a second press would be one too many.</summary>
    public bool IsBusy => _count > 0;

    /// <summary>
    /// Does nothing while anything else is awaited, so nothing is paid twice. When the link is lost meanwhile the order is sent again as
    /// soon as it is back: so the player stays where he will see what has come of it.
    /// </summary>
    public async void Run(Func<Task> work)
    {
        if (IsBusy) return;
        using (Show())
        {
            try
            {
                await work();
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }

        Answered?.Invoke();
    }

    /// <summary>Covers the screen until the answer is disposed of.</summary>
    public IDisposable Show()
    {
        if (_count++ == 0) popup.Show();
        return new Wait(this);
    }

    private sealed class Wait(BusySpinner spinner) : IDisposable
    {
        private bool _isOver;

        public void Dispose()
        {
            if (_isOver) return;
            _isOver = true;
            if (--spinner._count == 0) spinner.Hide();
        }
    }

    /// <summary>Also where a reward has hidden all screens: with them it would come back, and stay.</summary>
    private void Hide() => windows.HidePopup(popup);
}
