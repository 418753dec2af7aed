namespace Duskhollow;

/// <summary>A player's nickname, which nobody else has.</summary>
public sealed class UserNicknameData
{
    public string nickname { get; set; } = "";
    public bool isChangeNickname { get; set; }
}
