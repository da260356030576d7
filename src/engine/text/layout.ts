import { characters, charWidth, type Face } from './measure.ts';

/** A piece of text in one font face and color. */
export interface Run {
  text: string;
  face: Face;
  /** Color of this piece; null uses the color of the whole text. */
  color: string | null;
}

interface PlacedRun extends Run {
  /** Distance from the left end of the line. */
  x: number;
  width: number;
}

export interface Line {
  parts: PlacedRun[];
  width: number;
  height: number;
}

export interface TextBlock {
  lines: Line[];
  width: number;
  height: number;
}

export const LINE_HEIGHT = 1.4;

/**
 * Characters that never start a line, characters that never end one, and characters of words and numbers, which aren't
 * broken.
 */
const CLOSING_CHARACTERS = /[，。、；：！？…—）》」』】〉〕”’,.;:!?%)\]}]/;
const OPENING_CHARACTERS = /[（《「『【〈〔“‘([{]/;
const WORD_CHARACTERS = /[\p{Script=Latin}\d.,:'%+\-/@_]/u;

/** Allows for rounding errors in sums of widths. */
const TOLERANCE = 0.01;

interface Glyph {
  char: string;
  run: Run;
  width: number;
}

/** Breaks pieces of text, called runs, into lines that are no wider than `width`. */
export function layoutText(
  runs: readonly Run[],
  width = Number.POSITIVE_INFINITY,
  lineHeight = LINE_HEIGHT,
): TextBlock {
  let line = emptyLine(runs[0], lineHeight);
  const lines = [line];
  const startLine = (run: Run) => {
    line = emptyLine(run, lineHeight);
    lines.push(line);
  };

  // An empty line takes any character, even one that is too wide for it.
  const fitsInLine = (addedWidth: number) => !line.parts.length || line.width + addedWidth <= width + TOLERANCE;

  for (const word of splitWords(runs)) {
    if (word[0]!.char === '\n') {
      startLine(word[0]!.run);
      continue;
    }

    const wordWidth = word.reduce((sum, glyph) => sum + glyph.width, 0);
    if (!fitsInLine(wordWidth)) {
      // The word moves to the next line, without the spaces before it.
      while (word[0]?.char === ' ') word.shift();
      if (word[0]) startLine(word[0].run);
    }

    for (const glyph of word) {
      // Only a word that is wider than a whole line is broken.
      if (!fitsInLine(glyph.width)) startLine(glyph.run);
      append(line, glyph, lineHeight);
    }
  }

  return blockOf(lines);
}

/** Splits a text wherever a line may be broken. A line break in the text is a word of its own. */
function splitWords(runs: readonly Run[]): Glyph[][] {
  const words: Glyph[][] = [];
  let previousChar = '\n';

  for (const run of runs) {
    for (const char of characters(run.text)) {
      if (char === '\r') continue;

      const glyph = { char, run, width: charWidth(char, run.face) };
      if (isUnbreakable(previousChar, char)) words.at(-1)!.push(glyph);
      else words.push([glyph]);
      previousChar = char;
    }
  }

  return words;
}

/** Lays out a text without wrapping; lines that are too long end with an ellipsis. */
export function cutText(runs: readonly Run[], width: number, lineHeight = LINE_HEIGHT): TextBlock {
  const unwrapped = layoutText(runs, undefined, lineHeight);
  const lines = unwrapped.lines.map((line) => {
    const isTooLong = line.width > width + TOLERANCE;
    return isTooLong ? cutLine(line, width, lineHeight) : line;
  });

  return blockOf(lines);
}

/** Lays out a text without wrapping, in smaller characters if it wouldn't fit otherwise. */
export function shrinkText(runs: readonly Run[], width: number, height: number, lineHeight = LINE_HEIGHT): TextBlock {
  const unwrapped = layoutText(runs, undefined, lineHeight);
  // The space between the lines may extend beyond the height.
  const charactersHeight = unwrapped.height / lineHeight;
  const scale = Math.min(1, width / (unwrapped.width || 1), height / (charactersHeight || 1));
  if (scale === 1) return unwrapped;

  const smallerRuns = runs.map((run) => ({
    ...run,
    face: { ...run.face, size: run.face.size * scale, spacing: run.face.spacing * scale },
  }));

  return layoutText(smallerRuns, undefined, lineHeight);
}

/** Whether a line must not be broken between these two characters. */
function isUnbreakable(previousChar: string, char: string): boolean {
  if (previousChar === '\n' || char === '\n') return false;

  // A space stays with the word after it, so that it disappears when that word starts a line.
  return (
    previousChar === ' ' ||
    CLOSING_CHARACTERS.test(char) ||
    OPENING_CHARACTERS.test(previousChar) ||
    (WORD_CHARACTERS.test(previousChar) && WORD_CHARACTERS.test(char))
  );
}

/** Shortens a line to a width, including the ellipsis at its end. */
function cutLine(line: Line, width: number, lineHeight: number): Line {
  const shortLine = emptyLine(line.parts[0], lineHeight);
  /** An ellipsis that looks like the last character that was added. */
  let lastEllipsis: Glyph | null = null;

  for (const run of line.parts) {
    const ellipsis = { char: '…', run, width: charWidth('…', run.face) };
    for (const char of characters(run.text)) {
      const glyph = { char, run, width: charWidth(char, run.face) };
      // There must still be room for the ellipsis after the character.
      const isFull = shortLine.width + glyph.width + ellipsis.width > width + TOLERANCE;
      if (isFull) {
        append(shortLine, lastEllipsis ?? ellipsis, lineHeight);
        return shortLine;
      }

      append(shortLine, glyph, lineHeight);
      lastEllipsis = ellipsis;
    }
  }

  return shortLine;
}

function emptyLine(run: Run | undefined, lineHeight: number): Line {
  return { parts: [], width: 0, height: (run?.face.size ?? 0) * lineHeight };
}

/** Adds a character at the end of a line. */
function append(line: Line, { char, run, width }: Glyph, lineHeight: number): void {
  const height = run.face.size * lineHeight;
  const lastPart = line.parts.at(-1);
  line.height = lastPart ? Math.max(line.height, height) : height;

  // Characters that look the same are painted together.
  const continuesPart = lastPart && lastPart.face === run.face && lastPart.color === run.color;
  if (continuesPart) {
    lastPart.text += char;
    lastPart.width += width;
  } else {
    line.parts.push({ text: char, face: run.face, color: run.color, x: line.width, width });
  }

  line.width += width;
}

/** Combines lines to a text, and computes its size. */
function blockOf(lines: Line[]): TextBlock {
  return {
    lines,
    width: Math.max(...lines.map((line) => line.width)),
    height: lines.reduce((sum, line) => sum + line.height, 0),
  };
}
