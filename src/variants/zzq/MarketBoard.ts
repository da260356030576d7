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
  merged: readonly MarketTile[];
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
  merged: [],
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

/** How the server's messages change the board. */
export const changes: Handlers<MarketBoard> = defineHandlers(messages, {
  ROUND_START(board: MarketBoard, { round, time, maxRound }: MessageOf<typeof messages.ROUND_START>): void {
    board.round = round;
    board.rounds = maxRound;
    board.endsAt = endTimeAfter(time);
    board.ready = [];
    board.result = null;

    // Some servers don't send at the start of a round that players are no longer ready. Players who have run out of
    // coins always count as ready.
    board.market.isReady = !!board.out[globalData.mySite];
  },
  ROUND_RESULT(board: MarketBoard, result: MessageOf<typeof messages.ROUND_RESULT>): void {
    board.result = result;
  },
  RECOMMENDED_HANDS(board: MarketBoard, advice: MessageOf<typeof messages.RECOMMENDED_HANDS>): void {
    board.advice = advice;
  },
  SHOP({ market }: MarketBoard, { cardInfo, shopLock }: MessageOf<typeof messages.SHOP>): void {
    Object.assign(market, { shop: toMarketTiles(cardInfo, market.shop), isLocked: shopLock === 1 });
  },
  BAG({ market }: MarketBoard, { paiInfo }: MessageOf<typeof messages.BAG>): void {
    market.boxes = toMarketTiles(paiInfo, market.boxes);
  },
  CRYSTALS({ market }: MarketBoard, { count }: MessageOf<typeof messages.CRYSTALS>): void {
    market.crystals = count;
  },
  HAND_STATE: setHand,
  READY_STATE(board: MarketBoard, { pSite, readyState }: MessageOf<typeof messages.READY_STATE>): void {
    board.ready[pSite] = readyState > 0;
    if (pSite === globalData.mySite) board.market.isReady = readyState > 0;
  },
  GRANTED_TILES: setHand,
  /**
   * After a merge, the player gets a new tile, and other tiles may have to move from the hand to the boxes to make
   * room. If the server has sent the whole hand before, it already includes these changes, so only the boxes are
   * updated.
   */
  MERGED_TILE(
    { market, merged: handAfterMerge }: MarketBoard,
    { paiVal, paiFlag, type, toIndex, moveToBagTab: movedTiles }: MessageOf<typeof messages.MERGED_TILE>,
  ): void {
    const { hand, boxes } = market;
    const hasServerSentHand = handKey(hand) !== handKey(handAfterMerge);

    const newTile = { value: paiVal, flag: paiFlag };
    const isForBox = type === 0;
    if (isForBox) boxes[toIndex] = newTile;
    else if (!hasServerSentHand) insert(hand, newTile);

    for (const { paiVal: value, paiFlag: flag, toIndex: box } of movedTiles) {
      const movedTile = { value, flag };
      // Moves the same object from the hand to the box, so that its picture moves as well.
      const tileFromHand = hasServerSentHand ? undefined : takeTile(hand, movedTile);
      boxes[box] = tileFromHand ?? movedTile;
    }
  },
  /**
   * Restores the round and the player's hand after a reconnect. The shop, the boxes and the crystals arrive in other
   * messages.
   */
  OPT_RECONECT(board: MarketBoard, message: MessageOf<typeof messages.OPT_RECONECT>): void {
    board.round = message.now_round;
    board.rounds = message.max_round;
    board.endsAt = endTimeAfter(message.time);

    const { typeScore: score, huName, canHu, score_1 } = message;
    board.worth = { score, huName, canHu, score_1 };
    board.market.hand = toMarketTiles(withoutEmptyPlaces(message.handInfos));
    board.market.groups = toMarketTiles(message.aGangInfos);
  },
});
