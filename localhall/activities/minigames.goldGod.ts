import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { MiniGameError } from '../../src/core/constants/miniGames.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import type { GoldGodData, TurnResult } from '../../src/hall/activities/minigames/turntiles/goldGod.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dailyPlayerData, midnight } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, takeItems } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS } from '../items.ts';
import type { Player } from '../Players.ts';
import { randomBelow } from '../random.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeGoldGod: act_type } = ActiveType;
const TILES = [
  ...[1, 2, 3, 4, 5, 6, 7],
  ...[10, 11, 12, 13, 14, 15, 16, 17, 18],
  ...[21, 22, 23, 24, 25, 26, 27, 28, 29],
  ...[32, 33, 34, 35, 36, 37, 38, 39, 40],
];
const HAND_SIZE = 13;
const ROW_LENGTH = 10;
const MISS_OFFSET = 100;
/** Returns the coins for the first, second, … hit. A hit is a tile of the row that is also in the player's hand. */
const coinsForHit = (hitNumber: number) => 1000 * hitNumber;
/** The price code that stands for watching an advertisement instead of paying diamonds. */
const AN_ADVERT = -1;
/**
 * The price for collecting the prize of each of the day's games. Other prices than `AN_ADVERT` are in diamonds, for which
 * the shop never sells more coins than the prize contains.
 */
const PRICES = [AN_ADVERT, 1];

interface Game {
  /** The index of the game that the player is in today. */
  round: number;
  hand: number[];
  /**
   * The row of hidden tiles. `seen` is 0 for each tile that is still hidden, and holds the tile once the player has
   * turned it over. `MISS_OFFSET` is added to tiles that aren't in the player's hand.
   */
  row: number[];
  seen: number[];
  misses: number;
  /** Whether the player has used the turn that they could earn after the first miss. */
  isExtraTurnUsed: boolean;
  isCollected: boolean;
}

function drawTiles(count: number): number[] {
  const remainingTiles = [...TILES];
  return Array.from({ length: count }, () => remainingTiles.splice(randomBelow(remainingTiles.length), 1)[0]!);
}

const newGame = (round: number): Game => ({
  round,
  hand: drawTiles(HAND_SIZE),
  row: drawTiles(ROW_LENGTH),
  seen: Array.from({ length: ROW_LENGTH }, () => 0),
  misses: 0,
  isExtraTurnUsed: false,
  isCollected: false,
});

function gameOf(player: Player): Game {
  const game = dailyPlayerData(player, 'goldGod', () => newGame(0));
  if (game.isCollected && game.round + 1 < PRICES.length) Object.assign(game, newGame(game.round + 1));
  return game;
}

const hitsOf = ({ seen }: Game) => seen.filter((tile) => tile > 0 && tile < MISS_OFFSET).length;
/** The second miss ends the game; after the first one, the player can earn another turn. */
const isOver = (game: Game) => game.misses > 1 || hitsOf(game) + game.misses === ROW_LENGTH;
const canTurn = (game: Game) => !isOver(game) && !game.isCollected;
/** After a miss, the player has to earn the next turn. If that turn hits, the following ones are free again. */
const isNextTurnFree = (game: Game) => canTurn(game) && (game.misses === 0 || game.isExtraTurnUsed);

/** The coins for all hits so far; 0 once they have been collected. */
function prizeOf(game: Game): number {
  if (game.isCollected) return 0;
  let coins = 0;
  for (let hit = 1; hit <= hitsOf(game); hit++) coins += coinsForHit(hit);
  return coins;
}

const stateOf = (game: Game) => ({
  addition: prizeOf(game),
  reborn_flag: canTurn(game) && !isNextTurnFree(game) ? AN_ADVERT : 0,
  recv_btn: PRICES[game.round]!,
});

/**
 * Makes the tile a hit if the player has watched an advertisement for this turn and hasn't won anything yet. Otherwise,
 * more than a third of all players would get nothing.
 */
function ensureFirstHit(game: Game, index: number): void {
  const isEarnedTurn = game.misses > 0 && !game.isExtraTurnUsed;
  const isHit = game.hand.includes(game.row[index]!);
  if (!isEarnedTurn || isHit || hitsOf(game)) return;

  // The hand is larger than the row, so it always has a tile that the row lacks.
  game.row[index] = game.hand.find((tile) => !game.row.includes(tile))!;
}

/** Turns over a tile of the row. Returns true if the player's hand contains the same tile. */
function turnTile(game: Game, index: number, tile: number): boolean {
  const isHit = game.hand.includes(tile);
  game.seen[index] = isHit ? tile : tile + MISS_OFFSET;
  if (game.misses) game.isExtraTurnUsed = true;
  if (!isHit) game.misses++;
  return isHit;
}

export const activities: LocalActivity[] = [{ act_id: 2095, act_type, act_name: '财神送礼', scenes: ['HALL'] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): GoldGodData => {
      const game = gameOf(player);
      return {
        ...stateOf(game),
        shoupai: game.hand,
        baopai: game.seen,
        can_fan: isNextTurnFree(game),
        currency: 0,
        expire_tm: midnight(),
      };
    },
    claimable: (player) => Number(isNextTurnFree(gameOf(player))),
    isOver: (player) => gameOf(player).isCollected,
    act: (_, player, { action_type, index = -1 }) => {
      const game = gameOf(player);
      if (action_type !== ActivityAction.TURN_GOLD_GOD || !game.row[index]) return refuse(ActivityError.NO_SUCH_ACTION);
      if (game.seen[index] || !canTurn(game)) return refuse(MiniGameError.NO_TURN);

      ensureFirstHit(game, index);
      const tile = game.row[index];
      const turnResult = turnTile(game, index, tile)
        ? { pai_val: tile, miss_pai: 0 }
        : { pai_val: 0, miss_pai: tile + MISS_OFFSET };

      const act_data: Omit<TurnResult, 'baopai'> = { ...turnResult, ...stateOf(game) };
      if (!isOver(game)) return { act_data };

      const wholeRow = game.row.map((hiddenTile, at) => game.seen[at] || hiddenTile);

      return { act_data: { ...act_data, baopai: wholeRow } };
    },
    claim: (hall, player) => {
      const game = gameOf(player);
      const prop_num = prizeOf(game);
      const price = PRICES[game.round]!;
      if (!prop_num || isNextTurnFree(game)) return refuse(ActivityError.NOTHING_TO_CLAIM);
      if (price !== AN_ADVERT && !takeItems(hall, player, [{ prop_id: DIAMONDS, prop_num: price }])) {
        return refuse(MiniGameError.SHORT);
      }

      game.isCollected = true;
      addAndShowItems(hall, player, [{ prop_id: COINS, prop_num }]);

      return {};
    },
  },
};
