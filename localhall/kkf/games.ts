import { suitOf } from '../../src/table/board/Board.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { fkkkf, kkf, requests } from '../../src/variants/kkf/messages.ts';
import type { Desk, Games } from '../Desk.ts';
import type { Hand, Wall } from '../mahjong/Hand.ts';
import { MahjongDesk, shuffled } from '../mahjong/MahjongDesk.ts';
import { type MahjongGame, plainGame, type Told } from '../mahjong/MahjongGame.ts';
import { PayingDesk } from '../mahjong/PayingDesk.ts';
import { winsOf } from '../mahjong/winsOf.ts';
import { type Before, isGold, KkfHand, type KkfRules } from './KkfHand.ts';
import { greatHand, worthOf } from './worth.ts';

/** The rule of a room by which winners leave and the others play on. */
const PLAYS_ON = 15;

/** Places in the rule of a friends room. */
const RULE = { top: 0, again: 1, wind: 2, middle: 3, dice: 4, lastRound: 6, noCharacters: 7, noWinds: 8 };

const FIRST = [
  '1122255577万 3筒 中 4筒 9条 7万 88万 中 西',
  '3筒 中中 44筒 147条 258筒 东南 4万 9筒 北发白北 东 发 白 3条',
  '234条 567条 567筒 99条 11筒 1万 南 8万 南 1筒',
  '123条 456条 789万 66筒 78筒 西 9筒',
  '3筒',
];

function goldBefore(hand: Hand): Told[] {
  const { gold } = (hand as KkfHand).before;
  return gold < 0 ? [] : [[312, { s_site: gold }]];
}

function restored(hand: Hand, viewer: number): Told[] {
  const { skins, kind, fans, winners, isLastRound, turn, board } = hand as KkfHand;
  const [LaiziPi, GuDIngGang] = skins;
  if (!LaiziPi) return [];
  const playerMic = fans.map((_, seat) => winners.indexOf(seat) + 1);
  const wild = { LaiziPi, GuDIngGang, LaiziPi2: board.wild[0], IsFengLai: kind };
  return [
    [300, { ...wild, fanshuArr: fans, playerMic }],
    ...goldBefore(hand),
    ...(isLastRound ? [[113, { pSite: turn }] as Told] : []),
    ...(hand as KkfHand).hintsFor(viewer),
  ];
}

const game: MahjongGame = {
  rules: { ...plainGame, flip: true, rest: 10 },
  messages: kkf,
  requests,
  hand: KkfHand,
  // He opens his hand, lays all skins aside, and wins with the highest worth.
  firstHands: [FIRST],
  hasQuietStart: true,
  begun: (hand): Told[] => [...goldBefore(hand), [304, { FanshuArr: (hand as KkfHand).fans }]],
  restored,
  won: (hand, texts): Told[] => [...greatHand(hand, texts), winsOf(hand, texts), worthOf(hand, texts)],
};

/** The same with what friends have chosen. */
function friendsGame(rule: readonly number[]): MahjongGame {
  const { top, again, wind, middle, dice, lastRound, noCharacters, noWinds } = RULE;
  const isOut = (value: number) => (rule[noCharacters] && suitOf(value) === 2) || (rule[noWinds] && value < 5);
  const values = PLAIN_VALUES.filter((value) => !isOut(value));
  // In the order of their kinds.
  const doubles = [again, wind, dice, middle].flatMap((at, kind) => (rule[at] ? [kind + 1] : []));
  const rules: KkfRules = { ...game.rules, values, doubles, isOpenEnded: !rule[top], endsAtOnce: !rule[lastRound] };
  return { ...game, rules, tiles: () => shuffled(values) };
}

/** Its table has no message for a win with the highest worth. */
class MadHand extends KkfHand {
  override hintsFor(seat: Seat): Told[] {
    return super.hintsFor(seat).filter(([id]) => id !== 315);
  }
}

const mad: MahjongGame = { ...game, messages: fkkkf, hand: MadHand, won: (hand, texts) => [worthOf(hand, texts)] };

/** How the hand before at a desk has ended. */
const endOf = new WeakMap<Desk, Before>();

class KkfDesk extends MahjongDesk {
  protected override handFor(banker: Seat, wall: Wall): Hand {
    const hand = super.handFor(banker, wall) as KkfHand;
    hand.before = endOf.get(this.desk) ?? hand.before;
    return hand;
  }

  protected override end(): void {
    const { board, outcome } = this.hand;
    // Not every table has a message for it.
    const hasGold = 312 in this.game.messages.layouts && isGold(outcome!.kinds);
    endOf.set(this.desk, { wild: board.wild[0] ?? 0, gold: hasGold ? outcome!.winner! : -1 });
    super.end();
  }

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

const deskOf = (desk: Desk) => new KkfDesk(desk, desk.plan.areFriends ? friendsGame(desk.plan.rule) : game);

export const games: Games = { 4118: deskOf, 4120: madDesk };
