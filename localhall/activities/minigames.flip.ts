import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { MiniGameError } from '../../src/core/constants/miniGames.ts';
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import type { FlipData } from '../../src/hall/activities/minigames/flip/flips.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { DAY, midnight, today } from '../days.ts';
import { refuse } from '../handler.ts';
import { addItems, type Prop } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { randomItem } from '../random.ts';
import { mergeProps } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeSecretReward: act_type } = ActiveType;

const CARD_COUNT = 18;
/**
 * The payments that earn more card flips: once the player has paid `num` yuan today, they get `tnum` additional flips.
 */
const TIERS = [
  { num: 6, tnum: 1 },
  { num: 30, tnum: 2 },
  { num: 98, tnum: 3 },
  { num: 328, tnum: 5 },
  { num: 648, tnum: 7 },
];
/** Cards with a higher value are dragons, all others are winds. */
const HIGHEST_WIND = 16;
/** How much the jackpot of the card-flipping game grows per second; the window counts up at the same rate. */
const JACKPOT_GROWTH = 10_000;

interface Board {
  day: number;
  /** How much the player has paid today, in hundredths of a yuan. */
  paid: number;
  /** The value of each card on the player's board; 0 while it is face down. */
  cards: number[];
}

const newBoard = (): Board => ({ day: today(), paid: 0, cards: Array.from({ length: CARD_COUNT }, () => 0) });
const boardOf = (player: Player) => playerData(player, 'flips', newBoard);

function currentBoard(player: Player): Board {
  const board = boardOf(player);
  return board.day === today() ? board : Object.assign(board, newBoard());
}

const flipsEarned = ({ paid }: Board) =>
  TIERS.filter(({ num }) => 100 * num <= paid).reduce((sum, { tnum }) => sum + tnum, 0);
const flipsUsed = ({ cards }: Board) => cards.filter(Boolean).length;
const flipsLeft = (board: Board) => Math.max(0, flipsEarned(board) - flipsUsed(board));

/** The jackpot, which the last card wins. It grows from midnight on. */
const jackpot = (): number => JACKPOT_GROWTH * (DAY + seconds() - midnight());

/** Draws one of the values that no card shows yet. */
function nextValue({ cards }: Board): number {
  const allValues = Array.from({ length: CARD_COUNT }, (_, index) => index + 1);
  return randomItem(allValues.filter((value) => !cards.includes(value)));
}

/** Returns the prize for turning over a card with this value. Dragons win diamonds, winds win coins. */
function prizeFor(value: number): Prop {
  if (value > HIGHEST_WIND) return { prop_id: DIAMONDS, prop_num: 100 };
  return { prop_id: COINS, prop_num: 5000 + 500 * value };
}

export const activities: LocalActivity[] = [{ act_id: 2102, act_type, act_name: '翻牌寻宝', scenes: ['HALL'] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): FlipData => {
      const board = currentBoard(player);
      return {
        money: TIERS,
        all_pay: board.paid / 100,
        max_num: flipsEarned(board),
        use_num: flipsUsed(board),
        flip_statue: board.cards,
        score: jackpot(),
      };
    },
    // Reads the board without resetting it, so that a player who still has yesterday's board open is told that it has
    // ended.
    claimable: (player) => (boardOf(player).day === today() ? flipsLeft(boardOf(player)) : 0),
    claim: (hall, player, { index = -1 }) => {
      const board = boardOf(player);
      if (board.day !== today()) return refuse(MiniGameError.RESET);
      if (!flipsLeft(board)) return refuse(MiniGameError.NO_TURN);
      if (board.cards[index] !== 0) return refuse(ActivityError.NOTHING_TO_CLAIM);

      const value = nextValue(board);
      board.cards[index] = value;

      const prizes = [prizeFor(value)];
      const isLastCard = flipsUsed(board) === CARD_COUNT;
      if (isLastCard) prizes.push({ prop_id: COINS, prop_num: jackpot() });

      const reward = mergeProps(prizes);
      addItems(hall, player, reward);

      return { reward };
    },
    sold: (_hall, player, { currency, goods_price }, count) => {
      if (currency === ShopCurrency.money) currentBoard(player).paid += Number(goods_price) * count;
    },
  },
};
