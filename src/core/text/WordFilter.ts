class Letter {
  /** True if a banned word ends here. */
  end = false;
  readonly next = new Map<string, Letter>();
}

/** Web addresses are masked, too, because in names and messages they are used for advertising. */
const REGEX = /(?:https?:\/\/|www\.)[\w\-.~:/?#@!$&'()*+,;=%]+/gi;
const MASK_CHARACTER = '*';

/**
 * Masks banned words in text that players see or type. A word is only recognized in the same case and character width.
 */
export class WordFilter {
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
    let length = 0;
    let letter = this.wordsMap.next.get(text.charAt(start));
    for (let index = start + 1; letter; index++) {
      if (letter.end) length = index - start;
      letter = letter.next.get(text.charAt(index));
    }

    return length;
  }

  doStringRex(text: string): string {
    return text.replace(REGEX, '*****');
  }

  doString(text: string): string {
    const source = this.doStringRex(text);
    let masked = '';
    for (let index = 0; index < source.length; ) {
      const length = this.getBadString(source, index);
      masked += length ? MASK_CHARACTER.repeat(length) : source[index];
      index += length || 1;
    }

    return masked;
  }

  checkString(text: string): boolean {
    return this.doString(text) !== text;
  }
}

export const wordFilter = new WordFilter();
