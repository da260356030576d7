import { globalData } from '../../core/state/GlobalData.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { type Board, emptyBoard } from '../../table/board/Board.ts';
import { mjTools } from '../../table/mjTools.ts';
import { defineHandlers, type Handlers, type MessageOf } from '../../table/protocol/TableMessages.ts';
import { emptyMarket, insert, type Market, type MarketTile } from './Market.ts';
import { messages } from './messages.ts';

/**
 * State of a running game. There is no common table with tiles, only the player's own market and the status of the
 * other players.
 */
export interface MarketBoard extends Board {
  market: Market;
  /** The player's hand right after four tiles were merged, without the new tile that the player gets for that. */
  handAfterMerge: readonly MarketTile[];
  round: number;
  rounds: number;
  /** Server time at which the round ends, in milliseconds. */
  endsAt: number;
  ready: boolean[];
  /** Players who have run out of coins, and so no longer take part. */
  out: boolean[];
  /** The name and value of the player's hand, and whether it can win. */
  worth: Pick<MessageOf<typeof messages.HAND_STATE>, 'score' | 'huName' | 'canHu' | 'score_1'> | null;
  advice: MessageOf<typeof messages.RECOMMENDED_HANDS> | null;
  result: MessageOf<typeof messages.ROUND_RESULT> | null;
}

export const emptyMarketBoard = (): MarketBoard => ({
  ...emptyBoard(4),
  market: emptyMarket(),
  handAfterMerge: [],
  round: 0,
  rounds: 0,
  endsAt: 0,
  ready: [],
  out: [],
  worth: null,
  advice: null,
  result: null,
});

/** Whether a player has run out of coins. Not every server repeats this for players who gave up in an earlier round. */
export const isBroke = ({ out }: MarketBoard, { user_id, is_kick }: HandScores['players'][number]): boolean =>
  is_kick === 1 || !!out[mjTools.getUidToSiteInGame(user_id)];

/**
 * Converts the tiles of a message. Reuses the objects of tiles that are already there, so that their pictures don't
 * change.
 */
function toMarketTiles(
  sentTiles: readonly { paiVal: number; paiFlag: number }[],
  previousTiles: readonly MarketTile[] = [],
): MarketTile[] {
  const reusableTiles = [...previousTiles];

  return sentTiles.map(({ paiVal: value, paiFlag: flag }) => {
    const index = reusableTiles.findIndex((tile) => tile.value === value && tile.flag === flag);
    if (index < 0) return { value, flag };

    const [reusedTile] = reusableTiles.splice(index, 1);
    return reusedTile!;
  });
}

/** Takes the last tile that is equal to this one out of the hand. Returns undefined if there is none. */
function takeTile(hand: MarketTile[], { value, flag }: MarketTile): MarketTile | undefined {
  const index = hand.findLastIndex((tile) => tile.value === value && tile.flag === flag);
  return index < 0 ? undefined : hand.splice(index, 1)[0];
}

/** Leaves out the empty places with which some servers fill up a hand. */
export const withoutEmptyPlaces = <SentTile extends { paiVal: number }>(sentTiles: readonly SentTile[]): SentTile[] =>
  sentTiles.filter(({ paiVal }) => paiVal > 0);

/** Text that is the same for equal hands, regardless of the order of their tiles. */
const handKey = (hand: readonly MarketTile[]): string =>
  hand
    .map(({ value, flag }) => `${value}/${flag}`)
    .sort()
    .join();

const endTimeAfter = (seconds: number) => globalData.getServerTime() + 1000 * seconds;

/** Stores the player's hand and what it is worth. */
function setHand(
  board: MarketBoard,
  { pSite, cardInfo, score, huName, canHu, score_1 }: MessageOf<typeof messages.HAND_STATE>,
): void {
  if (pSite !== globalData.mySite) return;
  board.market.hand = toMarketTiles(withoutEmptyPlaces(cardInfo), board.market.hand);
  board.worth = { score, huName, canHu, score_1 };
}

/**
 * Adds the new tile that the player gets for a merge. Other tiles may have to move from the hand to the boxes to make
 * room for it.
 */
function addTileForMerge(
  { market: { hand, boxes }, handAfterMerge }: MarketBoard,
  { paiVal, paiFlag, type, toIndex, moveToBagTab: movedTiles }: MessageOf<typeof messages.MERGED_TILE>,
): void {
  const newTile = { value: paiVal, flag: paiFlag };
  const isForBox = type === 0;
  if (isForBox) boxes[toIndex] = newTile;

  // If the server has sent the whole hand since the merge, the hand already includes these changes.
  const isHandUpToDate = handKey(hand) !== handKey(handAfterMerge);
  if (isHandUpToDate) {
    for (const { paiVal: value, paiFlag: flag, toIndex: box } of movedTiles) boxes[box] = { value, flag };
    return;
  }

  if (!isForBox) insert(hand, newTile);
  for (const { paiVal: value, paiFlag: flag, toIndex: box } of movedTiles) {
    const movedTile = { value, flag };
    // Moves the same object from the hand to the box, so that its picture moves as well.
    boxes[box] = takeTile(hand, movedTile) ?? movedTile;
  }
}

/** How the server's messages change the board. */
export const changes: Handlers<MarketBoard> = defineHandlers(messages, {
  ROUND_START(board, { round, time, maxRound }) {
    board.round = round;
    board.rounds = maxRound;
    board.endsAt = endTimeAfter(time);
    board.ready = [];
    board.result = null;

    // Some servers don't send at the start of a round that players are no longer ready. Players who have run out of
    // coins always count as ready.
    board.market.isReady = !!board.out[globalData.mySite];
  },
  ROUND_RESULT(board, result) {
    board.result = result;
  },
  RECOMMENDED_HANDS(board, advice) {
    board.advice = advice;
  },
  SHOP({ market }, { cardInfo, shopLock }) {
    market.shop = toMarketTiles(cardInfo, market.shop);
    market.isLocked = shopLock === 1;
  },
  BAG({ market }, { paiInfo }) {
    market.boxes = toMarketTiles(paiInfo, market.boxes);
  },
  CRYSTALS({ market }, { count }) {
    market.crystals = count;
  },
  HAND_STATE: setHand,
  READY_STATE(board, { pSite, readyState }) {
    board.ready[pSite] = readyState > 0;
    if (pSite === globalData.mySite) board.market.isReady = readyState > 0;
  },
  GRANTED_TILES: setHand,
  MERGED_TILE: addTileForMerge,
  /**
   * Restores the round and the player's hand after a reconnect. The shop, the boxes and the crystals arrive in other
   * messages.
   */
  OPT_RECONECT(board, message) {
    board.round = message.now_round;
    board.rounds = message.max_round;
    board.endsAt = endTimeAfter(message.time);

    const { typeScore: score, huName, canHu, score_1 } = message;
    board.worth = { score, huName, canHu, score_1 };
    board.market.hand = toMarketTiles(withoutEmptyPlaces(message.handInfos));
    board.market.groups = toMarketTiles(message.aGangInfos);
  },
});
