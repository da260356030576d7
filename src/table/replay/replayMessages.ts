import { sum } from '../../core/tools/sum.ts';
import { bloodMessages } from '../blood/messages.ts';
import { type Board, handOf, type Tile } from '../board/Board.ts';
import type { Steps } from '../client/steps.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import type { TableMessages } from '../protocol/TableMessages.ts';
import type { MoveReaders, RecordedMove, ReplayedMessage } from './moveReaders.ts';
import type { ReplayData, ReplayOper, ReplayPai } from './replayFile.ts';
import { readSentMessage } from './sentMessages.ts';

/** Value of `dqProcess` in `GIVEN_UP_SUITS` when all players have given up a suit. */
const ALL_SUITS_CHOSEN = 3;

const { OPT_CHU_PAI } = Opt_Enum_MJ;

/** Returns the scores at the end of a recorded hand. All earlier scores belong to single moves. */
export const lastScores = ({ operList }: ReplayData): ReplayOper | undefined =>
  operList.findLast(({ scores }) => scores);

/**
 * Turns a recorded hand back into the table's messages, so that the usual steps can replay it. Moves are only included
 * if their step changes the board, or if they have a reader. `tableMessages` are all messages of the game.
 */
export function replayMessages(
  data: ReplayData,
  steps: Steps,
  readers: MoveReaders = {},
  tableMessages: TableMessages<any> = common,
): ReplayedMessage[] {
  const { operList: events } = data;

  // The recording begins with the deal, which has an event for each seat.
  const firstMove = events.findIndex(({ operCode }) => operCode !== common.OPT_FA_PAI);
  const dealLength = firstMove < 0 ? events.length : firstMove;
  const deal = dealMessage(data, events.slice(0, dealLength));

  // The scores at the end of the hand are shown after the replay.
  const finalScores = lastScores(data);
  const shownEvents = events.slice(dealLength).filter((event) => event !== finalScores);
  const moves = shownEvents.flatMap((event) => {
    const sentMessage = hasTiles(event) && readSentMessage(tableMessages, event);
    if (sentMessage) return sentMessage;

    const read = readers[event.operCode];
    if (read && hasTiles(event)) return read(event);
    return messageOf(event, steps, tableMessages) ?? [];
  });

  return [deal, ...messagesBeforePlay(data), ...moves];
}

const hasTiles = (event: ReplayOper): event is RecordedMove => !!event.paiArr?.length;

/** Combines the recorded events of the deal, each of which contains the tiles of one seat, into a single message. */
function dealMessage({ zhuangSite, touzArr }: ReplayData, events: readonly ReplayOper[]): ReplayedMessage {
  const dealtTiles = events.flatMap(({ pSite: seat, paiArr: seatTiles = [] }) =>
    seatTiles.map((tile) => ({ ...tile, paiOwner: seat })),
  );
  return { id: common.OPT_FA_PAI, message: { zhuangSite, touzArr, paiArr: dealtTiles } };
}

/**
 * Returns how far each player had raised the stake before the recorded hand. Returns an empty list if nobody had. This
 * is also the case in games without raises, although their recordings contain the field.
 */
export function raisesIn({ jiaPiaoArr: raises = [] }: ReplayData): number[] {
  const hasRaises = raises.some((raise) => raise > 0);
  return hasRaises ? raises.map((raise) => Math.max(0, raise)) : [];
}

/**
 * Returns the messages about what happened between the deal and the first move: the exchange of tiles, from which
 * players could stay out, and the suits that the players gave up.
 */
function messagesBeforePlay(data: ReplayData): ReplayedMessage[] {
  const { given = [], suits = [], huanszTouzi: die = 0, playerNum } = data;
  const messages: ReplayedMessage[] = [];

  // Each player gives three tiles away. For a player who stayed out of the exchange, their values are 0.
  const tilesGivenBySeat = given.map(({ chuPai1, chuPai2, chuPai3 }) => [chuPai1, chuPai2, chuPai3]);
  const exchangingSites = [...given.keys()].filter((site) => given[site]!.chuPai1 > 0);
  if (exchangingSites.length > 1) {
    const exchange = { siteArr: exchangingSites, saiZi: die, out: tilesGivenBySeat };
    messages.push({ id: bloodMessages.HUAN_SAN_Z_ANI, message: exchange });
  }

  if (suits.length) {
    const choices = suits.map((suit) => ({ dqFlag: 1, dqValue: suit, lastPai: 0 }));
    const givenUpSuits = { dqProcess: ALL_SUITS_CHOSEN, playerNum, dqArr: choices };
    messages.push({ id: bloodMessages.GIVEN_UP_SUITS, message: givenUpSuits });
  }

  return messages;
}

const withOwner = (tile: ReplayPai) => ({ ...tile, paiOwner: tile.paifrom });

/**
 * Returns how many tiles leave the wall when a tile is turned up to determine the wild tile. Usually, only that tile
 * leaves the wall. If dice were thrown, they count off stacks of two tiles, and all of these leave the wall. Returns 0
 * for all other messages.
 */
export function countFlippedTiles({ id }: ReplayedMessage, { other_saizi: dice = [] }: ReplayData): number {
  if (id !== common.OPT_FAN_LAIZI) return 0;
  const skippedStacks = sum(dice);
  return Math.max(1, 2 * skippedStacks);
}

/** Returns the tiles in front of all players. */
export function tilesInPlay({ seats }: Board): Tile[] {
  const rows = seats.flatMap((seat) => [
    handOf(seat),
    seat.discards,
    ...Object.values(seat.rows),
    ...seat.melds.map(({ tiles }) => tiles),
  ]);

  return rows.flat();
}

/** Converts a recorded event to a message of the table. Returns null for moves that don't change the board. */
function messageOf(oper: ReplayOper, steps: Steps, tableMessages: TableMessages<any>): ReplayedMessage | null {
  const { operCode: id, pSite, paiArr: tiles = [], operlist, scores } = oper;

  // `operlist` contains the moves that were offered to a player, or those that the players have chosen.
  if (operlist) return { id, message: { pSite, operlist } };
  if (scores) return { id, message: { scores } };
  if (id === common.OPT_FAN_LAIZI) return wildFlipMessage(tiles);

  const move = { pSite, paiNum: tiles.length, paiArr: tiles.map(withOwner) };

  // The last tile of the wall (海底) is drawn like any other.
  const isDraw = id === common.OPT_MO_PAI || id === common.OPT_HAIDI_LAO;
  if (isDraw) return { id: common.OPT_MO_PAI, message: { ...move, showAni: 0 } };

  // A message with other fields can't be restored from tiles alone.
  const consistsOfTiles = 'paiArr' in (tableMessages.layoutOf(id) ?? {});
  const isMoveWithTiles = id >= OPT_CHU_PAI && tiles.length > 0 && consistsOfTiles;
  const changesBoard = isMoveWithTiles && !!steps[id]?.change;
  return changesBoard ? { id, message: { ...move, flgReconn: 0 } } : null;
}

/** Returns the message about the tile that was turned up to determine the wild tile. */
function wildFlipMessage(tiles: readonly ReplayPai[]): ReplayedMessage {
  // If the recording contains only one tile, the tile that was turned up is wild itself.
  const [flippedTile, wildTile = flippedTile] = tiles;
  const message = { laizp: flippedTile?.paiVal ?? 0, laiz: wildTile?.paiVal ?? 0, paiArr: tiles };
  return { id: common.OPT_FAN_LAIZI, message };
}
