import { CardData } from '../client/CardData.ts';
import type { Factor } from '../client/multiples.ts';
import { handFactor } from './places.ts';

/**
 * State of a Guandan table. The multiplier's factors are computed here from the bombs and the players' places, because
 * the server doesn't send them.
 */
export class GuandanData extends CardData {
  override get factors(): Factor[] {
    const { multiple, seats } = this.board;
    return [
      ['炸弹', multiple],
      ['名次', handFactor(seats.map(({ place }) => place))],
    ];
  }

  override get times(): number {
    return this.factors.reduce((product, [, times]) => product * times, 1);
  }
}
