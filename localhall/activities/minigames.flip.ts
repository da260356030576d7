import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { MiniGameError } from '../../src/core/constants/miniGames.ts';
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { DAY, midnight, today } from '../days.ts';
import { drawFrom } from '../draw.ts';
import { refuse } from '../handler.ts';
import { give } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS } from '../items.ts';
import { own, type Player, seconds } from '../Players.ts';
import { joined } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeSecretReward: act_type } = ActiveType;

const CARDS = 18;
/** Yuan paid today, and the flips that come with them. */
const TIERS = [
  { num: 6, tnum: 1 },
  { num: 30, tnum: 2 },
  { num: 98, tnum: 3 },
  { num: 328, tnum: 5 },
  { num: 648, tnum: 7 },
];
/** The dragons, which stand after the winds. */
const SPECIAL = 16;
/** Each second's share of the jackpot, as the window counts on. */
const GROWTH = 10_000;

interface Board {
  day: number;
  /** In hundredths of a yuan. */
  paid: number;
  /** The value of each card, 0 while it lies on its face. */
  cards: number[];
}

const fresh = (): Board => ({ day: today(), paid: 0, cards: Array.from({ length: CARDS }, () => 0) });
const boardOf = (player: Player) => own(player, 'flips', fresh);

function renew(player: Player): Board {
  const board = boardOf(player);
  return board.day === today() ? board : Object.assign(board, fresh());
}

const flipsOf = ({ paid }: Board) =>
  TIERS.filter(({ num }) => 100 * num <= paid).reduce((sum, { tnum }) => sum + tnum, 0);
const usedOf = ({ cards }: Board) => cards.filter(Boolean).length;
const leftOf = (board: Board) => Math.max(0, flipsOf(board) - usedOf(board));

/** For the last card. It grows from midnight on. */
const jackpot = (): number => GROWTH * (DAY + seconds() - midnight());

/** One of the values that no card shows yet. */
function nextValue({ cards }: Board): number {
  const left = Array.from({ length: CARDS }, (_, at) => at + 1).filter((value) => !cards.includes(value));
  return drawFrom(left);
}

export const activities: LocalActivity[] = [{ act_id: 2102, act_type, act_name: '翻牌寻宝', scenes: [5] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player) => {
      const board = renew(player);
      return {
        money: TIERS,
        all_pay: board.paid / 100,
        max_num: flipsOf(board),
        use_num: usedOf(board),
        flip_statue: board.cards,
        score: jackpot(),
      };
    },
    // Who still looks at yesterday's board is told that it is over.
    claimable: (player) => (boardOf(player).day === today() ? leftOf(boardOf(player)) : 0),
    claim: (hall, player, { index = -1 }) => {
      const board = boardOf(player);
      if (board.day !== today()) return refuse(MiniGameError.RESET);
      if (!leftOf(board)) return refuse(MiniGameError.NO_TURN);
      if (board.cards[index] !== 0) return refuse(ActivityError.NOTHING_TO_CLAIM);
      const value = nextValue(board);
      board.cards[index] = value;
      const isSpecial = value > SPECIAL;
      const found = { prop_id: isSpecial ? DIAMONDS : COINS, prop_num: isSpecial ? 100 : 5000 + 500 * value };
      const isLast = usedOf(board) === CARDS;
      const reward = joined([found, ...(isLast ? [{ prop_id: COINS, prop_num: jackpot() }] : [])]);
      give(hall, player, reward);
      return { reward };
    },
    sold: (_hall, player, { currency, goods_price }, count) => {
      if (currency === ShopCurrency.money) renew(player).paid += Number(goods_price) * count;
    },
  },
};
