using SkiaSharp;

namespace Duskhollow;

/// <summary>Lets the icons of roles roll over a card until it rests on one.</summary>
public sealed class AnimationRandomRole : Component
{
    private const float CloseSeconds = 0.18f;
    private const float OpenSeconds = 0.27f;
    private const float PopSeconds = 0.12f;

    [FromTemplate] public Image[] role1Icons = [];
    [FromTemplate] public Image[] role2Icons = [];
    [FromTemplate(Optional = true)] private string[] _arrAudioId = ["book_turn_page_01", "book_turn_page_02", "book_turn_page_03"];

    // calls the operations below when it is time for them
    [FromTemplate] private Effect animator = null!;

    /// <summary>The roles that roll.</summary>
    public List<RoleCode> listRoles { get; private set; } = [];

    /// <summary>The next one to show.</summary>
    public int index { get; private set; }

    public void InitAnimationRandom(List<RoleCode> listRoles) => this.listRoles = listRoles;

    /// <summary>Stops, and turns the card over.</summary>
    public void Choose()
    {
        // while the card turns, none of the others comes any more
        listRoles = [];
        Box.ScaleTo(new SKPoint(0, 1), CloseSeconds).Ease(Ease.InQuad).Then(() =>
        {
            animator.Trigger("choose");
            Box.ScaleTo(1, OpenSeconds).Ease(Ease.OutBack);
        });
    }

    public void GetIconRole1Random() => Turn(role1Icons);

    public void GetIconRole2Random() => Turn(role2Icons);

    public void PlaySoundSelectRole() => Sounds.PlaySound(AUDIOLIST.open_popup_gold);

    /// <summary>The texts appear without a sound of their own.</summary>
    public void PlaySoundShowDes()
    {
    }

    private void Turn(Image[] icons)
    {
        if (listRoles.Count > 0)
        {
            var icon = Assets.GetIcon(listRoles[index % listRoles.Count].ToString().ToUpperInvariant());
            index = (index + 1) % listRoles.Count;
            foreach (var image in icons)
            {
                image.Sprite = icon;
                image.Scale = new(0.86f, 0.86f);
                image.ScaleTo(1, PopSeconds).Ease(Ease.OutBack);
            }
        }

        Sounds.PlayRandomSound(_arrAudioId);
    }
}
