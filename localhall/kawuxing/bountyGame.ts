import { shuffleArray } from '../../src/core/tools/random.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { FLAGS } from '../../src/variants/kawuxing/bounty/bonds.ts';
import { bounty as messages, requests } from '../../src/variants/kawuxing/bounty/messages.ts';
import { RED_FACES, valueOfFace } from '../../src/variants/kawuxing/bounty/redFives.ts';
import type { Wins } from '../mahjong/Hand.ts';
import { type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { BountyHand } from './BountyHand.ts';
import { crazyWaits } from './crazyWaits.ts';
import { kwxGame, VALUES } from './kwxGame.ts';

/** Four of each tile and flag (special tile). In each suit, one of the fives is red. */
function allTiles(): number[] {
  const four = [...VALUES, ...FLAGS].flatMap((value) => Array<number>(4).fill(value));
  for (const face of RED_FACES) four[four.indexOf(valueOfFace(face))] = face;
  return shuffleArray(four);
}

const toSentTiles = (values: readonly number[]) => values.map((paiVal) => ({ paiVal, paiflg: 0 }));

const baseGame = kwxGame({
  messages,
  requests,
  rules: { isCrazy: true, cap: 1024 },
  handClass: BountyHand,
  tiles: allTiles,
  ...crazyWaits,
  recordedMessages: [...crazyWaits.recordedMessages!, messages.BOUNTIES, messages.PLANTED_FLAG],
  // In the arranged first hand, the player can lay aside three flags (special tiles) that together raise the
  // multiplier, and then has a ready hand. 鼠 stands for a red 5条 here, because both have the same value.
  hasQuietStart: true,
  firstHands: [
    ['2224677条 1236筒 鼠宝猴 猪 8筒 9条 7筒', '1188条 122445569筒 3条', '2334678条 157778筒 6条', '7条 ? 9条'],
  ],
});

/**
 * The messages for a player who reconnects, with the bounties (tile values that double wins) and the flags (special
 * tiles) that players have laid aside.
 */
function restoreMessages(hand: BountyHand, viewer: Seat): OutgoingMessage[] {
  const plantedFlags = hand.board.seats.map(({ rows }) => ({
    paival: rows.flowers?.map(({ value }) => value).filter((value) => FLAGS.includes(value)),
  }));

  const extraFields = {
    rewardPaiDataArr: toSentTiles(hand.bounties),
    cqDataArr1: plantedFlags,
    zhanqiArr: hand.allFlags,
    ewPaiNum: hand.winBountyCount,
  };

  return baseGame.restoreMessages!(hand, viewer).map(([id, draft]) => [id, { ...draft, ...extraFields }]);
}

/** The bounties (tile values that double wins) revealed by the win are shown before its other effects. */
function winEffects(hand: BountyHand): OutgoingMessage[] {
  const { bounties, winBountyCount } = hand;
  const rewardPaiDataArr = toSentTiles(winBountyCount ? bounties.slice(-winBountyCount) : []);
  return [outgoing(messages.BOUNTIES, { rewardState: 2, rewardPaiDataArr }), ...baseGame.winEffects!(hand)];
}

function winMessages(hand: BountyHand, wins: Wins): OutgoingMessage[] {
  const extraFields = { xsPaiArr: hand.bounties, ewPaiNum: hand.winBountyCount };
  return baseGame.winMessages!(hand, wins).map(([id, draft]) => [id, { ...draft, ...extraFields }]);
}

export const bountyGame = { ...baseGame, restoreMessages, winEffects, winMessages };
