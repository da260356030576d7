import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { numbersOf, type WinKinds } from '../../table/flow/winKinds.ts';
import type { Seat } from '../../table/protocol/seats.ts';

/** Names of hands are numbered behind everything else that is said at a table. */
const FIRST = 600;
export const TREASURE_WORD = 599;

/** Says what somebody has won with. */
export const voiceFor = (kinds: WinKinds): typeof xuezddMjSoundBase =>
  class extends xuezddMjSoundBase {
    override readonly words = {
      [TREASURE_WORD]: '宝牌',
      ...Object.fromEntries(Object.entries(kinds).map(([id, kind]) => [FIRST + Number(id), kind?.name])),
    };

    override playHutypeSound(site: Seat, text: string): void {
      const [id] = numbersOf([text], kinds);
      if (id) void this.speak(site, FIRST + id);
    }
  };
