import { storeWinners } from '../client/end.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { defineSteps, type Steps } from '../client/steps.ts';
import { type HAND_RECORD, optional } from '../protocol/common.ts';
import type { Body } from '../protocol/layouts.ts';
import { parseResultWords } from '../protocol/resultWords.ts';
import type { Seat } from '../protocol/seats.ts';

type HandRecord = Body<typeof HAND_RECORD>;

/**
 * Additional fields for the data of tables that receive a record of each hand (`HAND_RECORD`). Used with
 * `withPerHandFields`.
 */
export const handRecordFields = { currSuanfen398: null as HandRecord | null };
type RecordData = mjDataBase & typeof handRecordFields;

export const recordSteps: Steps<mjClientBase> = defineSteps(optional, {
  HAND_RECORD: {
    play: ({ data }, message: HandRecord) => {
      const record = withPatternNames(message);
      Object.assign(data, { currSuanfen302: record, currSuanfen398: record });
      storeWinners(data);
    },
    holdSeconds: 0,
  },
});

/**
 * Copies the names of the patterns from `playArr` to `scoreArr` if the server has sent them only there. Otherwise, the
 * settlement would say that nobody has won.
 */
function withPatternNames(record: HandRecord): HandRecord {
  const { scoreArr, playArr } = record;
  const hasNames = scoreArr.some(({ strContent }) => strContent);
  if (hasNames) return record;

  const namedScores = scoreArr.map((score) => ({ ...score, strContent: playArr[score.pSite]?.huName ?? '' }));
  return { ...record, scoreArr: namedScores };
}

/** Returns the patterns that a player has won with, and their value. */
export const recordWords = ({ currSuanfen398 }: RecordData, site: Seat) =>
  parseResultWords(currSuanfen398?.playArr[site]?.huName);
