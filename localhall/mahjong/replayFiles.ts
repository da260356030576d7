import { sum } from '../../src/core/tools/sum.ts';
import { common } from '../../src/table/protocol/common.ts';
import { type ReplayDraft, type ReplayKind, type ReplayOper, writeReplay } from '../../src/table/replay/replayFile.ts';
import type { Desk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { perHall } from '../perHall.ts';
import type { Hand, Wins } from './Hand.ts';
import { winTexts } from './resultMessages.ts';
import { SUMMARY_INDEX, writeSummary } from './summary.ts';

/**
 * The number of files with recorded hands and their summaries that are kept. This is enough for ten players for a week,
 * and takes about 10 MB.
 */
export const storageLimits = { files: 10_000 };

/** Recorded hands by file name, and those that are never deleted. */
const filesOf = perHall(() => new Map<string, Uint8Array>());
const permanentFilesOf = perHall(() => new Map<string, Uint8Array>());

/** How the names of all files of a desk begin. The rest is the number of the hand, or `SUMMARY_INDEX`. */
const prefixOf = (recordId: number) => `replay_data_${recordId}_`;

/** Ignores the date before the file name, because all hands of a room are requested with the date of the room's end. */
export function replayFile(hall: HallServer, path: string): Uint8Array | undefined {
  const name = path.slice(path.lastIndexOf('/') + 1);
  return permanentFilesOf(hall).get(name) ?? filesOf(hall).get(name);
}

/** Keeps the recorded hands of this desk until the server stops, even when older files are deleted. */
export function keepPermanently(hall: HallServer, recordId: number): void {
  for (const [name, bytes] of filesOf(hall)) {
    if (name.startsWith(prefixOf(recordId))) permanentFilesOf(hall).set(name, bytes);
  }
}

interface RecordedHand {
  operList: ReplayOper[];
  scores: number[];
  wins: Wins;
  /** The format of the replay file, and the data that only this format contains. */
  kind?: ReplayKind;
  more?: ReplayDraft;
}

/** Stores a finished hand for replays, and deletes the oldest files if there are too many. */
export function keepReplay(desk: Desk, hand: Hand, recorded: RecordedHand): void {
  const files = filesOf(desk.hall);
  const prefix = prefixOf(desk.recordId);
  const replay = writeReplay(replayOf(desk, hand, recorded), recorded.kind);

  const isFriendRoom = !desk.room;
  if (isFriendRoom) {
    files.set(`${prefix}${desk.hand}.dat`, replay);
  } else {
    files.set(`${prefix}1.dat`, replay);
    files.set(`${prefix}${SUMMARY_INDEX}.dat`, writeSummary(desk, hand, recorded.scores, recorded.wins));
  }

  const surplusCount = Math.max(0, files.size - storageLimits.files);
  const oldestNames = [...files.keys()].slice(0, surplusCount);
  for (const name of oldestNames) files.delete(name);
}

/** Returns a finished hand in the format of replay files. */
function replayOf(desk: Desk, hand: Hand, { operList, scores, wins, more = {} }: RecordedHand): ReplayDraft {
  const { plan, players } = desk;
  const hasWinner = hand.outcome?.winner !== null;
  const beginjifen = players.map((_, seat) => desk.scoreOf(seat));
  const lastScores = hasWinner ? scores : withoutPayments(scores, operList);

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
    huTexts: winTexts(hand, wins).flatMap((text, site) => (text ? [{ site, text }] : [])),
    ...more,
  };
}

/**
 * Returns the part of the scores that wasn't paid during the hand. If nobody has won, replays add the last scores to the
 * earlier payments. After a win, they show the last scores as the sums.
 */
function withoutPayments(scores: readonly number[], operList: readonly ReplayOper[]): number[] {
  const payments = operList.flatMap((step) => (step.scores ? [step.scores] : []));
  return scores.map((score, seat) => score - sum(payments.map((payment) => payment[seat]!)));
}
