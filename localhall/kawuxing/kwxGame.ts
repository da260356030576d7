import { COVERED_FLAG, handOf, type Tile } from '../../src/table/board/Board.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { DRAWN_FLAG } from '../../src/variants/kawuxing/changes.ts';
import { plain } from '../../src/variants/kawuxing/messages.ts';
import type { Hand, Wins } from '../mahjong/Hand.ts';
import { type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { worthText } from '../mahjong/resultMessages.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { type KwxGame, visibleTiles } from './KwxDesk.ts';
import { isHorseHit, KwxHand, type KwxRules } from './KwxHand.ts';

/** Dragons, bamboo and dots. */
export const VALUES = [5, 6, 7, 10, 11, 12, 13, 14, 15, 16, 17, 18, 32, 33, 34, 35, 36, 37, 38, 39, 40];

/**
 * The current tiles of a revealed hand, with flags that tell whether each was drawn since then, is open, or lies face
 * down.
 */
function shownTiles({ board }: Hand, seat: Seat) {
  const seatTiles = board.seats[seat]!;
  const placementFlag = (tile: Tile) => {
    if (seatTiles.drawn.includes(tile)) return DRAWN_FLAG;
    return tile.facing === 'up' ? 0 : COVERED_FLAG;
  };
  return handOf(seatTiles).map((tile) => ({ paiVal: tile.value, paiflg: tile.flag + placementFlag(tile) }));
}

/** Reports the horses (bonus tiles) drawn after a self-drawn win, if any, and the winner's patterns. */
function winEffects(hand: KwxHand): OutgoingMessage[] {
  const { outcome, horses, doublings, isCounted } = hand;
  const { winner, kinds } = outcome!;

  // Other factors, such as kongs, are only named in the settlement. Here, they would make a plain win look special.
  const patterns = kinds.filter(({ times }, index) => index === 0 || times > 1);
  const names = patterns.map(({ name }) => name);
  const announcedName = isCounted ? names.join(' ') : names[0]!;
  const huname = doublings.map((_, seat) => (seat === winner ? announcedName : ''));
  const nameMessage = outgoing(plain.PATTERN_NAMES, { huname });

  return horses.length ? [horsesMessage(hand), nameMessage] : [nameMessage];
}

function horsesMessage(hand: KwxHand): OutgoingMessage {
  const { outcome, horses, horseHits, isCounted, doublings, totalDoublings } = hand;
  const winner = outcome!.winner!;
  const sentHorses = horses.map((paiVal) => ({ paiVal, iszhongma: Number(isHorseHit(paiVal)) }));
  // The client starts at `init_hufen` and adds 1 for each hit. In games that don't report doublings, `init_hufen` tells
  // whether a single horse (bonus tile) is drawn.
  const counts = isCounted
    ? { hufen: totalDoublings[winner], init_hufen: doublings[winner] }
    : { hufen: horseHits, init_hufen: Number(horses.length === 1) };
  return outgoing(plain.HORSES, { ismaima: 1, maima_data: sentHorses, maima_site: winner, ...counts });
}

const doublingMessages = ({ isCounted, doublings }: KwxHand): OutgoingMessage[] =>
  isCounted ? [outgoing(plain.WIN_MULTIPLIERS, { hufen: doublings })] : [];

/**
 * Returns the messages for a player who reconnects. `waitFields` returns the fields that tell what a revealed hand
 * waits for.
 */
function restoreMessages(hand: KwxHand, viewer: Seat, waitFields: KwxGame['waitFields']): OutgoingMessage[] {
  const { shown, raises, isDoubled, board } = hand;
  const hands = [...shown.keys()].map((pSite) => ({
    pSite,
    liangDaopaiArr: visibleTiles(pSite === viewer, shownTiles(hand, pSite)),
    ...waitFields(hand.currentReadyWay(pSite)),
  }));

  // `piaoOver` is 1 for players who haven't chosen by how much they raise the stake.
  const piaoArr = board.seats.map((_, seat) => ({ piao: raises[seat] ?? 0, piaoOver: Number(!(seat in raises)) }));
  const extraFields = { piaoArr, isshanglou: isDoubled ? 2 : 0 };
  // Not every game's message has all of these fields. Those that it lacks aren't sent.
  const state = { ...extraFields, playerLiangDataArr: hands, playerLiangDataArr1: hands };

  // The multipliers aren't shown before the deal.
  const isDealt = board.seats.some((seat) => seat.hand.length > 0);
  return [outgoing(plain.Reconect_SELF, state), ...(isDealt ? doublingMessages(hand) : [])];
}

function winMessages(hand: KwxHand, wins: Wins): OutgoingMessage[] {
  const { board, raises, shown, outcome, paysForAll, isCounted, totalDoublings } = hand;
  const playArr = board.seats.map((_, site) => {
    const win = wins.get(site);
    const discarderText = site === outcome!.from ? '点炮' : '';
    const txt_2 = win ? worthText(win) : discarderText;
    return { site, piao: raises[site] ?? 0, txt_1: win?.names.join(' '), txt_2 };
  });

  const liangbao = board.seats.map((_, seat) => ({
    liangdao: Number(shown.has(seat)),
    bao: Number(paysForAll && seat === outcome!.from),
  }));

  const record = outgoing(plain.HAND_RECORD, { playArr, liangbao });
  // The players have seen the horses (bonus tiles) by now, so the multiplier next to the winner includes them.
  return isCounted ? [outgoing(plain.WIN_MULTIPLIERS, { hufen: totalDoublings }), record] : [record];
}

/** What replays of all these games show in addition to the moves: everything else that multiplies a win. */
const RECORDED_MESSAGES = [plain.EQUAL_DICE, plain.REVEALED_HAND, plain.WIN_MULTIPLIERS, plain.HORSES];

type GameOptions = Omit<Partial<KwxGame>, 'rules'> &
  Pick<KwxGame, 'messages' | 'waitFields'> & { rules: Partial<KwxRules> };

/** Defines a 卡五星 game by the options that differ from the usual ones below. */
export const kwxGame = ({ rules, waitFields, recordedMessages = [], ...otherOptions }: GameOptions): KwxGame => {
  const allRules: KwxRules = {
    chow: false,
    winOnDiscard: true,
    undrawnTiles: 0,
    values: VALUES,
    horses: 1,
    least: 1,
    ...rules,
  };

  return {
    rules: allRules,
    stakeFactor: 10_000,
    handClass: KwxHand,
    tiles: () => shuffled(VALUES, undefined, allRules.copies),
    drawMessageIds: [plain.OPT_FAPAI_BUHUA],
    waitFields,
    recordedMessages: [...RECORDED_MESSAGES, ...recordedMessages],
    startMessages: doublingMessages,
    // Games whose messages don't include the horses (bonus tiles) or the names of patterns skip that message.
    winEffects: (hand) => winEffects(hand).filter(([id]) => otherOptions.messages.layoutOf(id)),
    restoreMessages: (hand, viewer) => restoreMessages(hand, viewer, waitFields),
    winMessages,
    ...otherOptions,
  };
};
