/** A letter in the tree of banned words. Words with the same beginning share their first letters. */
class Letter {
  /** True if a banned word ends here. */
  end = false;
  /** The letters that can follow in a banned word. */
  readonly next = new Map<string, Letter>();
}

/** Web addresses are masked, too, because in names and messages they are used for advertising. */
const REGEX = /(?:https?:\/\/|www\.)[\w\-.~:/?#@!$&'()*+,;=%]+/gi;
const MASK_CHARACTER = '*';

/**
 * Masks banned words in text that players see or type. A word is only recognized in the same case and character width.
 */
export class WordFilter {
  /** The root of the tree: its `next` contains the first letter of every banned word. */
  private readonly wordsMap: Letter = new Letter();

  /** Adds banned words to those of earlier calls. */
  initMap(words: readonly string[]): void {
    for (const word of words) {
      let letter = this.wordsMap;
      for (const char of word.split('')) {
        const next = letter.next.get(char) ?? new Letter();
        letter.next.set(char, next);
        letter = next;
      }
      letter.end = true;
    }
  }

  /** Length of the longest banned word that begins at `start`, or 0. */
  getBadString(text: string, start: number): number {
    let longestLength = 0;
    let letter = this.wordsMap.next.get(text.charAt(start));
    for (let end = start + 1; letter; end++) {
      if (letter.end) longestLength = end - start;
      letter = letter.next.get(text.charAt(end));
    }

    return longestLength;
  }

  /** Masks web addresses. */
  doStringRex(text: string): string {
    return text.replace(REGEX, '*****');
  }

  /** Masks web addresses and banned words. */
  doString(text: string): string {
    const source = this.doStringRex(text);
    let masked = '';
    let index = 0;
    while (index < source.length) {
      const bannedLength = this.getBadString(source, index);
      if (bannedLength > 0) {
        masked += MASK_CHARACTER.repeat(bannedLength);
        index += bannedLength;
      } else {
        masked += source[index];
        index++;
      }
    }

    return masked;
  }

  /** Whether a text contains a web address or a banned word. */
  checkString(text: string): boolean {
    return this.doString(text) !== text;
  }
}

export const wordFilter = new WordFilter();
