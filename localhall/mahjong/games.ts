import { STORY_ROOM } from '../../src/services/rooms/storyRoom.ts';
import { messages as blood } from '../../src/table/blood/messages.ts';
import { hasDeclared, suitOf } from '../../src/table/board/Board.ts';
import { messages as flowMessages } from '../../src/table/flow/messages.ts';
import { common } from '../../src/table/protocol/common.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { messages as datong } from '../../src/variants/datonggsj/messages.ts';
import { messages as hangzhou } from '../../src/variants/hangzmj/messages.ts';
import { messages as red } from '../../src/variants/hzmj/messages.ts';
import { messages as shanxi } from '../../src/variants/shanxi/messages.ts';
import type { Desk, Games } from '../Desk.ts';
import { BloodDesk } from './BloodDesk.ts';
import { DeclaringHand } from './DeclaringHand.ts';
import { FlowDesk } from './FlowDesk.ts';
import type { Hand } from './Hand.ts';
import { MahjongDesk, shuffled } from './MahjongDesk.ts';
import { type MahjongGame, plainGame, type Told } from './MahjongGame.ts';
import { RedHand, ZHONG } from './RedHand.ts';
import { StoryDesk } from './StoryDesk.ts';

const wildOf = ({ board }: Hand): number => board.wild[0] ?? 0;

/** Every hand with its last tile, for tables that lay them down before the end. */
function handsOf({ board }: Hand) {
  return board.seats.map((seat, pSite) => ({
    pSite,
    paiArr: seat.hand.map(({ value }) => ({ paiVal: value })),
    lpaiVal: seat.drawn[0]?.value,
  }));
}

/** What the hands that have won are called, for those who are shown them. */
const winsOf = (hand: Hand, texts: readonly string[]): Told => [
  322,
  { players: handsOf(hand), huNames: texts.map((text) => text.split(/[ :]/)[0]) },
];

/** Only the three suits. */
const SUITED = PLAIN_VALUES.filter((value) => suitOf(value) > 0);

const SHANXI: MahjongGame = {
  rules: { chow: false, winOnDiscard: true, rest: 0, dragon: true },
  messages: shanxi,
  hand: DeclaringHand,
  names: { 七对: '七小对', 豪华七对: '豪华七小对' },
  // He declares with the 3条, what he draws goes by itself, and the second draw wins.
  firstHands: [['123456789万 456筒 23条 东 2条']],
  restored: ({ board }): Told[] => [
    [
      300,
      {
        have_laizi: board.wild.map((LaiziZI) => ({ LaiziZI, LaiziFlag: 1 })),
        player_data: board.seats.map((seat) => Number(hasDeclared(seat))),
      },
    ],
  ],
  won: (hand, texts): Told[] => [
    winsOf(hand, texts),
    [302, { playerdata: texts.map((hunamedata, psite) => ({ psite, hunamedata })) }],
  ],
};

const BIRDS = 4;

const GAMES: Record<number, MahjongGame> = {
  4128: SHANXI,
  4134: {
    ...SHANXI,
    rules: { ...SHANXI.rules, flip: true },
    firstHands: [['12345678万 9筒 456筒 23条 东 9筒', '', '', '', '8筒']],
  },

  4127: {
    rules: { chow: false, winOnDiscard: true, rest: 8, wild: [ZHONG] },
    messages: red,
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
  },

  1066: { rules: plainGame, messages: common },

  4132: {
    rules: { ...plainGame, flip: true },
    messages: datong,
    names: { 七对: '七小对', 豪华七对: '七小对' },
    restored: (hand): Told[] => [[300, { laiz: wildOf(hand), paiflg: 1 }]],
    won: (hand, texts): Told[] => [
      winsOf(hand, texts),
      [302, { zhuangSite: hand.banker, scoreArr: texts.map((strContent, pSite) => ({ pSite, strContent })) }],
    ],
  },

  4135: {
    rules: { ...plainGame, winOnDiscard: false, flip: true, binds: true },
    messages: hangzhou,
    restored: (hand): Told[] => [[300, { laiz: wildOf(hand), laiziflg: 1, psite: hand.binder ?? -1 }]],
    won: (hand, texts): Told[] => [
      [
        398,
        {
          zhuangSite: hand.banker,
          scoreArr: texts.map((strContent, pSite) => ({ pSite, strContent })),
          playArr: texts.map((huName, site) => ({ site, huName })),
        },
      ],
    ],
  },
};

const BLOOD: MahjongGame = { rules: { chow: false, winOnDiscard: true, rest: 0 }, messages: blood };

const flow = (desk: Desk) => new FlowDesk(desk, { ...BLOOD, messages: flowMessages }, { tiles: shuffled(SUITED) });

export const games: Games = {
  ...Object.fromEntries(Object.entries(GAMES).map(([id, game]) => [id, (desk) => new MahjongDesk(desk, game)])),
  1066: (desk) => (desk.room === STORY_ROOM ? new StoryDesk(desk) : new MahjongDesk(desk, GAMES[1066]!)),
  4041: (desk) => new BloodDesk(desk, BLOOD, { tiles: shuffled(SUITED) }),
  ...Object.fromEntries([4064, 4121, 4122].map((id) => [id, flow])),
};
