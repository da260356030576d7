import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { type WinKinds, winKindIds } from '../../table/flow/winKinds.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { starNameOf } from './faces.ts';

/** The clip numbers of patterns start here, after those of everything else that is said at a table. */
const FIRST_PATTERN_CLIP = 600;
export const TREASURE_WORD = 599;
const WIN_CLIP = 500;

/** Returns a voice that announces the pattern of a win, or just the win if the pattern has no name. */
export function voiceFor(kinds: WinKinds): typeof xuezddMjSoundBase {
  const namedKinds: WinKinds = { 0: { name: '封顶' }, ...kinds };
  const clipOfPattern = (id: number) => FIRST_PATTERN_CLIP + id;

  const clipTexts: Record<number, string | undefined> = { [TREASURE_WORD]: '宝牌' };
  for (const [id, kind] of Object.entries(namedKinds)) clipTexts[clipOfPattern(Number(id))] = kind?.name;

  return class extends xuezddMjSoundBase {
    override readonly words = clipTexts;

    /** Returns the word for a tile, which depends on the picture on its face. */
    override wordFor(number: number): string | undefined {
      return starNameOf(number) ?? super.wordFor(number);
    }

    override playHutypeSound(site: Seat, text: string): void {
      const [id] = winKindIds([text], namedKinds);
      const isNamed = id !== undefined;
      void this.speak(site, isNamed ? clipOfPattern(id) : WIN_CLIP);
    }
  };
}
