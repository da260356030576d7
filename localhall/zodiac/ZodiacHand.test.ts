/*
 * Checks how the zodiac referee settles tiles that a former winner turns over in the last phase,
 * and a few helpers that players see, such as waits and recommendations. Most tests go through
 * `turnOver`, which seats up to four prepared players, lets seat 0 flip the given tiles and
 * returns the hand in the state after that flip. The tests then read its winners, payments, stars
 * or open choices, sometimes after further answers.
 */
import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { CODE } from '../../src/variants/zodiac/codes.ts';
import { plainGame } from '../mahjong/MahjongGame.ts';
import { defaultChoice } from '../mahjong/Questions.ts';
import { readyOptions } from '../mahjong/readyOptions.ts';
import { ZodiacHand } from './ZodiacHand.ts';

interface Player {
  hand: string;
  /** The tile on which this player won before the last phase. */
  won?: string;
}

/**
 * Thirteen tiles without a pair, and at least three apart within each suit, so no single tile
 * completes them.
 */
const NOT_READY = '147万 258筒 369条 东南西北';
const onlooker: Player = { hand: NOT_READY };
const formerWinner: Player = { hand: NOT_READY, won: '1筒' };
/**
 * Three runs and a pair are complete, so only 5条 fills the gap between 4条 and 6条.
 */
const waitingFor5: Player = { hand: '123456789万 46条 99筒' };

/** Lets the first player turn over these tiles in the last phase. */
function turnOver(drawn: string, players: Player[]): ZodiacHand {
  const rules = { ...plainGame, chow: false, wild: tileValues('福禄寿') };
  // The wall starts with nine tiles, above the six at which a draw would offer a choice of tile
  // because of `hasFate`.
  const hand = new ZodiacHand(0, { tiles: tileValues('123456789万') }, rules, () => {});
  hand.zodiac = { maxTimes: 64, hasStars: true, hasAnger: false, hasFate: true };
  // Set directly, while `winners` stays empty, so that list later shows only wins on turned-over
  // tiles.
  hand.isLastPhase = true;

  for (const [index, player] of players.entries()) {
    const seat = hand.board.seats[index]!;
    seat.hand = tiles(player.hand);
    if (player.won) seat.rows = { won: tiles(player.won) };
  }
  hand.board.seats[0]!.drawn = tiles(drawn);

  hand.begin();
  // The 1 must match the offered choice, which holds the number of earlier wins, so the first
  // player needs exactly one `won` tile.
  hand.answer(0, CODE.FLIP_FIRST, [1]);
  return hand;
}

test.each([
  ['wins', CODE.WIN_ON_FLIP, tileValues('5条'), [1, 2]],
  ['passes', Opt_Enum_MJ.OPT_GUO, [], [2]],
])('if one player %s on a turned-over tile, another player can still win on it', (_, code, answer, winners) => {
  const hand = turnOver('5条', [formerWinner, waitingFor5, waitingFor5, onlooker]);
  hand.answer(1, code, answer);
  // This player doesn't answer in time.
  const { code: defaultCode, tiles: wonTiles } = defaultChoice(hand, 2);
  hand.answer(2, defaultCode, wonTiles);
  expect(hand.winners).toEqual(winners);
});

test('if a winner turns over two tiles that complete their hand, each payment names its own tile', () => {
  const winner = { hand: '123456789万 45条 99筒', won: '6条' };
  const { payments } = turnOver('3条 东 6条', [winner, onlooker, onlooker, onlooker]);
  expect(payments.map(({ tile }) => tile)).toEqual(tileValues('36条'));
});

test('a player who can win on several turned-over tiles is offered the most valuable one', () => {
  // Only with 7条, the hand consists of seven pairs.
  const waitingForPairs = { hand: '1122334455667条' };
  // 1条 also wins, as 11 123 234 456 567, and is turned over first, so taking the first winning
  // tile would fail here.
  const { openChoices } = turnOver('1条 东 7条', [formerWinner, waitingForPairs, onlooker, onlooker]);
  expect(openChoices.get(1)![0]!.tiles).toEqual(tileValues('7条'));
});

test('a player who has run out of coins can no longer win on a turned-over tile', () => {
  const hand = turnOver('5条', [formerWinner, waitingFor5, onlooker, onlooker]);
  hand.eliminate([1]);
  // Seat 2 can't win on 5条. With the only claim gone, play moves past seat 1, and these are the
  // choices of seat 2's own turn.
  expect([...hand.openChoices.keys()]).toEqual([2]);
});

// All players wait for 鼠 and 牛 and have won before.
const formerWinners: Player[] = Array(4).fill({ hand: '123456789筒 鼠鼠牛牛', won: '鼠' });

test('in the last phase, only the player who turns over a wild tile wins on it', () => {
  expect(turnOver('福', formerWinners).winners).toEqual([0]);
});

test('in the last phase, a win on a zodiac tile lights a star for each winner', () => {
  const hand = turnOver('牛', formerWinners);
  expect([hand.winners, hand.stars]).toEqual([[0, 1, 2, 3], Array(4).fill(tileValues('牛'))]);
});

test('the list of winning tiles includes the wild tiles, of which there is only one each', () => {
  const hand = new ZodiacHand(0, { tiles: [] }, { ...plainGame, wild: tileValues('福禄寿') }, () => {});
  hand.zodiac = { maxTimes: 64, hasStars: true, hasAnger: false, hasFate: false };
  const [own, other] = hand.board.seats;
  own!.hand = tiles(waitingFor5.hand);
  other!.discards = tiles('福');

  const tilesLeft = readyOptions(hand, 0)[0]!.paiArr.map(({ paiVal, leavenum }) => [paiVal, leavenum]);
  // Four 5条 are unseen, the single 福 is already discarded, and one 禄 and one 寿 remain.
  expect(tilesLeft).toEqual(tileValues('5条 福禄寿').map((value, index) => [value, [4, 0, 1, 1][index]]));
});

test('a recommendation contains all tiles that the player holds, in the order of their hand', () => {
  const hand = new ZodiacHand(0, { tiles: [] }, plainGame, () => {});
  hand.zodiac = { maxTimes: 64, hasStars: true, hasAnger: true, hasFate: false };
  hand.board.wild = tileValues('福');
  hand.board.seats[0]!.hand = tiles('鼠 3筒 福 1筒');
  expect(hand.recommendedHand(0)!.rest).toEqual(tileValues('福 13筒 鼠'));
});
