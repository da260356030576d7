import { type Face, textWidth } from './measure.ts';

/** A stretch of text in one face and colour. */
export interface Run {
  text: string;
  face: Face;
  /** Null takes the colour of the whole text. */
  color: string | null;
}

export interface Placed extends Run {
  /** From the left end of its line. */
  x: number;
  width: number;
}

export interface Line {
  parts: Placed[];
  width: number;
  height: number;
}

export interface TextBlock {
  lines: Line[];
  width: number;
  height: number;
}

/** Words of letters and digits stay whole; every other character may stand alone, with the closing signs behind it. */
const PIECES = /(?:[A-Za-z0-9.,:'%+\-/@_]+|[^\n])[，。！？、；：）》」』】”’…!?;)\]]*|\n/gu;

export const LINE_HEIGHT = 1.4;

/** Breaks runs into lines that are no wider than `width`. */
export function layoutText(
  runs: readonly Run[],
  width = Number.POSITIVE_INFINITY,
  lineHeight = LINE_HEIGHT,
): TextBlock {
  const lines: Line[] = [];
  let line: Line = emptyLine(runs[0], lineHeight);
  const endLine = (next: Run | undefined) => {
    lines.push(line);
    line = emptyLine(next, lineHeight);
  };
  for (const run of runs) {
    for (const [piece] of run.text.matchAll(PIECES)) {
      if (piece === '\n') {
        endLine(run);
        continue;
      }
      for (const part of parts(piece, run.face, width)) {
        const room = textWidth(part, run.face);
        if (line.parts.length && line.width + room > width + 0.01) {
          endLine(run);
          if (part === ' ') continue;
        }
        append(line, run, part, room, lineHeight);
      }
    }
  }
  lines.push(line);
  return {
    lines,
    width: Math.max(...lines.map((each) => each.width)),
    height: lines.reduce((sum, each) => sum + each.height, 0),
  };
}

function emptyLine(run: Run | undefined, lineHeight: number): Line {
  return { parts: [], width: 0, height: (run?.face.size ?? 0) * lineHeight };
}

/** A word that is wider than a whole line breaks between any characters. */
function parts(piece: string, face: Face, width: number): Iterable<string> {
  return textWidth(piece, face) > width ? piece : [piece];
}

function append(line: Line, run: Run, text: string, width: number, lineHeight: number): void {
  const last = line.parts.at(-1);
  if (last && last.face === run.face && last.color === run.color) {
    last.text += text;
    last.width += width;
  } else {
    line.parts.push({ ...run, text, x: line.width, width });
  }
  line.width += width;
  line.height = Math.max(line.height, run.face.size * lineHeight);
}
