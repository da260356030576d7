import { meld } from '../../table/board/changes.ts';
import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { Step } from '../../table/client/steps.ts';
import { showMeld } from '../../table/client/turns.ts';
import { type MahjongOptions, mahjongTable } from '../../table/mahjong.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { WIN_CLIPS } from './winNames.ts';

/** Announces all patterns of a winning hand in one phrase. */
class tianjmjHuSound extends MjSoundBase {
  override readonly words = Object.fromEntries(Object.entries(WIN_CLIPS).map(([text, number]) => [number, text]));

  override playHutypeSound(site: Seat, text: string): void {
    const number = WIN_CLIPS[text.split(':')[0]!];
    // Voices that players can buy don't have these phrases.
    if (number) void this.speak(site, number, false);
  }
}

const KONG = { sign: 'gang', voice: 53 };

/** A group of tiles that counts as a kong by the regional rules. */
export const kong = (code: number): Step<mjClientBase> => ({
  change: meld(code),
  play: showMeld(code),
  holdSeconds: 2,
});

export const tianjin = ({ data: Data = mjDataBase, steps, calls, ...options }: MahjongOptions = {}) =>
  mahjongTable({
    voice: tianjmjHuSound,
    data: class extends Data {
      override readonly wildMark = 'hun';
    },
    steps: { 251: kong(251), 252: kong(252), ...steps },
    calls: { 251: KONG, 252: KONG, ...calls },
    ...options,
  });

/**
 * The basic table of this region: the banker may stay, the others may raise, and players only win on tiles that they
 * draw themselves.
 */
export default tianjin({ details: 'UiGameResult' });
