using System.Globalization;
using Client.Screens;
using Client.View;

namespace Client.Cheats;

/// <summary>Turns presses of the cheats for the lobby into messages.</summary>
internal sealed class MetaCheatWindow : IMetaCheatWindow
{
    public UIMessage RefreshProfile { get; } = new();

    public UIMessage Show3dProfile { get; } = new();

    public UIMessage Hide3dProfile { get; } = new();

    public UIMessage Show3dProfileTharn { get; } = new();

    public UIMessage<CheatPhotoData> MakeTharnPhoto { get; } = new();

    public UIMessage UpgradeFromMinimumToUp { get; } = new();

    public UIMessage UpgradeFromMinimumToUp5x { get; } = new();

    public UIMessage InvokePreRegPurchase { get; } = new();

    public UIMessage InvokeCheatPurchaseAnalytics { get; } = new();

    public void Attach(CheatScreen.MetaCheats widget)
    {
        widget.RefreshProfileButton.Clicked.AddListener(RefreshProfile.Set);
        widget.UpgradeFromMinimumToUp.Clicked.AddListener(UpgradeFromMinimumToUp.Set);
        widget.UpgradeFromMinimumToUp5x.Clicked.AddListener(UpgradeFromMinimumToUp5x.Set);
        widget.Show3dProfile.Clicked.AddListener(Show3dProfile.Set);
        widget.Hide3dProfile.Clicked.AddListener(Hide3dProfile.Set);
        widget.Show3dProfileTharn.Clicked.AddListener(Show3dProfileTharn.Set);
        widget.InvokePreRegPurchase.Clicked.AddListener(InvokePreRegPurchase.Set);
        widget.InvokeCheatPurchaseAnalytics.Clicked.AddListener(InvokeCheatPurchaseAnalytics.Set);
        widget.MakeTharnPhoto.Clicked.AddListener(() =>
        {
            var ids = Array.ConvertAll(widget.PhotoFields, static field => int.Parse(field.Value, CultureInfo.InvariantCulture));
            MakeTharnPhoto.Set(new CheatPhotoData(ids[0], ids[1], ids[2], ids[3], ids[4], widget.TharnPhoto));
        });
    }
}
