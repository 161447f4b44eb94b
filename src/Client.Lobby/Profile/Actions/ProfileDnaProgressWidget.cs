using Client.Texts;
using Client.View;
using Engine;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>What a bar looks like once there are enough strands.</summary>
public enum DnaProgressBarColor
{
    Progress = 0,
    LevelUp = 1,
    RankUp = 2,
}

/// <summary>How many strands of a creature the player has, and how many it takes.</summary>
public sealed class ProfileDnaProgressWidget : Component
{
    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _currentValue = null!;

    [Authored]
    private Text _requiredValue = null!;

    /// <summary>1 for too few.</summary>
    [Authored]
    private BaseStyleComponent _currentValueStyle = null!;

    /// <summary>By <see cref="DnaProgressBarColor"/>.</summary>
    [Authored]
    private BaseStyleComponent _progressStyle = null!;

    [Authored]
    private Slider _progress = null!;

    /// <summary>There are enough.</summary>
    [Authored]
    private SceneObject _glare = null!;

    /// <summary>By what they are for: 0 something that a creature carries, 1 a creature, 2 something that costs strands.</summary>
    public StateStyleComponent Style = null!;

    public void SetHeader(string? tharnNameKey) => _header.Localize("shards.dna.tharn.colon", "@" + tharnNameKey);

    public void DrawNoPrice(int ownedShards)
    {
        _progress.SceneObject.Active = _glare.Active = false;
        _currentValue.WriteAmount(ownedShards);
        _currentValueStyle.ApplyStyle(0);
        _requiredValue.SceneObject.Active = false;
    }

    /// <param name="isAsked">Otherwise it is paid in money, and nothing is lacking.</param>
    public void SetPrice(PriceData? price, DnaProgressBarColor reachedColor, int ownedShards, bool isAsked = true)
    {
        if (price is not { } known)
        {
            DrawNoPrice(ownedShards);
            return;
        }

        _progress.SceneObject.Active = true;
        if (known.CurrencyType != CurrencyType.Shard)
        {
            Log.Error("Currency type is not supported: " + known.CurrencyType);
            return;
        }

        _currentValue.WriteAmount(known.Wallet);
        _currentValueStyle.ApplyStyle(known.IsAffordable || !isAsked ? 0 : 1);
        _requiredValue.SceneObject.Active = true;
        _requiredValue.Value = "/ " + NumericFormatExtension.Format(known.Price);
        _glare.Active = known.IsAffordable;
        _progress.Value = known.Price > 0 ? (float)known.Wallet / known.Price : 1;
        _progressStyle.ApplyStyle((int)(known.IsAffordable ? reachedColor : DnaProgressBarColor.Progress));
    }
}
