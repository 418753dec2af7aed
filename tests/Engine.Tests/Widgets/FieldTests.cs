/*
 * Checks a text field from the outside: typing, editing keys, the clipboard, input methods, the
 * pointer and the events it raises. Open lays out a field of 500 by 100 and gives it the keyboard,
 * without which nothing is written, and Write turns a short script into key presses and typed
 * text. The tests then compare Value, Shown and Caret, where Shown also holds what an input method
 * is still composing, or the list of events in the order they were told.
 */
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed partial class FieldTests
{
    private const string Plain = "";
    /// <summary>
    /// Three emoji held together by two joiners: 8 chars in the string, yet one step for the caret
    /// and for Backspace.
    /// </summary>
    private const string Family = "\U0001F468\u200D\U0001F469\u200D\U0001F467";
    /// <summary>
    /// One sign that takes two chars, so it needs two places under a field's limit.
    /// </summary>
    private const string Moon = "\U0001F319";

    private static SmallScreen Open(string words = "")
    {
        var screen = new SmallScreen($"""<Field name="it" left="0" top="0" width="500" height="100" padding="0 20" {words} />""");
        screen.Get<Field>("it").Focus();
        return screen;
    }

    /// <summary>Writes a text in which {Left} is a key, {^Left} the key with Control and {+Left} with Shift.</summary>
    private static void Write(SmallScreen screen, string script)
    {
        // Part matches either a key in braces or a run of text without an opening brace.
        // "fox{^Left}b" becomes Type("fox"), Press(Left, Control) and Type("b"). A name that isn't
        // in Key makes Enum.Parse throw.
        foreach (Match part in Part().Matches(script))
            if (part.Groups["key"].Success)
                screen.Play.Press(Enum.Parse<Key>(part.Groups["key"].Value), (part.Groups["with"].Value.Contains('^') ? Modifiers.Control : 0) | (part.Groups["with"].Value.Contains('+') ? Modifiers.Shift : 0));
            else
                screen.Play.Type(part.Value);
    }

    /// <summary>What is written into a field with some words, and the text that comes of it. | is the caret.</summary>
    [Theory]
    [InlineData(Plain, "fox{Left}{Left}{Backspace}b", "b|ox")]
    [InlineData(Plain, "fox{Home}{Delete}b{End}es", "boxes|")]
    [InlineData(Plain, "the red fox{^Left}{^Left}{^Backspace}", "|red fox")]
    [InlineData(Plain, "the red fox{Home}{^Right}{+End}cat", "the cat|")]
    [InlineData(Plain, "fox{^A}{^X}{^V}{^V}", "foxfox|")]
    [InlineData(Plain, "fox{+Left}{+Left}{Left}b", "fb|ox")]
    // the first letter that replaces a text may be the same one
    [InlineData(Plain, "f{^A}fox", "fox|")]
    [InlineData(Plain, "one two{^Backspace}{^Z}", "one two|")]
    [InlineData(Plain, "one two{^Z}{^Z}{^Y}", "one |")]
    // an emoji of several signs is one letter, for the caret as for the keys
    [InlineData(Plain, "a" + Family + "b{Left}{Left}{Delete}", "a|b")]
    [InlineData(Plain, "a" + Family + "{Backspace}", "a|")]
    // signs over a letter are taken one by one in Thai, and are part of the letter in Vietnamese
    [InlineData(Plain, "\u0E17\u0E35\u0E48{Backspace}", "\u0E17\u0E35|")]
    [InlineData(Plain, "\u0E17\u0E35\u0E48\u0E01{Left}{Left}x", "x|\u0E17\u0E35\u0E48\u0E01")]
    [InlineData(Plain, "e\u0302\u0323", "\u1EC7|")]
    [InlineData("""limit="6" """, "abcdefgh", "abcdef|")]
    [InlineData("""limit="4" """, "abc" + Moon, "abc|")]
    [InlineData("""limit="4" """, "abcd{+Left}{+Left}" + Moon + "x", "ab" + Moon + "|")]
    [InlineData("""limit="1" """, "e\u0301", "\u00E9|")]
    [InlineData("""kind="number" """, "a1 2-\u0E53", "123|")]
    [InlineData("""kind="email" """, "mira @village", "mira@village|")]
    [InlineData("""readOnly="true" """, "abc{Backspace}", "|")]
    [InlineData("""lines="3" """, "one{Return}two{Return}three{Up}{Up}{Home}>{Down}<", ">one\nt<|wo\nthree")]
    [InlineData("""lines="3" """, "one{Return}two{Up}{Up}x{Down}{Down}{Down}y", "xone\ntwoy|")]
    public void Keys_do_what_they_do_everywhere(string words, string script, string text)
    {
        using var screen = Open(words);
        var field = screen.Get<Field>("it");
        Write(screen, script);
        // Caret counts chars in Value, so one string can show both text and caret. Undo goes by
        // words: after "one two", ^Z twice leaves nothing and ^Y brings back "one ". Under a limit
        // of 4, Moon doesn't fit after "abc" (3 + 2 = 5), but it can replace two selected letters
        // of "abcd" (2 + 2 = 4), after which x is refused.
        Assert.Equal(text, field.Value.Insert(field.Caret, "|"));
    }

    [Fact]
    public void A_text_from_the_clipboard_comes_in_as_the_field_can_take_it()
    {
        using var screen = Open("""limit="12" """);
        screen.Play.Game.Platform.Clipboard = "one\r\ntwo\t\0three" + Moon;
        Write(screen, "{^V}");
        // The line break becomes one space, the tab with the zero sign another, and the limit then
        // cuts "one two three" after 12 chars.
        Assert.Equal("one two thre", screen.Get<Field>("it").Value);
    }

    [Fact]
    public void What_an_input_method_composes_shows_but_isnt_written_yet()
    {
        using var screen = Open();
        var field = screen.Get<Field>("it");
        var told = new List<string>();
        field.Changed += told.Add;
        Write(screen, "xin {+Left}");
        screen.Play.Game.Push(new InputEvent.Composing("cha", 3));
        // the method has the keys until it is done
        Write(screen, "{Backspace}{Return}");
        // Composing replaces the selected space, so Value loses it at once, while "cha" stands in
        // Shown alone. Backspace and Return don't change the field meanwhile.
        Assert.Equal(("xin", "xincha"), (field.Value, field.Shown));
        screen.Play.Game.Push(new InputEvent.Composing("", 0));
        Write(screen, "ch\u00E0o");
        Assert.Equal("xinch\u00E0o", field.Shown);
        Assert.Equal(["x", "xi", "xin", "xin ", "xin", "xinc", "xinch", "xinch\u00E0", "xinch\u00E0o"], told);
    }

    [Fact]
    public void A_press_takes_what_is_being_composed_as_it_stands()
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "left to the system there");
        using var screen = Open();
        var field = screen.Get<Field>("it");
        Write(screen, "xin ");
        screen.Play.Game.Push(new InputEvent.Composing("ch\u00E0o", 4));
        // The press lies outside the field. Frame(0) has the game deal with it while no time
        // passes.
        screen.Push(PointerPhase.Down, 1000, 1900);
        screen.Play.Game.Frame(0);
        Assert.Equal("xin ch\u00E0o", field.Value);
    }

    [Fact]
    public void Listeners_hear_of_changes_and_may_rewrite_them()
    {
        using var screen = Open();
        var field = screen.Get<Field>("it");
        var told = new List<string>();
        screen.Play.Game.Keyboard.Listen(Key.Backquote, screen.Get<Field>("it"), () =>
        {
            told.Add("a key that writes something");
            return true;
        });
        field.Changed += text =>
        {
            told.Add(text);
            field.Value = text.Replace("bad", "***");
        };
        field.Submitted += text => told.Add($"sent {text}");
        field.Ended += text => told.Add($"end {text}");
        field.Fill("a ");
        Assert.Empty(told);
        Write(screen, "{End}{Backquote}bad!{Return}");
        Assert.Equal("a ***!|", field.Value.Insert(field.Caret, "|"));
        field.Value = "";
        screen.Play.Tap(new SKPoint(700, 700));
        // Fill is quiet, and a Value set inside the Changed handler isn't told again, which keeps
        // the rewriting from looping: "a bad" is told, "a ***" isn't. Set from outside the
        // handler, the emptied text is told. The Backquote listener doesn't appear, because a
        // focused field keeps a key that writes something.
        Assert.Equal(["a b", "a ba", "a bad", "a ***!", "sent a ***!", "", "end "], told);
        Assert.False(field.Focused);
        // without the keyboard, nothing is written
        Write(screen, "x");
        Assert.Equal("", field.Value);
    }

    [Fact]
    public void Return_in_a_field_presses_the_button_that_stands_in_it()
    {
        using var screen = new SmallScreen("""<Field name="it" left="0" top="0" width="500" height="100"><Button name="search" right="0" size="100" /></Field>""");
        var searched = 0;
        screen.Get<Button>("search").Clicked += () => searched++;
        screen.Play.Tap(new SKPoint(100, 50));
        Write(screen, "mira{Return}");
        Assert.Equal(1, searched);
        // sending leaves the keyboard where it is
        screen.Play.Tap("search");
        Assert.Equal((2, true), (searched, screen.Get<Field>("it").Focused));
    }

    [Fact]
    public void The_pointer_puts_the_caret_and_selects()
    {
        using var screen = Open();
        var field = screen.Get<Field>("it");
        Write(screen, "the red fox");
        screen.Play.Drag(new SKPoint(480, 50), new SKPoint(5, 50));
        Write(screen, "{^C}");
        Assert.Equal("the red fox", screen.Play.Game.Platform.Clipboard);
        screen.Play.Pass(1);
        // a double click takes a word
        var middle = new SKPoint(20 + field.CaretPlace(6), 50);
        screen.Play.Tap(middle);
        Assert.Equal(6, field.Caret);
        screen.Play.Tap(middle);
        Write(screen, "grey");
        Assert.Equal("the grey fox", field.Value);
    }

    [Fact]
    public void A_long_text_follows_the_caret()
    {
        using var screen = Open();
        var window = new Watcher();
        // Open has focused the field already, so Typing can be filled only by a StartTyping that
        // comes later, while the text or the caret moves.
        screen.Play.Game.Platform = window;
        var field = screen.Get<Field>("it");
        Write(screen, string.Concat(Enumerable.Repeat("fox ", 40)));
        // 160 signs are wider than the 460 left between the paddings, so the text has to scroll
        // until the caret stands near the right end.
        Assert.InRange(field.CaretPlace(field.Caret), 400, 460);
        Write(screen, "{Home}");
        Assert.InRange(field.CaretPlace(0), 0, 1);
        // where the player writes, the input method opens its window
        Assert.InRange(window.Typing.Left, 20, 21);
    }

    private sealed class Watcher : Platform
    {
        public SKRect Typing { get; private set; }

        public override void StartTyping(SKRect at) => Typing = at;
    }

    [GeneratedRegex(@"\{(?<with>[+^]*)(?<key>\w+)\}|[^{]+")]
    private static partial Regex Part();
}
