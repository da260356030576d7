import { suitOf } from '../../src/table/board/Board.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { messages } from '../../src/variants/hzmj/messages.ts';
import type { Games } from '../Desk.ts';
import { MahjongDesk, shuffled } from '../mahjong/MahjongDesk.ts';
import type { MahjongGame, Told } from '../mahjong/MahjongGame.ts';
import { winsOf } from '../mahjong/winsOf.ts';
import { RedHand, ZHONG } from './RedHand.ts';

const SUITED = PLAIN_VALUES.filter((value) => suitOf(value) > 0);
const BIRDS = 4;

const hzmj: MahjongGame = {
  rules: { chow: false, winOnDiscard: true, rest: 8, wild: [ZHONG] },
  messages,
  hand: RedHand,
  tiles: () => shuffled([...SUITED, ZHONG]),
  begun: (): Told[] => [[305, { wanfaVal: [0, 0, 1] }]],
  shown: (hand): Told[] => {
    const { winner, kinds } = hand.outcome!;
    const birds = (hand as RedHand).birds(BIRDS);
    const niaoValue = birds.filter(({ isHit }) => isHit).map(({ value }) => value);
    return [
      [304, { huname: hand.board.seats.map((_, seat) => (seat === winner ? kinds[0]!.name : '')) }],
      [301, { niaodata: birds.map(({ value }) => ({ value })), zhongniaodata: [{ huflag: 1, niaoValue }] }],
    ];
  },
  restored: ({ board }): Told[] => [
    [300, { chuHzNum: board.seats.map(({ discards }) => discards.filter(({ value }) => value === ZHONG).length) }],
  ],
  won: (hand, texts): Told[] => [
    winsOf(hand, texts),
    [
      398,
      {
        zhuangSite: hand.banker,
        scoreArr: texts.map((strContent, pSite) => ({ pSite, strContent })),
        playArr: texts.map((huName, site) => ({ site, huName })),
      },
    ],
  ],
};

export const games: Games = { 4127: (desk) => new MahjongDesk(desk, hzmj) };
