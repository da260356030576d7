import { sum } from '../../src/core/tools/sum.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { type ReplayDraft, type ReplayKind, type ReplayOper, writeReplay } from '../../src/table/replay/replayFile.ts';
import type { Desk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { perHall } from '../perHall.ts';
import type { Choice, Hand } from './Hand.ts';
import { SUMMARY_INDEX, writeSummary } from './summary.ts';

/**
 * The number of files with recorded hands and their summaries that are kept. This is enough for ten players for a week,
 * and takes about 10 MB.
 */
export const storageLimits = { files: 10_000 };

/** Recorded hands by file name, and those that are never deleted. */
const filesOf = perHall(() => new Map<string, Uint8Array>());
const permanentFilesOf = perHall(() => new Map<string, Uint8Array>());

/** Ignores the date before the file name, because all hands of a room are requested with the date of the room's end. */
export function replayFile(hall: HallServer, path: string): Uint8Array | undefined {
  const name = path.slice(path.lastIndexOf('/') + 1);
  return permanentFilesOf(hall).get(name) ?? filesOf(hall).get(name);
}

/** Keeps the recorded hands of this desk until the server stops, even when older files are deleted. */
export function keepPermanently(hall: HallServer, desk: number): void {
  for (const [name, bytes] of filesOf(hall)) {
    if (name.startsWith(`replay_data_${desk}_`)) permanentFilesOf(hall).set(name, bytes);
  }
}

/** One step in the record of a hand: a seat's move with these tiles, in the format of table messages. */
const replayStep = (operCode: number, pSite: Seat, tiles: readonly any[]): ReplayOper => ({
  operCode,
  pSite,
  paiArr: tiles.map(({ paiVal, paiflg = 0, paiIndex = 0, paiOwner = pSite }) => ({
    paiVal,
    paiflg,
    paiIndex,
    paifrom: paiOwner,
  })),
});

/** Converts a message of the table to steps in the record of the hand. */
export function toReplaySteps(id: number, message: any): ReplayOper[] {
  const { pSite = 0, paiArr = [] } = message;

  if (id === common.OPT_FAN_LAIZI) {
    // The turned-up tile, and all tiles that it has made wild.
    const values = new Set<number>([message.laizp, message.laiz, ...paiArr.map(({ paiVal }: any) => paiVal)]);
    const tiles = [...values].map((paiVal) => ({ paiVal }));
    return [replayStep(id, pSite, tiles)];
  }

  // A kong that wins at once is recorded as two moves, the kong and the win.
  if (message.optId) {
    const { optId, PaiArr, ...win } = message;
    const kongSteps = toReplaySteps(optId, { pSite, paiArr: PaiArr });
    return [...kongSteps, ...toReplaySteps(id, win)];
  }

  // The deal is recorded as one step for each seat.
  if (id === common.OPT_FA_PAI) {
    const seats = new Set<Seat>(paiArr.map(({ paiOwner }: any) => paiOwner));
    const tilesOf = (seat: Seat) => paiArr.filter(({ paiOwner }: any) => paiOwner === seat);
    return [...seats].map((seat) => replayStep(id, seat, tilesOf(seat)));
  }

  return [replayStep(id, pSite, paiArr)];
}

const { OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU, OPT_GUO } = Opt_Enum_MJ;
/** The offers and answers that a replay shows. */
const SHOWN_CODES: readonly number[] = [OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU, OPT_GUO];
/** How many offers a replay can show at once. */
const MAX_OFFERS = 4;

const padCodes = (codes: readonly number[]) => Array.from({ length: MAX_OFFERS }, (_, index) => codes[index] ?? 0);

/** Records which of the moves in `SHOWN_CODES` a seat could choose. */
export function offerReplaySteps(pSite: Seat, choices: readonly Choice[]): ReplayOper[] {
  const codes = SHOWN_CODES.filter((shown) => choices.some(({ code }) => code === shown));
  return codes.some((code) => code !== OPT_GUO)
    ? [{ operCode: common.OPT_OPERLIST, pSite, operlist: padCodes(codes) }]
    : [];
}

/** Records the move that a player has chosen. `operlist` has one entry for each seat, and the others stay 0. */
export const answerReplaySteps = (pSite: Seat, code: number): ReplayOper[] =>
  SHOWN_CODES.includes(code)
    ? [{ operCode: Opt_Enum_MJ.OPT_PLAYERACTION, pSite, operlist: padCodes([]).with(pSite, code) }]
    : [];

interface RecordedHand {
  operList: ReplayOper[];
  scores: number[];
  /** The patterns and the multiplier of won hands, by seat. */
  texts: string[];
  /** The format of the replay file, and the data that only this format contains. */
  kind?: ReplayKind;
  more?: ReplayDraft;
}

/** A finished hand in the format of replay files. */
function replayOf(desk: Desk, hand: Hand, { operList, scores, texts, more = {} }: RecordedHand): ReplayDraft {
  const { plan, players } = desk;
  const hasWinner = hand.outcome?.winner !== null;
  const beginjifen = players.map((_, seat) => desk.scoreOf(seat));
  // The last scores of a won hand are its sums. Those of a drawn hand are added to the earlier ones.
  const earlierScores = hasWinner ? [] : operList.flatMap(({ scores: payment }) => (payment ? [payment] : []));
  const lastScores = scores.map((score, seat) => score - sum(earlierScores.map((payment) => payment[seat]!)));
  return {
    gold_SiteId: desk.room,
    ruleArr: plan.rule,
    overType: hasWinner ? 1 : 2,
    maxJu: plan.hands ?? 1,
    curJu: desk.hand,
    beginjifen,
    endjifen: beginjifen.map((balance, seat) => balance + scores[seat]!),
    users: players.map((uid) => ({ uid, role: 0 })),
    operList: [...operList, { operCode: common.OPT_RESULT, pSite: 0, scores: lastScores }],
    zhuangSite: hand.banker,
    touzArr: [...hand.dice],
    huTexts: texts.flatMap((text, site) => (text ? [{ site, text }] : [])),
    ...more,
  };
}

/** Stores a finished hand for replays, and deletes the oldest files if there are too many. */
export function keepReplay(desk: Desk, hand: Hand, recorded: RecordedHand): void {
  const { recordId: id, hall } = desk;
  const files = filesOf(hall);
  const index = desk.room ? 1 : desk.hand;
  files.set(`replay_data_${id}_${index}.dat`, writeReplay(replayOf(desk, hand, recorded), recorded.kind));
  if (desk.room) {
    const summary = writeSummary(desk, hand, recorded.scores, recorded.texts);
    files.set(`replay_data_${id}_${SUMMARY_INDEX}.dat`, summary);
  }

  const surplusCount = Math.max(0, files.size - storageLimits.files);
  const oldestNames = [...files.keys()].slice(0, surplusCount);
  for (const name of oldestNames) files.delete(name);
}
