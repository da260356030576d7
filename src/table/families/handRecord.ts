import type { mjClientBase } from '../client/mjClientBase.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { keeps, type Steps } from '../client/steps.ts';
import type { HAND_RECORD } from '../protocol/common.ts';
import type { Body } from '../protocol/layouts.ts';
import type { Seat } from '../protocol/seats.ts';

type HandRecord = Body<typeof HAND_RECORD>;

/** Fields of such a table's data, for `perHand`. */
export const handRecord = { currSuanfen398: null as HandRecord | null };
type RecordData = mjDataBase & typeof handRecord;

export const recordSteps: Steps<mjClientBase> = {
  398: keeps<RecordData, HandRecord>((record) => ({ currSuanfen302: record, currSuanfen398: record })),
};

/** For `handResult`. */
export const recordText = ({ currSuanfen398 }: RecordData, site: Seat) => currSuanfen398?.playArr[site]?.huName;
