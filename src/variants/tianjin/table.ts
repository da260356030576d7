import { meld } from '../../table/board/changes.ts';
import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { Step } from '../../table/client/steps.ts';
import { claim } from '../../table/client/turns.ts';
import { type MahjongOptions, mahjong } from '../../table/mahjong.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { WIN_CLIPS } from './winNames.ts';

/** Says what a hand has won with, in one phrase. */
class tianjmjHuSound extends MjSoundBase {
  override readonly words = Object.fromEntries(Object.entries(WIN_CLIPS).map(([text, number]) => [number, text]));

  override playHutypeSound(site: Seat, text: string): void {
    const number = WIN_CLIPS[text.split(':')[0]!];
    // No bought voice has these words.
    if (number) void this.speak(site, number, false);
  }
}

const KONG = { sign: 'gang', voice: 53 };

/** A group that is a kong by the region's rules. */
export const kong = (code: number): Step<mjClientBase> => ({ change: meld(code), play: claim(code), hold: 2 });

export const tianjin = ({ data: Data = mjDataBase, steps, calls, ...options }: MahjongOptions = {}) =>
  mahjong({
    voice: tianjmjHuSound,
    data: class extends Data {
      override readonly wildMark = 'hun';
    },
    steps: { 251: kong(251), 252: kong(252), ...steps },
    calls: { 251: KONG, 252: KONG, ...calls },
    ...options,
  });

/** The banker may stay, the others raise, and only the own draw wins. */
export default tianjin({ details: 'UiGameResult' });
