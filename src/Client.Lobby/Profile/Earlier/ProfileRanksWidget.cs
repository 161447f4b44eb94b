/*
 * Shows a creature once for each rank and marks which ranks are passed, held, about to be
 * confirmed or locked. SetRankInfo compares each cell's own rank number with the current rank,
 * passes the cell its state, then sets the next rank, the arrows and the headings. SetTharnImages
 * fills the pictures separately and can be called before or after it. Each ProfileRankWidget turns
 * its state into overlays, colour and material, and runs the light while it waits for
 * confirmation.
 */
using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>
/// Worked out for each cell by SetRankInfo from its rank and the panel's state.
/// </summary>
public enum ProfileTharnSlotState
{
    Claimed = 0,
    Confirmation = 1,
    Locked = 2,
    Passed = 3,
}

/// <summary>A creature in each of its ranks. Only templates of the earlier creature room carry it.</summary>
public sealed class ProfileRanksWidget : Component
{
    [Authored]
    private ProfileRankWidget[] _rankedTharns = [];

    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _subheader = null!;

    [Authored]
    private Text _rank = null!;

    [Authored]
    private BaseStyleComponent _rankColor = null!;

    [Authored]
    private BaseStyleComponent _arrow1 = null!;

    [Authored]
    private BaseStyleComponent _arrow2 = null!;

    /// <summary>
    /// Pictures go to the cells by position, not by rank. More pictures than cells would run past
    /// the array; with fewer, the remaining cells keep what they have.
    /// </summary>
    public void SetTharnImages(IReadOnlyList<Sprite?> images)
    {
        for (var index = 0; index < images.Count; index++) _rankedTharns[index].SetTharnImage(images[index]);
    }

    public void SetRankInfo(TharnRank currentRank, ProfileTharnState state)
    {
        foreach (var cell in _rankedTharns)
        {
            // With a current rank of value 2 in Confirmation, cell 1 is passed, 2 claimed, 3 up
            // for confirmation and 4 locked. In any other state cell 3 is locked too.
            cell.SetState(
                cell.Rank < (int)currentRank ? ProfileTharnSlotState.Passed
                : cell.Rank == (int)currentRank ? ProfileTharnSlotState.Claimed
                : cell.Rank == (int)currentRank + 1 && state == ProfileTharnState.Confirmation ? ProfileTharnSlotState.Confirmation
                : ProfileTharnSlotState.Locked);
        }

        // The two states left out write a subheader of their own in SetHeaders, so the shared one
        // is not needed for them.
        var hasNext = state is not (ProfileTharnState.MaxRank or ProfileTharnState.TharnNotBought);
        _rank.SceneObject.Active = hasNext;
        if (hasNext)
        {
            var next = currentRank + 1;
            _subheader.Localize("profile.rank_up");
            _rank.Localize("dropteam.tharnrank.1", next);
            // The style is looked up by the name of the next rank, so renaming a member of
            // TharnRank would break the link to the styles. At A the colour stays as it was.
            if (currentRank != TharnRank.A) _rankColor.ApplyStyle(next.ToString());
        }

        // At most one arrow is lit: the first for the step up from C, the second for the step up
        // from B.
        var isRising = state is ProfileTharnState.NewRankAvailable or ProfileTharnState.Confirmation;
        _arrow1.ApplyStyle(isRising && currentRank == TharnRank.C ? 1 : 0);
        _arrow2.ApplyStyle(isRising && currentRank == TharnRank.B ? 1 : 0);
        SetHeaders(currentRank, state);
    }

    private void SetHeaders(TharnRank currentRank, ProfileTharnState state)
    {
        switch (state)
        {
            case ProfileTharnState.Default:
                // The level named is the rank's value times 10, so a rank of value 2 asks for
                // level 20.
                _header.Localize("profile.levelrequired", (int)currentRank * 10);
                break;
            case ProfileTharnState.TharnNotBought:
                _header.Localize("profile.rank_up.impossible.header");
                _subheader.Localize("profile.rank_up.impossible.text");
                break;
            case ProfileTharnState.NewRankAvailable:
                _header.Localize("profile.rank_up.possible");
                break;
            case ProfileTharnState.Confirmation:
                _header.Localize("profile.rank_up.confirm");
                break;
            case ProfileTharnState.MaxRank:
                _header.Localize("profile.tharnmaxed.subheader");
                _subheader.Localize("profile.rank_max");
                break;
        }
    }
}

/// <summary>A creature in one of its ranks; a light runs around the one that could be next.</summary>
public sealed class ProfileRankWidget : UiAnimation
{
    /// <summary>
    /// Seconds that the light takes for one side, so a lap lasts 2.
    /// </summary>
    private const float Side = 0.5f;

    private readonly SequenceSlot _sequence = new();

    /// <summary>
    /// Compared with the numeric value of TharnRank, and also the background style of a cell that
    /// isn't locked. It has to be set before SetRankInfo runs.
    /// </summary>
    public int Rank;

    [Authored]
    private Image _fx = null!;

    [Authored]
    private Image _fxMask = null!;

    [Authored]
    private BaseStyleComponent _slotBgColor = null!;

    [Authored]
    private Image _tharnImage = null!;

    [Authored]
    private SceneObject _locked = null!;

    [Authored]
    private SceneObject _claimed = null!;

    [Authored]
    private SceneObject _lockedOverlay = null!;

    [Authored]
    private Material? _grayscale;

    /// <summary>
    /// Read once in OnCreated; the path of the light is built from it, so a later change of the
    /// mask's size is not followed.
    /// </summary>
    private Vector2 _maskSize;

    public void SetTharnImage(Sprite? image) => _tharnImage.Sprite = image;

    public void SetState(ProfileTharnSlotState state)
    {
        var (isNext, isLocked) = (state == ProfileTharnSlotState.Confirmation, state == ProfileTharnSlotState.Locked);
        // The loop has no end of its own, so each state other than Confirmation has to stop it.
        if (isNext) Run();
        else _sequence.Kill();
        (_fxMask.SceneObject.Active, _locked.Active, _claimed.Active) = (isNext, isLocked, state == ProfileTharnSlotState.Claimed);
        // Passed and locked cells share the overlay, but the lock, the grey material and
        // background 3 belong to locked ones.
        _lockedOverlay.Active = isLocked || state == ProfileTharnSlotState.Passed;
        _slotBgColor.ApplyStyle(isLocked ? 3 : Rank);
        _tharnImage.Material = isLocked ? _grayscale : null;
    }

    protected override void OnCreated() => _maskSize = _fxMask.Rect!.Size;

    private void Run()
    {
        // Half the mask's size is the corner, measured from the centre. A mask of 100 by 80 gives
        // (50, 40), and the light goes to (50, -40), (-50, -40), (-50, 40) and back.
        var (corner, light) = (_maskSize / 2, _fx.Rect!);
        light.AnchoredPosition = corner;
        Restart(_sequence)
            .Y(light, -corner.Y, Side).Ease(EaseKind.Linear).X(light, -corner.X, Side).Ease(EaseKind.Linear)
            .Y(light, corner.Y, Side).Ease(EaseKind.Linear).X(light, corner.X, Side).Ease(EaseKind.Linear).Loop();
    }
}
