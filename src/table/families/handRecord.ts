import type { mjClientBase } from '../client/mjClientBase.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import type { Steps } from '../client/steps.ts';
import { common, MELD, TILE } from '../protocol/common.ts';
import { i8, list, str } from '../protocol/layouts.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';

/** What a seat held at the end, and what that is called. */
// biome-ignore format: a table
export const RECORDED_HAND = {
  site: i8, turn: i8, huName: str, shouPaiNum: i8, handpaiArr: list(TILE), lastPaiVal: i8, lastPaiFlag: i8,
  daoPuNum: i8, daoPuArr: list(MELD),
};

/** Message 398 of some tables: what others are told with 302, and everybody's hand. */
export const HAND_RECORD = { ...common.layouts[302], playerNum_1: i8, playArr: list(RECORDED_HAND) };

type HandRecord = MessageOf<typeof common, 302> & { playArr: { huName: string }[] };

/** Fields of such a table's data, for `perHand`. */
export const handRecord = { currSuanfen398: null as HandRecord | null };
type RecordData = mjDataBase & typeof handRecord;

export const recordSteps: Steps<mjClientBase> = {
  398: {
    play: ({ data }, record: HandRecord) => Object.assign(data, { currSuanfen302: record, currSuanfen398: record }),
    hold: 0,
  },
};

/** For `handResult`. */
export const recordText = ({ currSuanfen398 }: RecordData, site: Seat) => currSuanfen398?.playArr[site]?.huName;
