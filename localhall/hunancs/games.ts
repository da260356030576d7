import { hasDeclared } from '../../src/table/board/Board.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { messages, requests } from '../../src/variants/hunancs/messages.ts';
import type { Games } from '../Desk.ts';
import { type MahjongGame, type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { countHits } from './birds.ts';
import { ChangshaDesk } from './ChangshaDesk.ts';
import { ChangshaHand } from './ChangshaHand.ts';

/** Sent instead of the discarder's seat after a self-drawn win. */
const SELF_DRAWN = 5;

/** Messages that show the names of the winner's patterns, and the birds (bonus tiles) drawn after the win. */
function showWin({ board, banker, outcome, birds }: ChangshaHand): OutgoingMessage[] {
  const { winner, from: discarder, kinds } = outcome!;

  const patternNames = kinds.map(({ name }) => name).join(' ');
  const namesBySeat = board.seats.map((_, seat) => (seat === winner ? patternNames : ''));

  const birdsBySeat = board.seats.map((_, seat) => {
    const hits = birds.filter((bird) => bird.seat === seat);
    return { huflag: Number(seat === winner), zhongniaoVal: hits.map(({ value }) => value) };
  });

  // The client reads the number of hits from `zhaniao` after a self-drawn win, and from `paozhaniao` after a win on a
  // discard.
  const isSelfDrawn = discarder === null;
  const hitCounts = countHits(birds).map((count) => (isSelfDrawn ? { zhaniao: count } : { paozhaniao: count }));

  return [
    outgoing(messages.PATTERN_NAMES, { huname: namesBySeat }),
    outgoing(messages.BIRDS, {
      zhuangSite: banker,
      finalNiaoArr: birds.map(({ value }) => ({ val: value })),
      finalNiaoDataArr: birdsBySeat,
      pao_user: isSelfDrawn ? SELF_DRAWN : discarder,
      paoniaoData: hitCounts,
    }),
  ];
}

const changsha: MahjongGame<ChangshaHand> = {
  rules: { chow: true, winOnDiscard: true, undrawnTiles: 2 },
  messages,
  requests,
  handClass: ChangshaHand,
  tiles: () => shuffled(SUITED_VALUES),
  // Arranged tiles for a player's first two hands, which show a special rule: a kong can turn up two tiles from the
  // wall instead of drawing one. In the first hand, the player's kong of 5s turns up a tile that wins. In the second
  // hand it doesn't, so the player goes on and can only discard what they draw.
  firstHands: [
    ['23455556778899筒 9筒 1条', '1筒', '1筒', '2筒', '5条 1万'],
    ['23455556778899条 1筒 1万 ? 6条', '1条', '1条', '2条', '5筒 9筒'],
  ],
  // Ordinary recorded moves don't say that tiles were turned up from the wall after a kong, or that one of them has won.
  // A win before the first discard isn't a move at all.
  recordedMessages: [
    messages.EARLY_WIN,
    messages.EARLY_WIN_HIDDEN,
    messages.OPENED_TILES,
    messages.OPT_HU,
    messages.BIRDS,
  ],
  winEffects: showWin,
  restoreMessages: (hand, viewer): OutgoingMessage[] => [
    outgoing(messages.Reconect_SELF, {
      playerData: hand.board.seats.map((seat, site) => ({
        piao: hand.raises[site],
        state: Number(!hand.undecidedSeats.includes(site)),
        IsKaiGang: Number(hasDeclared(seat)),
      })),
    }),
    ...hand.board.wild.map((laizp): OutgoingMessage => outgoing(messages.OPT_FAN_LAIZI, { laizp, paiflg1: 1 })),
    // The player who has to answer receives the question with its tiles instead.
    ...(hand.publicQuestion && !hand.questionOf(viewer) ? [hand.publicQuestion] : []),
  ],
};

const withWild: typeof changsha = {
  ...changsha,
  rules: { ...changsha.rules, turnsUpWild: true },
  firstHands: undefined,
};

export const games: Games = {
  4136: (desk) => new ChangshaDesk(desk, changsha),
  4149: (desk) => new ChangshaDesk(desk, withWild),
};
