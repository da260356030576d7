import { common } from '../../src/table/protocol/common.ts';
import type { TableMessages } from '../../src/table/protocol/TableMessages.ts';
import { gdf, tdh, tg, tjfk } from '../../src/variants/tianjin/messages.ts';
import type { Games } from '../Desk.ts';
import { TianjinDesk, type TianjinGame } from './TianjinDesk.ts';
import { TianjinHand, type TianjinRules } from './TianjinHand.ts';

/** Hands for the other players. Their tiles don't fit together, so that none of them wins the player's first hand. */
const OPPONENT_HANDS = ['147万 258筒 369条 东南西北', '258万 369筒 147条 东南西北', '369万 147筒 258条 东南西北'];

const tianjin = (
  messages: TableMessages<any>,
  { rules, ...settings }: Partial<Omit<TianjinGame, 'rules'>> & { rules?: Partial<TianjinRules> },
): TianjinGame => ({
  messages,
  handClass: TianjinHand,
  rules: { chow: false, winOnDiscard: false, undrawnTiles: 0, turnsUpWild: true, ...rules } as TianjinRules,
  // Says why some kongs raise the payments more than others. The message contains no tiles.
  recordedMessages: [common.CHAN],
  ...settings,
});

export const GAMES: Record<number, TianjinGame> = {
  4010: tianjin(common, {}),
  1079: tianjin(gdf, {
    rules: { wildKinds: true },
    // In the arranged first hand, all winds are wild, and the tile drawn after the kong completes the hand.
    firstHands: [
      [
        '12345678万 南 中中中 5筒 发 中 9万',
        '147万 258筒 369条 白白发 西',
        '258万 369筒 147条 白 北 1筒 9条',
        '369万 147筒 258条 白发 西北',
        '东',
      ],
    ],
  }),
  1080: tianjin(tg, {
    rules: { declares: true, kongsAfterDeclaring: true },
    // In the arranged first hand, the player can lay down the three dragons together, and then declare a ready hand.
    // The next tile drawn is discarded automatically, and the one after it wins. The opposite player lays down the four
    // winds and declares a ready hand, too.
    firstHands: [
      [
        '12345678万 4条 中发白 5筒 东 8筒 9万',
        '147万 258筒 369条 南西北中',
        '东南西 789条 123筒 白白 78筒 北 发 1条 东',
        '258万 369筒 147条 南西北中',
        '3条',
      ],
    ],
  }),
  4098: tianjin(tjfk, {
    rules: { canPassWin: true },
    // In the arranged first hand, a player who passes up the first win gets twice as much for the second.
    firstHands: [['12345678万 4条 中中中 5筒 东 9万 9万', ...OPPONENT_HANDS, '3条']],
  }),
  4035: tianjin(tdh, { hasStakes: true }),
};
GAMES[4023] = GAMES[1079]!;
GAMES[4024] = GAMES[1080]!;

export const games: Games = Object.fromEntries(
  Object.entries(GAMES).map(([id, game]) => [id, (desk) => new TianjinDesk(desk, game)]),
);
