import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { isRecorded, type RecordedValues } from '../../table/replay/recordedValues.ts';
import type { animals } from './messages.ts';
import { completedMaps, starMultiplier } from './starMaps.ts';

/** By how much each seat's treasures (bonus tiles) multiply its wins. */
export type Treasures = Pick<MessageOf<typeof animals.TREASURE_MULTIPLIERS>, 'playerDatas'>;
/** The stars that a seat has lit. */
export type Stars = MessageOf<typeof animals.STARS>;

export const recordTreasures = ({ playerDatas }: Treasures): RecordedValues => ({
  pSite: 0,
  paiArr: playerDatas.map(({ Multi, MultiFlag }) => ({ paiVal: Multi, paiflg: MultiFlag })),
});

/** Reads a message from the server or from a recorded hand. */
export function readTreasures(message: Treasures | RecordedValues): Treasures['playerDatas'] {
  if (!isRecorded(message)) return message.playerDatas;
  return message.paiArr.map(({ paiVal: Multi, paiflg: MultiFlag }) => ({ Multi, MultiFlag }));
}

export const recordStars = ({ site, xzpArr }: Stars): RecordedValues => ({
  pSite: site,
  paiArr: xzpArr.map(({ XingVal }) => ({ paiVal: XingVal, paiflg: 0 })),
});

/** Returns a seat's stars if the message is from a recorded hand, otherwise null. */
export function readRecordedStars(message: Stars | RecordedValues) {
  if (!isRecorded(message)) return null;
  const stars = message.paiArr.map(({ paiVal }) => paiVal);
  return { site: message.pSite, stars, maps: completedMaps(stars), multiplier: starMultiplier(stars.length) };
}
