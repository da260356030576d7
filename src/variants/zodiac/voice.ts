import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { numbersOf, type WinKinds } from '../../table/flow/winKinds.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { starNameOf } from './faces.ts';

/** Names of hands are numbered behind everything else that is said at a table. */
const FIRST = 600;
export const TREASURE_WORD = 599;
const WIN = 500;

/** Says what somebody has won with, or only that he has won. */
export function voiceFor(kinds: WinKinds): typeof xuezddMjSoundBase {
  const named: WinKinds = { 0: { name: '封顶' }, ...kinds };
  return class extends xuezddMjSoundBase {
    override readonly words = {
      [TREASURE_WORD]: '宝牌',
      ...Object.fromEntries(Object.entries(named).map(([id, kind]) => [FIRST + Number(id), kind?.name])),
    };

    /** A tile is called what it reads. */
    override wordFor(number: number): string | undefined {
      return starNameOf(number) ?? super.wordFor(number);
    }

    override playHutypeSound(site: Seat, text: string): void {
      const [id] = numbersOf([text], named);
      void this.speak(site, id === undefined ? WIN : FIRST + id);
    }
  };
}
