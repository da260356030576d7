import { COVERED, handOf } from '../../src/table/board/Board.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { DRAWN } from '../../src/variants/kawuxing/changes.ts';
import { crazy, plain } from '../../src/variants/kawuxing/messages.ts';
import type { Desk, Games } from '../Desk.ts';
import type { Hand } from '../mahjong/Hand.ts';
import { shuffled } from '../mahjong/MahjongDesk.ts';
import type { Told } from '../mahjong/MahjongGame.ts';
import { KwxDesk, type KwxGame, seenBy } from './KwxDesk.ts';
import { isHorseHit, KwxHand, type KwxRules } from './KwxHand.ts';

/** Dragons, bamboo and dots. */
const VALUES = [5, 6, 7, 10, 11, 12, 13, 14, 15, 16, 17, 18, 32, 33, 34, 35, 36, 37, 38, 39, 40];

/** The shown hand of a seat as it lies now. */
function shownTiles({ board }: Hand, seat: Seat) {
  const own = board.seats[seat]!;
  return handOf(own).map((tile) => ({
    paiVal: tile.value,
    paiflg: own.drawn.includes(tile) ? DRAWN : tile.lies === 'up' ? 0 : COVERED,
  }));
}

/** The tiles that are drawn after an own draw has won, and what the winner's hand is called. */
function shown(referee: Hand): Told[] {
  const { outcome, horses, hits, numbers, isCounted } = referee as KwxHand;
  const { winner, kinds } = outcome!;
  const before = numbers[winner!]!;
  const told = horses.map((paiVal) => ({ paiVal, iszhongma: Number(isHorseHit(paiVal)) }));
  const names = kinds.map(({ name }) => name);
  const called = isCounted ? names.join(' ') : names[0];
  const drawn = { maima_data: told, hufen: before + hits, maima_site: winner, init_hufen: isCounted ? before : 1 };
  return [
    ...(horses.length ? [[309, { ismaima: 1, ...drawn }] satisfies Told] : []),
    [313, { huname: numbers.map((_, seat) => (seat === winner ? called : '')) }],
  ];
}

function restored(referee: Hand, viewer: Seat, waits: KwxGame['waits']): Told[] {
  const { shown, raises, isDoubled, board } = referee as KwxHand;
  const hands = [...shown].map(([pSite, way]) => ({
    pSite,
    liangDaopaiArr: seenBy(pSite === viewer, shownTiles(referee, pSite)),
    ...waits(way),
  }));
  const piaoArr = board.seats.map((_, seat) => ({ piao: raises[seat] ?? 0, piaoOver: Number(seat in raises) }));
  const more = { piaoArr, isshanglou: Number(isDoubled) };
  return [[300, { ...more, playerLiangDataArr: hands, playerLiangDataArr1: hands }]];
}

function won(referee: Hand, texts: string[]): Told[] {
  const { raises, shown, outcome, paysForAll } = referee as KwxHand;
  const playArr = texts.map((text, site) => {
    const [txt_1, txt_2] = text.split(':');
    return { site, piao: raises[site] ?? 0, txt_1, txt_2 };
  });
  const liangbao = texts.map((_, seat) => ({
    liangdao: Number(shown.has(seat)),
    bao: Number(paysForAll && seat === outcome!.from),
  }));
  return [[398, { playArr, liangbao }]];
}

type Own = Pick<KwxGame, 'messages' | 'waits' | 'firstHands' | 'hasQuietStart'> & { rules: Partial<KwxRules> };

const kawuxing = ({ rules, waits, ...own }: Own): KwxGame => {
  const all: KwxRules = { chow: false, winOnDiscard: true, rest: 0, values: VALUES, horses: 1, least: 1, ...rules };
  return {
    rules: all,
    hand: KwxHand,
    tiles: () => shuffled(VALUES, undefined, all.copies),
    draws: [315],
    waits,
    shown,
    restored: (hand, viewer) => restored(hand, viewer, waits),
    won,
    ...own,
  };
};

const kwx = kawuxing({
  messages: plain,
  rules: { copies: 6, horses: 3, least: 2, isCounted: true },
  waits: ({ paiArr }) => ({ hupaiArr: paiArr.map(({ paiVal, paiBeiShu: bei }) => ({ paiVal, state: 1, bei })) }),
  // He lays two dragons aside, makes a kong of five and one of four, and shows his hand; the next player has shown his.
  firstHands: [
    [
      '中发 111133388888条 477条 82筒 65条',
      '68条 12333567999筒 白白白 2条 白',
      '2469条 134467789筒 1条 1筒',
      '9条 2筒 中',
    ],
  ],
});

const fengkuang = (rules: Partial<KwxRules> = {}) =>
  kawuxing({
    messages: crazy,
    rules: { isCrazy: true, ...rules },
    waits: ({ paiArr }) => ({
      hupaiArr: paiArr.map(({ paiVal }) => paiVal),
      hucount: paiArr.map(({ leavenum }) => leavenum),
    }),
    // He is ready at once, but can't take the 6条 before he has shown his hand.
    hasQuietStart: true,
    firstHands: [['22245779条 123789筒 中 96条', '133条 1144455588筒 68条 3筒', '1145789条 122569筒 67筒', '9条']],
  });

const deskOf = (game: KwxGame) => (desk: Desk) => new KwxDesk(desk, game);

export const games: Games = {
  4131: deskOf(kwx),
  ...Object.fromEntries([4099, 4147].map((id) => [id, deskOf(fengkuang())])),
  // Friends choose how many horses are drawn.
  4117: (desk) => new KwxDesk(desk, fengkuang({ horses: desk.plan.rule[3] })),
  4126: deskOf(fengkuang({ horses: 3, isCounted: true })),
};
