import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { ddzMsg, type PlayMessage } from '../messages/ddzMsg.ts';
import { requests } from '../messages/requests.ts';
import { type CardGame, playToBeat, type SentCard } from '../rules/CardGame.ts';
import { type CardId, faceOfValue, idsOf, SMALL_JOKER, without } from '../rules/cardIds.ts';
import { pokerHandType } from '../rules/patterns.ts';
import { LAST_HAND_TASKS } from '../rules/tasks.ts';
import {
  type CardBoard,
  type CardSeat,
  type Counts,
  emptyCardBoard,
  type pokerOperShow,
  type Turn,
} from './CardBoard.ts';

type Card = { paiVal: number };

const PASS = pokerHandType.guo;

const valuesOf = (cards: readonly Card[]) => cards.map(({ paiVal }) => paiVal);
const cardIdsOf = (cards: readonly Card[]): CardId[] => idsOf(valuesOf(cards));

/** Resets everything to the state before a hand. */
export function resetBoard(board: CardBoard): void {
  Object.assign(board, emptyCardBoard(board.seats.length, board.own));
}

/** Starts a seat's turn and clears what is shown in front of it. */
export function setTurn(board: CardBoard, seat: Seat, kind: Turn['kind'], since = 0): void {
  board.turn = { seat, kind, since };
  if (kind === 'lead') board.last = null;

  const playerInTurn = board.seats[seat];
  if (playerInTurn) {
    playerInTurn.played = null;
    playerInTurn.word = null;
  }
  clearFinishedPlayers(board);
}

/**
 * Clears the last plays of players without cards, because they have no more turns that would do so. The play that has
 * to be beaten stays.
 */
function clearFinishedPlayers({ seats, last }: CardBoard): void {
  for (const [site, seat] of seats.entries()) {
    const hasFinished = seat.place > 0;
    if (hasFinished && last?.site !== site) seat.played = null;
  }
}

/** Ends a seat's turn with a call or a pass, which is shown in place of its last play. */
export function setSeatWord(board: CardBoard, site: Seat, word: pokerOperShow): void {
  const seat = board.seats[site];
  if (seat) Object.assign(seat, { word, played: null });
  if (board.turn?.seat === site) board.turn = null;
}

/** Shows a play or a pass in front of a seat. */
function showPlay(game: CardGame, board: CardBoard, seat: CardSeat, code: number, cards: SentCard[]): void {
  if (code === PASS) {
    seat.played = null;
    seat.word = 'buchu';
    return;
  }

  const mainCount = game.analyser.getPaiXingNums(code, cards.length);
  seat.played = { res: code, cards, main: mainCount, follows: !!board.last };
  seat.word = null;

  const hasJoker = cards.some(({ paiVal }) => faceOfValue(paiVal) >= SMALL_JOKER);
  if (hasJoker) board.jokerOut = true;
}

/** Applies a play or a pass. The player's own play is applied at once, before the server confirms it. */
export const applyPlay =
  (game: CardGame) =>
  (board: CardBoard, { pSite, codeId, paiArr }: Pick<PlayMessage, 'pSite' | 'codeId' | 'paiArr'>): void => {
    const seat = board.seats[pSite];
    if (!seat) return;

    const cards = paiArr.map(({ paiVal, paifrom }) => ({ paiVal, paifrom }));
    showPlay(game, board, seat, codeId, cards);
    if (board.turn?.seat === pSite) board.turn = null;
    if (codeId === PASS) return;

    seat.cards = without(seat.cards, valuesOf(cards));
    seat.count = Math.max(0, seat.count - cards.length);
    board.last = playToBeat(game, board, codeId, cards, pSite);
  };

/**
 * Deals the cards. If nobody has called, this happens again in the same hand, so everything from the previous deal is
 * cleared.
 */
export function dealCards(board: CardBoard, { paiArr }: MessageOf<typeof ddzMsg.OPT_FA_PAI>): void {
  board.bottom = [];
  board.turn = null;

  const ownCards = paiArr.filter(({ paiOwner }) => paiOwner === board.own);
  for (const [site, seat] of board.seats.entries()) {
    const isOwn = site === board.own;
    seat.cards = isOwn ? cardIdsOf(ownCards) : [];
    // All players get the same number of cards.
    seat.count = ownCards.length;
    seat.played = null;
    seat.word = null;
    seat.isOpen = false;
  }
}

export const startCallTurn =
  (kind: 'call' | 'grab') =>
  (board: CardBoard, { pSite }: { pSite: Seat }): void =>
    setTurn(board, pSite, kind);

export const setCallAnswer = (board: CardBoard, { pSite, IsJiaoDz }: MessageOf<typeof ddzMsg.CALL>): void =>
  setSeatWord(board, pSite, IsJiaoDz ? 'jiaodizhu' : 'bujiao');

export const setGrabAnswer = (board: CardBoard, { pSite, IsQiangDz }: MessageOf<typeof ddzMsg.GRAB>): void =>
  setSeatWord(board, pSite, IsQiangDz ? 'qiangdizhu' : 'buqiang');

/** Some servers send 0 for a multiplier that hasn't grown yet. */
export const validMultiple = (beishu: number): number => Math.max(1, beishu);

export function setLandlord(board: CardBoard, { dizuSite, beishu }: MessageOf<typeof ddzMsg.LANDLORD>): void {
  Object.assign(board, { landlord: dizuSite, multiple: validMultiple(beishu), isCalling: false, turn: null });
}

const landlordOf = (game: CardGame, banker: Seat) => (game.isBankerAlone ? banker : -1);

/** Moves the bottom cards to the banker's hand. */
export const moveBottomCards =
  (game: CardGame) =>
  (
    board: CardBoard,
    { pSite, paiArr, dipai_task: pattern, dipai_task_beishu: factor }: MessageOf<typeof ddzMsg.BOTTOM_CARDS_TAKEN>,
  ): void => {
    // The calls are over, so their texts disappear.
    board.landlord = landlordOf(game, pSite);
    board.isCalling = false;
    for (const seat of board.seats) seat.word = null;

    const values = paiArr.map(({ dipaival }) => dipaival);
    board.bottom = idsOf(values);
    board.bonus = { pattern, factor };

    const banker = board.seats[pSite];
    if (!banker) return;

    banker.count += values.length;
    const isHandKnown = banker.cards.length > 0;
    if (isHandKnown) banker.cards = [...banker.cards, ...idsOf(values, banker.cards)];
  };

/** Operations that change the multiplier while the landlord is being chosen. */
const CALLS: readonly number[] = [requests.CALL, requests.GRAB];

export function setMultiple(board: CardBoard, { beishu, opt: cause }: MessageOf<typeof ddzMsg.MULTIPLIER>): void {
  board.multiple = validMultiple(beishu);
  board.isCalling = CALLS.includes(cause);
}

export const startLead = (board: CardBoard, { pSite }: MessageOf<typeof ddzMsg.OPT_ZHUANGCHU_PAI>): void => {
  for (const seat of board.seats) Object.assign(seat, { played: null, word: null });
  setTurn(board, pSite, 'lead');
};

/** The kinds of turns, by their numbers in messages. */
const TURN_KINDS: Record<number, Turn['kind'] | undefined> = { 1: 'lead', 2: 'follow' };

export function updateTurn(board: CardBoard, { pSite, opt }: MessageOf<typeof ddzMsg.TURN>): void {
  const kind = TURN_KINDS[opt];
  if (!kind) return;

  const { turn } = board;
  // After a reconnect the server announces the same turn again. Its time keeps running.
  const isSameTurn = turn?.seat === pSite && turn.kind === kind;
  setTurn(board, pSite, kind, isSameTurn ? turn.since : 0);
}

export function storeOfferIndex(board: CardBoard, { pSite, operIndex }: MessageOf<typeof ddzMsg.OPT_OPERLIST>): void {
  if (pSite === board.own) board.index = operIndex;
}

export function openHands(board: CardBoard, { playerArr }: MessageOf<typeof ddzMsg.OPEN_HANDS>): void {
  for (const [site, { paiArr }] of playerArr.entries()) {
    const seat = board.seats[site];
    if (!seat || !paiArr.length) continue;
    seat.isOpen = true;
    if (site !== board.own) seat.cards = cardIdsOf(paiArr);
  }
}

/** Values of `sendtype` in `LAST_PLAY_TASK`. */
const TASK = { removed: 0, completed: 1, shown: 2 };

/** Handles `LAST_PLAY_TASK`: a bonus task for the last play of the hand is shown, completed or removed. */
export function setTask(
  board: CardBoard,
  { DeskTsk: number, DeskTskBei: factor, sendtype }: MessageOf<typeof ddzMsg.LAST_PLAY_TASK>,
): void {
  const isUnknownType = sendtype > TASK.shown;
  if (isUnknownType) return;

  if (sendtype === TASK.shown) {
    const isKnownTask = !!LAST_HAND_TASKS[number - 1];
    if (!isKnownTask) return;
    board.task = { number, factor };
    board.isTaskDone = false;
  } else if (sendtype === TASK.completed) {
    // A completed task without a reward isn't shown.
    board.task = factor > 0 ? { number, factor } : null;
    board.isTaskDone = true;
  } else {
    board.task = null;
    board.isTaskDone = false;
  }
}

export function setBottomCards(board: CardBoard, { dipaiArr }: MessageOf<typeof ddzMsg.BOTTOM_CARDS_SHOWN>): void {
  board.bottom = idsOf(dipaiArr.map(({ dipaival }) => dipaival));
}

export function updateCounter(board: CardBoard, { shengYuArr, yiChuArr }: MessageOf<typeof ddzMsg.CARD_COUNTS>): void {
  const byFace = (list: typeof shengYuArr): Counts => Object.fromEntries(list.map(({ val, num }) => [val, num]));
  board.counter = { left: byFace(shengYuArr), played: byFace(yiChuArr) };
}

/** Stores which players are on auto-play. */
export function setTrustees(board: CardBoard, { tuoGuanArr }: MessageOf<typeof ddzMsg.OPT_TUOGUAN>): void {
  // After a reconnect, the server also sends this at the end of the hand, when nobody is on auto-play any more.
  if (board.isOver) return;
  for (const [site, { status }] of tuoGuanArr.entries()) {
    const seat = board.seats[site];
    if (seat) seat.auto = status;
  }
}

/** Handles `OPT_DAOPAI`: the hand has ended, and the cards that the players have left are laid open. */
export function endHand(board: CardBoard, { playerArr }: MessageOf<typeof ddzMsg.OPT_DAOPAI>): void {
  board.turn = null;
  board.isOver = true;

  for (const { pSite, handArr } of playerArr) {
    const seat = board.seats[pSite];
    if (!seat) continue;

    seat.cards = cardIdsOf(handArr);
    seat.count = handArr.length;
    seat.auto = 0;
    seat.word = null;
    // The player's remaining cards are now shown where their last play was. The winner has none, so their last play
    // stays.
    if (handArr.length) seat.played = null;
  }
}

/** The lowest values of `deskState` while the hand is being played, and once it has ended. */
const [PLAYING, ENDED] = [30, 60];

type WholeTable = MessageOf<typeof ddzMsg.OPT_RECONECT>;

/**
 * Handles `OPT_RECONECT`: restores the whole table. `playingState` is the first state in which the hand is being
 * played.
 */
export const restore =
  (game: CardGame, playingState = PLAYING) =>
  (board: CardBoard, message: WholeTable): void => {
    const { deskState, zhuangSite: banker, beishu, dipaiArr } = message;
    const { curruser: seatInTurn, curropt: turnNumber, currwate_begin: turnTimes } = message;
    const isPlayed = deskState >= playingState;
    const isOver = deskState >= ENDED;
    const { spring: springBefore, index } = board;

    resetBoard(board);
    // The message doesn't contain the number of the question. Servers may send it again only if it has changed.
    board.index = index;
    board.landlord = landlordOf(game, banker);
    board.multiple = validMultiple(beishu);
    board.isCalling = !isPlayed;
    board.isOver = isOver;
    board.asked = turnTimes;
    // The message doesn't contain the spring, but the settlement still shows it after the end of the hand.
    board.spring = isOver ? springBefore : 0;

    const bottomValues = dipaiArr.map(({ dipaival }) => dipaival);
    board.bottom = idsOf(bottomValues.filter((value) => value > 0));

    restoreHands(board, message);
    if (isOver) restoreRemainingCards(board, message);
    else restorePlays(game, board, message);

    const turnKind = TURN_KINDS[turnNumber];
    const isTurnRunning = isPlayed && !isOver && seatInTurn >= 0;
    if (turnKind && isTurnRunning) setTurn(board, seatInTurn, turnKind, turnTimes[seatInTurn]);
  };

export function restoreHands({ seats }: CardBoard, { playerArr }: Pick<WholeTable, 'playerArr'>): void {
  for (const { pSite, handNum, showArr } of playerArr) {
    const seat = seats[pSite];
    if (!seat) continue;
    seat.count = handNum;
    seat.cards = cardIdsOf(showArr.filter(({ paiVal }) => paiVal > 0));
  }
}

/** After the end of a hand, `operArr` contains the cards that the others were left with. The winner has none. */
function restoreRemainingCards({ seats, own }: CardBoard, { operArr }: WholeTable): void {
  for (const { optsite, paiArr } of [...operArr].reverse()) {
    const seat = seats[optsite];
    if (seat && optsite !== own) seat.cards = cardIdsOf(paiArr);
  }
}

/** Restores the last play or pass of each player. The message lists the latest one first. */
function restorePlays(game: CardGame, board: CardBoard, { operArr, curruser: seatInTurn }: WholeTable): void {
  const oldestFirst = [...operArr].reverse();
  for (const { operCode: code, optsite: site, paiArr } of oldestFirst) {
    const seat = board.seats[site];
    if (!seat) continue;

    const cards = paiArr.map(({ paiVal, hold }) => ({ paiVal, paifrom: hold }));
    showPlay(game, board, seat, code, cards);

    // Nobody has to beat a pass or their own play.
    const hasToBeBeaten = code !== PASS && site !== seatInTurn;
    if (hasToBeBeaten) board.last = playToBeat(game, board, code, cards, site);
  }
}

/** What a player has answered, by `JiaoFen`. */
const CALL_WORDS = [null, 'bujiao', 'jiaodizhu', 'buqiang', 'qiangdizhu'] as const;
const JOKER_COUNT = 2;
const CALL_KINDS: Record<number, Turn['kind'] | undefined> = {
  [ddzMsg.CALL_REQUEST]: 'call',
  [ddzMsg.GRAB_REQUEST]: 'grab',
};

/** Handles `CALL_STATE`: restores what `OPT_RECONECT` omits, such as the calls for the landlord's role. */
export function restoreCalling(board: CardBoard, message: MessageOf<typeof ddzMsg.CALL_STATE>): void {
  const { WantCode: expectedId, curruser: seatInTurn, PlayerArr: calls, leftwang: jokersLeft } = message;
  board.bonus = { pattern: message.dipai_task, factor: message.dipai_task_beishu };
  board.jokerOut = jokersLeft < JOKER_COUNT;

  const areCallsOver = expectedId === ddzMsg.BOTTOM_CARDS_TAKEN;
  if (areCallsOver) {
    board.landlord = message.DiZhuSite;
    board.isCalling = false;
  }

  // If the server is waiting for a call, show the earlier ones and start the player's turn.
  const turnKind = CALL_KINDS[expectedId];
  if (!turnKind) return;

  for (const { pSite, JiaoFen: call } of calls) {
    const seat = board.seats[pSite];
    if (seat) seat.word = CALL_WORDS[call] ?? null;
  }

  setTurn(board, seatInTurn, turnKind, board.asked[seatInTurn]);
}
