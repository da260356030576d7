import { fkkkf, kkf, requests } from '../../src/variants/kkf/messages.ts';
import type { Desk, Games } from '../Desk.ts';
import type { Hand } from '../mahjong/Hand.ts';
import { MahjongDesk } from '../mahjong/MahjongDesk.ts';
import { type MahjongGame, plainGame, type Told } from '../mahjong/MahjongGame.ts';
import { PayingDesk } from '../mahjong/PayingDesk.ts';
import { winsOf } from '../mahjong/winsOf.ts';
import { KkfHand } from './KkfHand.ts';

/** The rule of a room by which winners leave and the others play on. */
const PLAYS_ON = 15;

const FIRST = [
  '1122255577万 3筒 中 4筒 9条 7万 88万 中 西',
  '3筒 中中 44筒 147条 258筒 东南 4万 9筒 北发白北 东 发 白 3条',
  '234条 567条 567筒 99条 11筒 1万 南 8万 南 1筒',
  '123条 456条 789万 66筒 78筒 西 9筒',
  '3筒',
];

/** What each hand was called and worth, and what has made it so. */
function worthOf(hand: Hand, texts: readonly string[]): Told {
  const { fans, kind, outcome, paysAll } = hand as KkfHand;
  const isGold = outcome?.times === 32;
  return [
    302,
    {
      zhuangSite: hand.banker,
      scoreArr: texts.map((strContent, pSite) => ({ pSite, strContent })),
      scoreArr1: fans.map((fanshu, seat) => ({ fanshu, hu_name: isGold && texts[seat] ? '金顶' : '' })),
      scoreArr2: fans.map((_, seat) => ({
        IsFengLai: Math.max(kind - 1, 0),
        baopai: Number(paysAll && seat === outcome?.from),
      })),
    },
  ];
}

function restored(hand: Hand, viewer: number): Told[] {
  const { skins, kind, fans, winners, isLastRound, turn, board } = hand as KkfHand;
  const [LaiziPi, GuDIngGang] = skins;
  if (!LaiziPi) return [];
  const playerMic = fans.map((_, seat) => winners.indexOf(seat) + 1);
  const wild = { LaiziPi, GuDIngGang, LaiziPi2: board.wild[0], IsFengLai: kind };
  return [
    [300, { ...wild, fanshuArr: fans, playerMic }],
    ...(isLastRound ? [[113, { pSite: turn }] as Told] : []),
    ...(hand as KkfHand).hintsFor(viewer),
  ];
}

const game: MahjongGame = {
  rules: { ...plainGame, flip: true, rest: 10 },
  messages: kkf,
  requests,
  hand: KkfHand,
  names: { 对对胡: '碰碰胡', 抢杠胡: '抢杠', 海底捞月: '海底捞' },
  // He opens his hand, lays all skins aside, and wins with the highest worth.
  firstHands: [FIRST],
  hasQuietStart: true,
  begun: (hand): Told[] => [[304, { FanshuArr: (hand as KkfHand).fans }]],
  restored,
  won: (hand, texts): Told[] => [winsOf(hand, texts), worthOf(hand, texts)],
};

const mad: MahjongGame = { ...game, messages: fkkkf, won: (hand, texts) => [worthOf(hand, texts)] };

class KkfDesk extends MahjongDesk {
  protected override scores(): number[] {
    const scores = super.scores();
    const others = scores.length - 1;
    return (this.hand as KkfHand).paysAll ? scores.map((score) => score * others) : scores;
  }
}

/** Winners are paid at once. */
class KkfBattle extends PayingDesk {
  declare hand: KkfHand;

  protected override tellWin(): string[] {
    const { texts } = this.hand;
    this.tellEach([worthOf(this.hand, texts)]);
    return texts;
  }
}

function madDesk(desk: Desk): MahjongDesk {
  if (!desk.plan.rule[PLAYS_ON]) return new KkfDesk(desk, mad);
  return new KkfBattle(desk, { ...mad, rules: { ...mad.rules, playsOn: true } });
}

export const games: Games = { 4118: (desk) => new KkfDesk(desk, game), 4120: madDesk };
