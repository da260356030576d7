import { common } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { TableMessages } from '../../src/table/protocol/TableMessages.ts';
import { gdf, tdh, tg, tjfk } from '../../src/variants/tianjin/messages.ts';
import type { Games } from '../Desk.ts';
import type { Hand } from '../mahjong/Hand.ts';
import type { Told } from '../mahjong/MahjongGame.ts';
import { TianjinDesk, type TianjinGame } from './TianjinDesk.ts';
import { TianjinHand, type TianjinRules } from './TianjinHand.ts';

const ALL = ['素胡', '混吊', '捉五', '杠开', '龙', '本混'];

/** What the details tell of a seat: raise, kongs, those of honours, and how it has declared. */
function partsOf({ raises, kongs, board }: TianjinHand, seat: Seat): number[] {
  const { declared } = board.seats[seat]!;
  const { count, honours } = kongs[seat]!;
  return [raises[seat] ?? 0, count, Number(honours > 0), Number(declared === 0), declared ?? 0];
}

const tianjin = (
  messages: TableMessages<any>,
  { rules, ...more }: Partial<Omit<TianjinGame, 'rules'>> & { rules?: Partial<TianjinRules> },
): TianjinGame => ({
  messages,
  hand: TianjinHand,
  rules: { chow: false, winOnDiscard: false, rest: 0, flip: true, ...rules } as TianjinRules,
  options: ALL,
  won: (hand: Hand, texts): Told[] => [
    [
      302,
      {
        zhuangSite: hand.banker,
        // A blank stands behind each name: so the voices know them.
        scoreArr: texts.map((text, pSite) => ({
          pSite,
          strContent: text && `${text.split(':')[0]} `,
          fenArr: partsOf(hand as TianjinHand, pSite).map((count, flag) => ({ flag, count })),
        })),
      },
    ],
  ],
  ...more,
});

const GAMES: Record<number, TianjinGame> = {
  4010: tianjin(common, {}),
  1079: tianjin(gdf, {
    rules: { wildKinds: true },
    // All winds are wild, and the kong brings the last tile.
    firstHands: [['12345678万 南 中中中 5筒 发 中 9万', '', '', '', '东']],
  }),
  1080: tianjin(tg, {
    rules: { declares: true },
    // The dragons go down together; then the hand can be declared, what comes goes by itself, and the next draw wins.
    firstHands: [['12345678万 4条 中发白 5筒 东 8筒 9万', '', '', '', '3条']],
  }),
  4098: tianjin(tjfk, {
    rules: { letsGo: true },
    // Whoever lets the first win go has the second one twice as high.
    firstHands: [['12345678万 4条 中中中 5筒 东 中 9万 5筒', '', '', '', '3条']],
  }),
  4035: tianjin(tdh, { hasStakes: true, options: [] }),
};
GAMES[4023] = { ...GAMES[1079]!, options: ['混吊', '捉五', '杠开', '龙'] };
GAMES[4024] = { ...GAMES[1080]!, options: [...ALL, '上台', '独暴'] };

export const games: Games = Object.fromEntries(
  Object.entries(GAMES).map(([id, game]) => [id, (desk) => new TianjinDesk(desk, game)]),
);
