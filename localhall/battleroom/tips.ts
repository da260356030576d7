import { cardOf } from '../../src/battleroom/net/cards.ts';
import { KONG_TYPES, MOVE, MOVE_BY_CODE } from '../../src/battleroom/net/moves.ts';
import type { BattleDraft } from '../../src/battleroom/net/schema.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Choice } from '../mahjong/Hand.ts';

const { OPT_CHU_PAI, OPT_PENG } = Opt_Enum_MJ;

/** Moves that a player can make, in the format of the battle rooms. */
export type Tips = NonNullable<BattleDraft<'S2c_Tip'>['tip']>;

const isDiscard = ({ code }: Choice) => code === OPT_CHU_PAI;
const isKong = ({ code }: Choice) => !!KONG_TYPES[code];

/** Lists the player's possible moves in the format of the battle rooms: discarding first, and kongs last. */
export function tipsFor(seat: Seat, choices: readonly Choice[]): Tips {
  const tips: Tips[number][] = [];

  // Discarding is one entry, no matter how many tiles can be discarded.
  if (choices.some(isDiscard)) tips.push({ op: MOVE.discard });

  const otherMoves = choices.filter((choice) => !isDiscard(choice) && !isKong(choice));
  for (const { code, tiles } of otherMoves) {
    const op = MOVE_BY_CODE[code];
    if (!op) continue;
    const card = cardOf(tiles[0] ?? 0, seat);
    tips.push(code === OPT_PENG ? { op, args: { peng: { card1: card, card2: card } } } : { op });
  }

  // All kongs are listed in one entry, too.
  const kongs = choices.filter(isKong);
  if (kongs.length) tips.push({ op: MOVE.kong, args: { gangs: kongs.map((kong) => describeKong(seat, kong)) } });

  return tips;
}

function describeKong(seat: Seat, { code, tiles }: Choice) {
  const cards = tiles.map((face) => cardOf(face, seat));
  return { card: cards.at(-1), cards: cards.slice(0, 3), type: KONG_TYPES[code] };
}
