/*
 * Tests how messages change the board, how a reconnecting player's board is rebuilt from a
 * snapshot, and how hands are sorted and revealed. The largest test plays whole random hands:
 * `Play` sends each message to two boards, once complete and once as seat `ME` would receive it.
 * After each step, the board restored from a snapshot of the complete one has to equal the one
 * that the player has built up message by message. The other tests build small boards by hand and
 * check single rules, such as several winners on one discard or the choice of the pung that
 * becomes a kong.
 */
import { expect, test } from 'vitest';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import { type Board, COVERED_FLAG, emptyBoard, handOf, mayDiscard, type SeatTiles, type Tile } from './Board.ts';
import { changes, revealHands } from './changes.ts';
import { isRepeated } from './isRepeated.ts';
import { tiles, tileValues } from './notation.ts';
import { sortHand } from './order.ts';
import { boardFromSnapshot, seatSnapshot } from './snapshot.ts';

const { OPT_CHU_PAI, OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
/**
 * The seat whose view the client's board holds. It isn't the banker's seat 0, so the banker's
 * extra tile is among the hidden ones.
 */
const ME = 1;
const handOrder = { sortTiles: ({ hand }: SeatTiles) => sortHand(hand) };
/** A hand without tiles, as the message that reveals all hands contains it. */
const HAND = { pSite: 1, handNum: 0, paiArr: [], lpaiVal: 0, lpaiflg: 0, angNum: 0, angArr: [] };

/** A tile as messages contain it. */
const sentTile = (value: number, owner: Seat, flag = 0) => ({ paiVal: value, paiflg: flag, paiOwner: owner });

/**
 * Plays random legal moves that are the same in every run. The server's board knows every tile, the client's board only
 * those that its player can see.
 */
class Play {
  readonly server = emptyBoard();
  readonly client = emptyBoard();
  /**
   * The move that a snapshot reports as the latest one. The code 0 means that there is none, as
   * after the deal or a draw.
   */
  last = { operCode: 0, pSite: 0, operPaiArr: [] as { paiVal: number; paiflg: number }[] };
  /** The last message as the player received it. */
  seen: any = {};
  /**
   * Must not start at 0, because every following number would then be 0 as well.
   */
  private seed: number;
  private wall: number[];

  constructor(seed: number) {
    this.seed = seed;
    const all = tileValues('123456789万 123456789条 123456789筒 东南西北中发白');
    // Four copies of 34 values make 136 tiles. The comparison returns -1, 0 or 1 at random, which
    // mixes them. It uses the seed, so the seed has to be set before.
    this.wall = [...all, ...all, ...all, ...all].sort(() => this.random(3) - 1);

    // Each player gets 13 tiles. The banker, at seat 0, gets one more.
    const owners = Array.from({ length: 53 }, (_, index) => (index === 52 ? 0 : index % 4));
    this.send(common.OPT_FA_PAI, { zhuangSite: 0, paiArr: owners.map((owner) => this.takeFromWall(owner)) });
  }

  /** Returns a random number below `end`. */
  random(end: number): number {
    // The product stays below 2^53, so the arithmetic is exact. Seed 1 becomes 48271, and
    // `random(3)` then returns 1.
    this.seed = (this.seed * 48271) % 2147483647;
    return this.seed % end;
  }

  /** Changes both boards by a message. The client gets it without the values of the other players' hidden tiles. */
  private send(id: number, message: any): void {
    // The copy keeps the values intact for the server's board when they are erased below.
    const received = structuredClone(message);
    const hidesTiles = id === common.OPT_FA_PAI || id === common.OPT_MO_PAI || id === OPT_AGANG;
    for (const tile of received.paiArr) {
      // Drawn tiles are sent without an owner; they belong to the player who draws.
      const owner = tile.paiOwner ?? received.pSite;
      if (hidesTiles && owner !== ME) tile.paiVal = 0;
    }

    // Both versions are encoded and decoded, so the changes work on what is left of a message
    // after its transfer.
    changes[id]!(this.server, common.DecodeMsg(id, common.encode(id, message)));
    changes[id]!(this.client, common.DecodeMsg(id, common.encode(id, received)));

    this.seen = received;
    // Only the first tile of a move is kept. A draw clears the move, because there is nothing to
    // repeat after it.
    if (id >= OPT_CHU_PAI) this.last = { operCode: id, pSite: message.pSite, operPaiArr: [message.paiArr[0]] };
    else if (id === common.OPT_MO_PAI) this.last = { operCode: 0, pSite: 0, operPaiArr: [] };
  }

  /** Plays one step of the player at `site`. Returns the next player's seat, or null if the wall is empty. */
  step(site: Seat): Seat | null {
    // The changes alter this object in place, so `seat` is still current after the draw below.
    const seat = this.server.seats[site]!;
    // The banker after the deal, or a player who has just made a pung, already has a tile to
    // discard and doesn't draw.
    if (!mayDiscard(seat)) {
      if (!this.wall.length) return null;
      this.send(common.OPT_MO_PAI, { pSite: site, paiArr: [this.takeFromWall()] });
    }

    const hasMadeKong = this.makeKong(site);
    // A concealed kong leaves 10 of 14 tiles. As 10 % 3 is 1, the same player draws a replacement
    // in the next step.
    if (hasMadeKong) return site;

    // Sorting makes the choice depend on which tiles are held, not on how they are arranged.
    const discard = sortHand(handOf(seat))[this.random(handOf(seat).length)]!;
    this.send(common.OPT_CHU_PAI, { pSite: site, paiArr: [sentTile(discard.value, site)] });

    // After a pung, 11 of 13 tiles remain and the claimer discards at once. After a kong, 10
    // remain and they draw first.
    return this.claimDiscard(discard.value, site) ?? (site + 1) % 4;
  }

  /** Makes a kong from the player's own tiles, if they have one. Returns whether they had. */
  private makeKong(site: Seat): boolean {
    const seat = this.server.seats[site]!;
    const countInHand = (value: number) => handOf(seat).filter((tile) => tile.value === value).length;

    const quad = handOf(seat).find(({ value }) => countInHand(value) === 4);
    if (quad) {
      this.send(OPT_AGANG, { pSite: site, paiArr: Array(4).fill(sentTile(quad.value, site, COVERED_FLAG)) });
      return true;
    }

    // A pung that has been extended has the code `OPT_BGANG`, so it can't be found here again.
    const pung = seat.melds.find(({ code, tiles }) => code === OPT_PENG && countInHand(tiles[0]!.value) > 0);
    if (!pung) return false;

    // These are only the three tiles of the pung, but all are equal: `addToPung` finds the pung by
    // the first and takes a tile like the last from the hand.
    this.send(OPT_BGANG, { pSite: site, paiArr: pung.tiles.map(({ value }) => sentTile(value, site)) });
    return true;
  }

  /** Lets the first player with at least two equal tiles claim a discard. Returns their seat, or null if nobody can. */
  private claimDiscard(value: number, giver: Seat): Seat | null {
    // With four copies of each tile, only three remain besides the discard, so at most one player
    // can hold two of them.
    for (const offset of [1, 2, 3]) {
      const site = (giver + offset) % 4;
      const equalTiles = handOf(this.server.seats[site]!).filter((tile) => tile.value === value);
      if (equalTiles.length < 2) continue;

      const id = equalTiles.length > 2 ? OPT_MGANG : OPT_PENG;
      const ownTiles = equalTiles.map(() => sentTile(value, site));
      // The owner decides where `addMeld` takes each tile from: the player's own from the hand,
      // the giver's from the discards.
      this.send(id, { pSite: site, paiArr: [...ownTiles, sentTile(value, giver)] });
      return site;
    }

    return null;
  }

  private takeFromWall(owner?: Seat) {
    // `pop` runs before the length is read, so the first of 136 tiles gets the index 135 and no
    // index occurs twice.
    return { paiVal: this.wall.pop(), paiIndex: this.wall.length, paiflg: 0, paiOwner: owner };
  }

  /** Returns the board that a player receives if they reconnect now. */
  snapshot(): Board {
    // The snapshot is made from the complete board, so `seatSnapshot` has to hide what `ME` can't
    // see.
    const playerData = this.server.seats.map((seat, at) => seatSnapshot(seat, at, ME));
    // No message in these hands reports the size of the wall, so the client's board still has -1,
    // too.
    const message = { ...this.last, playerData, pai_leavenum: -1 };
    return boardFromSnapshot(common.DecodeMsg(common.OPT_RECONECT, common.encode(common.OPT_RECONECT, message))!);
  }
}

/** Returns the board with the tiles of each hand sorted, so that their order doesn't matter in comparisons. */
function withoutOrder(board: Board): unknown {
  // The drawn tile is still compared separately from the hand, so a tile in the wrong one of the
  // two is noticed.
  const sorted = (list: Tile[]) => sortHand(list).map(({ value, flag, facing }) => [value, flag, facing]);
  return {
    ...board,
    seats: board.seats.map((seat) => ({ ...seat, hand: sorted(seat.hand), drawn: sorted(seat.drawn) })),
  };
}

test('a player who reconnects after any message finds the table unchanged', () => {
  const reported = new Set<number>();
  for (let seed = 1; seed <= 40; seed++) {
    const play = new Play(seed);
    // The first check comes right after the deal, before any step. Seat 0 is falsy, hence the
    // comparison with null.
    for (let at: Seat | null = 0; at !== null; at = play.step(at)) {
      reported.add(play.last.operCode);
      expect(withoutOrder(play.snapshot()), `hand ${seed}`).toEqual(withoutOrder(play.client));
      const count = (board: Board) => board.seats.map((seat) => handOf(seat).length);
      // Hidden tiles have to be counted correctly as well, although the client doesn't know their
      // values.
      expect(count(play.client)).toEqual(count(play.server));
      // After a reconnect, some servers send the last move again.
      const { operCode } = play.last;
      const repeated = { ...play.seen, flgReconn: 1 };
      if (operCode) expect(isRepeated(play.snapshot(), operCode, repeated), `${operCode} in hand ${seed}`).toBe(true);
    }
  }

  // Makes sure that the random hands have covered each kind of move that `Play` can make. The 0
  // comes from the deal.
  expect([...reported].sort()).toEqual([0, OPT_CHU_PAI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG]);
});

test.each([
  ['stays hidden in their turn, even if the server sends it', 2, { value: 0, flag: 0 }],
  ['lies face up if they have won with it and the others play on', 3, { value: 12, flag: 0, facing: 'up' }],
])('after a reconnect, the last tile drawn by another player %s', (_, chupaiSite, tile) => {
  // Only seat 2 has a fourteenth tile, sent with the value 12. Whether it is shown depends on
  // whose turn `chupaiSite` says it is.
  const playerData = [13, 13, 14, 13].map((handNum, pSite) => ({ pSite, handNum, lpaiVal: pSite === 2 ? 12 : 0 }));
  const message = common.encode(common.OPT_RECONECT, { chupaiSite, playerData });
  expect(boardFromSnapshot(common.DecodeMsg(common.OPT_RECONECT, message)!).seats[2]!.drawn).toEqual([tile]);
});

test('a discard that a player wins with leaves the row of discards, and a second winner gets a copy of it', () => {
  const board = emptyBoard();
  for (const seat of board.seats) seat.hand = tiles('???? ???? ???? ?');

  const reported = { paiVal: 25, paiflg: 0, paiOwner: 0 };
  const message = (pSite: Seat) => ({ pSite, paiNum: 1, paiArr: [reported], flgReconn: 0 });

  // The discarder needs a fourteenth tile. All are hidden, so the discard turns one of them into
  // 25.
  board.seats[0]!.hand.push(...tiles('?'));
  changes[common.OPT_CHU_PAI]!(board, message(0));
  changes[common.OPT_HU]!(board, message(2));
  // The tile is still in `latest` but no longer in any row of seat 0, so `claimTile` returns a
  // copy.
  changes[common.OPT_HU]!(board, message(3));
  expect(board.seats.map(({ discards, drawn }) => [discards.length, drawn.map(({ value }) => value)])).toEqual([
    [0, []],
    [0, []],
    [0, [25]],
    [0, [25]],
  ]);
});

test.each([
  ['with', '西 123万 西'],
  ['without', '西 123万'],
])(
  'when hands are laid down, a message %s the winning tile reveals their hidden tiles and covered kongs',
  (_, hand) => {
    // Four tiles are hidden and the winning 3 is known. If five values are sent, one 3 is removed
    // as already known; if four are sent, all of them go to the hidden tiles.
    const board = emptyBoard(2);
    board.seats[1]!.hand = tiles('??? ?');
    board.seats[1]!.drawn = [{ value: 3, flag: 0, facing: 'up' }];
    board.seats[1]!.melds = [{ code: OPT_AGANG, tiles: tiles('????').map((tile) => ({ ...tile, flag: 10 })) }];

    const reported = (text: string) => tileValues(text).map((paiVal) => ({ paiVal, paiflg: 0 }));
    const angArr = reported('中').map((tile) => ({ ...tile, paiflg: 10 }));
    revealHands(board, { players: [{ ...HAND, paiArr: reported(hand), lpaiVal: 3, angArr }] }, handOrder);

    const [, seat] = board.seats;
    expect(sortHand(handOf(seat!)).map(({ value }) => value)).toEqual([3, 3, 23, 22, 21]);
    expect(handOf(seat!).every(({ facing }) => facing === 'up')).toBe(true);
    // Only the fourth tile of the kong is revealed, and it loses the flag 10 with which it was
    // sent.
    expect(seat!.melds[0]!.tiles.map(({ value, flag }) => [value, flag])).toEqual([
      [0, 10],
      [0, 10],
      [0, 10],
      [5, 0],
    ]);
  },
);

test('when a hand is laid down, the tile that its player has just drawn still lies apart from the others', () => {
  const board = emptyBoard();
  const seat = board.seats[1]!;
  Object.assign(seat, { hand: tiles('????'), drawn: tiles('?') });

  const paiArr = tileValues('3万 9条 中 1筒 5万').map((paiVal) => ({ paiVal, paiflg: 0 }));
  const [lpaiVal] = tileValues('5万');
  // The drawn tile gets its value from `lpaiVal` first. That value is then left out of the five
  // sent, and the other four go to the hand.
  revealHands(board, { players: [{ ...HAND, paiArr, lpaiVal: lpaiVal! }] }, handOrder);

  const valuesOf = (row: readonly Tile[]) => row.map(({ value }) => value);
  expect(valuesOf(seat.drawn)).toEqual([lpaiVal]);
  expect(valuesOf(sortHand(seat.hand))).toEqual(tileValues('中 9条 3万 1筒'));
});

test.each([
  { hand: '19筒 5万 东中 9条 3万', sorted: '中东 9条 53万 91筒' },
  { hand: '19筒 5万 东中 9条 3万', wild: '东 5万', sorted: '中 9条 3万 91筒 5万 东' },
])('the hand $hand with the wild tiles $wild is sorted as $sorted', ({ hand, wild, sorted }) => {
  expect(sortHand(tiles(hand), wild ? tileValues(wild) : []).map(({ value }) => value)).toEqual(tileValues(sorted));
});

test('a hand is sorted in the same way before and after a reconnect, which adds flags to its wild tiles', () => {
  const [turnedUp, wild] = [tileValues('2万 中'), tileValues('3万')];
  // 2 marks the tiles turned up, 1 the wild ones and 0 the rest. The order must come from the list
  // of wild values, not from these flags.
  const flagOf = (value: number) => (turnedUp.includes(value) ? 2 : Number(wild.includes(value)));
  const dealt = tiles('中 223万 5筒');
  const restored = dealt.map((tile) => ({ ...tile, flag: flagOf(tile.value) }));
  const valuesOf = (hand: Tile[]) => sortHand(hand, [...turnedUp, ...wild]).map(({ value }) => value);
  expect(valuesOf(restored)).toEqual(valuesOf(dealt));
});

test('a drawn tile is added to the pung, not to a chow that begins with it or a kong of the same tile', () => {
  const board = emptyBoard();
  const seat = board.seats[ME]!;

  // In games with eight copies of each tile, a player can have a kong and a pung of it.
  seat.melds = [
    { code: OPT_CHI, tiles: tiles('345条') },
    { code: OPT_AGANG, tiles: tiles('3333条') },
    { code: OPT_PENG, tiles: tiles('333条') },
  ];
  seat.hand = tiles('3条 99筒');

  const [paiVal] = tileValues('3条');
  changes[common.OPT_BGANG]!(board, { pSite: ME, paiNum: 1, paiArr: [{ paiVal, paiflg: 0, paiOwner: ME }] } as never);
  // The chow is ruled out by its code and the kong because it already has four tiles, so only the
  // pung grows.
  expect(seat.melds.map((meld) => meld.tiles.length)).toEqual([3, 4, 4]);
});
