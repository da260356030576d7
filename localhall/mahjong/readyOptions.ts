import { COPIED_FLAG, COVERED_FLAG, handOf, mayDiscard } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { withoutTile } from '../../src/table/rules/hand.ts';
import type { Hand } from './Hand.ts';

/**
 * How many tiles of each value the player can see: in their own hand (`values`), in their own melds, and open on the
 * table. Other players' concealed kongs are hidden.
 */
export function seenFrom(
  { board, turnedUpValues, copiedTiles }: Hand,
  seat: Seat,
  values: readonly number[],
): Uint8Array {
  const visibleTiles = board.seats.flatMap((other, otherSeat) => {
    // Rows such as flowers, and tiles on which a player has won. Copies of such a tile, for further winners, don't count.
    const rowTiles = Object.values(other.rows).flat();
    const laidAside = rowTiles.filter(({ flag }) => flag !== COPIED_FLAG);
    const melded = other.melds.flatMap(({ tiles }) => tiles);
    if (otherSeat === seat) return [...other.discards, ...laidAside, ...melded];

    const openTiles = handOf(other).filter((tile) => tile.facing === 'up' && !copiedTiles.has(tile));
    const openAside = [...laidAside, ...melded].filter(({ flag }) => flag !== COVERED_FLAG);
    return [...other.discards, ...openAside, ...openTiles];
  });

  return countsOf([...values, ...turnedUpValues, ...visibleTiles.map(({ value }) => value)]);
}

/**
 * Returns the tiles that the hand would wait for after each possible discard `chuPai`. If the player can't discard now,
 * `chuPai` is 0, and the tiles are those that the hand already waits for. `leavenum` is the number of tiles of this
 * value that `seenFrom` doesn't count.
 */
export function readyOptions(hand: Hand, seat: Seat) {
  const { board, openChoices } = hand;
  const seatTiles = board.seats[seat]!;
  // Undefined if the player isn't being asked for a move.
  const offeredDiscards = openChoices
    .get(seat)
    ?.filter(({ code }) => code === Opt_Enum_MJ.OPT_CHU_PAI)
    .map(({ tiles }) => tiles[0]);

  const isDiscarding = mayDiscard(seatTiles) && offeredDiscards?.length !== 0;
  // A tile that was just drawn only counts if the player can discard one now.
  const values = (isDiscarding ? handOf(seatTiles) : seatTiles.hand).map(({ value }) => value);

  const seenCounts = seenFrom(hand, seat, values);
  const describeWaits = (heldValues: readonly number[], worthOf: (winningHand: number[]) => { times: number }) =>
    hand.waitsOf(seat, heldValues).map((paiVal) => ({
      paiVal,
      leavenum: hand.copiesOf(paiVal) - seenCounts[paiVal]!,
      paiflg: Number(board.wild.includes(paiVal)),
      paiBeiShu: worthOf([...heldValues, paiVal]).times,
    }));

  if (!isDiscarding) {
    const paiArr = describeWaits(values, (winningHand) => hand.worthOf(seat, winningHand));
    return paiArr.length ? [{ chuPai: 0, paiArr }] : [];
  }

  const canDiscard = (value: number) => !offeredDiscards || offeredDiscards.includes(value);
  const discards = [...new Set(values)].filter(canDiscard);
  const options = discards.map((chuPai) => {
    const worthOf = (winningHand: number[]) => hand.worthAfterDiscard(seat, winningHand, chuPai);
    return { chuPai, paiArr: describeWaits(withoutTile(values, chuPai), worthOf) };
  });
  return options.filter(({ paiArr }) => paiArr.length > 0);
}
