import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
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

export const tianjin = ({ data: Data = mjDataBase, ...options }: MahjongOptions = {}) =>
  mahjong({
    voice: tianjmjHuSound,
    data: class extends Data {
      override readonly wildMark = 'hun';
    },
    ...options,
  });

/** The banker may stay, the others raise, and only the own draw wins. */
export default tianjin({ details: 'UiGameResult' });
