using Session.Models;

namespace Client.Lobby;

/// <summary>Tells the first news that are due. That they were shown is noted before, so nothing comes twice.</summary>
public sealed class NewsSequenceElement(INewsPopup popup, NewsShelf news) : IPopupSequenceElement
{
    public bool TryShow(IApplicationModel applicationModel)
    {
        if (news.GetFirstEnableNews() is not { } due) return false;
        news.MarkAsShown(due);
        popup.SetData(due);
        popup.Show();
        return true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        if (popup.Close.TryGet()) popup.Hide();
        keepShowing = popup.IsShown;
    }
}
