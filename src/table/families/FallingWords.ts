/*
 * Drops a text onto the table letter by letter, with its sound at the start and thunder at the
 * end, then hides the window. `play_ani` runs this sequence with `words`, which `fallingWords`
 * sets in a subclass. The pauses use the `wait` of `closesAfterHand`, which also hides the window
 * if the hand ends first.
 */
import { registerSounds } from '../../engine/sound/sounds.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { GILDED } from '../../ui/kit/palette.ts';
import { closesAfterHand } from './closesAfterHand.ts';

const THUNDER_SOUND = 'words://thunder';
const SPEECH_PREFIX = 'words://said/';
registerSounds({ [THUNDER_SOUND]: 'mj-thunder', [`${SPEECH_PREFIX}*`]: (say) => ({ say, file: 'mj-hand-down' }) });

/** Delay between two falling letters, and how long the whole text is shown afterwards, in seconds. */
const LETTER_DELAY = 0.2;
const READING_TIME = 1.4;
const LETTER_WIDTH = 150;
const LETTER_STYLE = { font: 'title', fontSize: 130, ...GILDED, outlineWidth: 14 } as const;

export const wordsLayout = screen({ 'letters@': screen({}) });

/** Large text that falls onto the table letter by letter. */
export class FallingWords extends closesAfterHand(formOf(wordsLayout)) {
  protected readonly words: string = '';

  play_ani(): Promise<void> {
    return this.dropLetters(this.words);
  }

  protected async dropLetters(words: string): Promise<void> {
    hub.AudioHelper.Self?.playClip(`${SPEECH_PREFIX}${words}`);
    this.letters.removeChildren();

    const letters = [...words];
    // Centers the row on x = 0: four letters start at -1.5 * 150 = -225 and stand at -225, -75, 75
    // and 225.
    const firstX = (-(letters.length - 1) / 2) * LETTER_WIDTH;
    for (const [index, letter] of letters.entries()) {
      const letterLayout = text(letter, { ...LETTER_STYLE, at: [firstX + index * LETTER_WIDTH, 60] });
      const letterNode = buildNode(letterLayout, letter, this.letters);

      // Each letter starts large and invisible, and shrinks as it falls onto the table.
      letterNode.setScale(2);
      letterNode.opacity = 0;
      tween(letterNode)
        .delay(index * LETTER_DELAY)
        .to(0.2, { scale: 1, opacity: 255 }, { ease: 'quadIn' })
        .start();
    }

    // The last letter starts one delay before this wait ends and falls for 0.2 seconds, so the
    // thunder comes as it lands: after 0.8 seconds for four letters. This holds only while the
    // fall takes as long as `LETTER_DELAY`.
    await this.wait(letters.length * LETTER_DELAY);
    hub.AudioHelper.Self?.playClip(THUNDER_SOUND);
    await this.wait(READING_TIME);
    this.hide();
  }
}

export const fallingWords = (words: string): typeof FallingWords =>
  class extends FallingWords {
    /**
     * The right-hand `words` is the parameter. The field is set after the base constructor has
     * run, which would still see the empty text.
     */
    protected override readonly words = words;
  };
