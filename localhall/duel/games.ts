import { optionsOf } from '../../src/services/rooms/roomOptions.ts';
import { handOf, hasDeclared } from '../../src/table/board/Board.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { beastMessages, messages, requests } from '../../src/variants/duel/messages.ts';
import type { Games } from '../Desk.ts';
import type { Wins } from '../mahjong/Hand.ts';
import { type MahjongGame, type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { winsMessage, winTexts } from '../mahjong/resultMessages.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { randomBelow } from '../random.ts';
import { DuelDesk, treasureOf } from './DuelDesk.ts';
import { DuelHand, FLOWER, MAX_MULTIPLE } from './DuelHand.ts';

/** The game is played with winds, dragons and the characters suit (万) only. */
const VALUES = PLAIN_VALUES.filter((value) => value < 10 || (value > 20 && value < 30));

/** All tiles in random order, with one of each flower unless the rules exclude them. */
function tilesFor(rule: readonly number[]): number[] {
  const tiles = shuffled(VALUES);
  const hasNoFlowers = optionsOf(4040, rule).noFlowers || optionsOf(4115, rule).noFlowers;
  if (hasNoFlowers) return tiles;

  for (let flower = FLOWER; flower < FLOWER + 8; flower++) {
    tiles.splice(randomBelow(tiles.length + 1), 0, flower);
  }
  return tiles;
}

const sentTile = (value: number) => ({ paiVal: value, paiflg: 0 });

/** The winning hand, with everything that added to its score. */
function winRecord(hand: DuelHand, wins: Wins): object {
  const { winner, kinds } = hand.outcome!;
  const seat = hand.board.seats[winner!]!;

  // After the patterns, the list contains both players' multipliers and the sum of the fans, without names.
  const patterns = kinds.map(({ name, times }) => ({ huname: name, fan: times }));
  const fanSum = kinds.reduce((sum, { times }) => sum + times, 0);
  const totals = [hand.multiples[winner!]!, hand.multiples[1 - winner!]!, fanSum];
  const hunameArr = [...patterns, ...totals.map((fan) => ({ huname: '', fan }))];

  return {
    zhuangsite: hand.banker,
    husite: winner,
    handArr: seat.hand.map(({ value }) => sentTile(value)),
    lpaiVal: seat.drawn[0]?.value,
    cpgArr: seat.melds.map(({ code, tiles }) => ({
      operCode: code,
      paiArr: tiles.map(({ value, flag }) => ({ paiVal: value, paiflg: flag })),
    })),
    buhuaArr: seat.rows.flowers?.map(({ value }) => sentTile(value)),
    hunameArr,
    scoreArr: winTexts(hand, wins).map((strContent) => ({ strContent })),
  };
}

function restoreMessages(hand: DuelHand, viewer: number): OutgoingMessage[] {
  const { seats } = hand.board;
  const opponent = 1 - viewer;
  const restored = [
    outgoing(messages.OPT_RECONECT_ERRENMJ, {
      beishuArr: hand.multiples,
      tingstateArr: seats.map((seat) => Number(hasDeclared(seat))),
      maxbeiShu: MAX_MULTIPLE,
    }),
  ];

  const seesOpponentsHand = hasDeclared(seats[viewer]!);
  if (seesOpponentsHand) {
    const handpaiArr = handOf(seats[opponent]!).map(({ value }) => sentTile(value));
    restored.push(outgoing(messages.OPT_HANDPAI_ERRENMJ, { pSite: opponent, handpaiArr }));
  }

  if (hand.mayDouble(opponent)) restored.push(outgoing(messages.OPT_TIP_ERRENMJ, { pSite: opponent }));

  // Sent last, because the client turns up the treasure tile again before it shows what follows.
  if (hand.treasure) restored.push(outgoing(messages.OPT_BAIPAI_ERRENMJ, { ...treasureOf(hand), isconn: 1 }));

  return restored;
}

const errenmj: MahjongGame<DuelHand> = {
  rules: { chow: true, winOnDiscard: true, undrawnTiles: 0, values: VALUES, kongsAfterDeclaring: true },
  messages,
  requests,
  handClass: DuelHand,
  tiles: tilesFor,
  drawMessageIds: [messages.OPT_FAPAI_BUHUA],
  // A player's first hand: they replace flowers, the red dragon is the treasure tile, and discarding the green dragon
  // declares a ready hand. They can double when the opponent discards 1万 and when they draw 4万, and win with 7万.
  firstHands: [
    ['2345678万 中中中 东发 春梅 东秋 9万 4万 西兰 7万', '南南西北北白白 35689万 夏 5万 1万 西南发白', '中'],
  ],
  hasQuietStart: true,
  restoreMessages,
  winMessages: (hand, wins): OutgoingMessage[] => [outgoing(messages.PIAOFEN, winRecord(hand, wins))],
};

const shennbz: typeof errenmj = {
  ...errenmj,
  messages: beastMessages,
  firstHands: undefined,
  winMessages: (hand, wins): OutgoingMessage[] => [...errenmj.winMessages!(hand, wins), winsMessage(hand, wins)],
};

export const games: Games = {
  4040: (desk) => new DuelDesk(desk, errenmj),
  4115: (desk) => new DuelDesk(desk, shennbz),
};
