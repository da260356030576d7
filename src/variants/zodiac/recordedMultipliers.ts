import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { animals } from './messages.ts';
import { completedMaps, starMultiplier } from './starMaps.ts';

/** By how much each seat's treasures (bonus tiles) multiply its wins. */
export type Treasures = Pick<MessageOf<typeof animals.TREASURE_MULTIPLIERS>, 'playerDatas'>;
/** The stars that a seat has lit. */
export type Stars = MessageOf<typeof animals.STARS>;

/** A message in a recorded hand. It can only store tiles, so other values are stored in the fields of tiles. */
interface Recorded {
  pSite: Seat;
  paiArr: readonly { paiVal: number; paiflg: number }[];
}
const isRecorded = (message: object): message is Recorded => 'paiArr' in message;

export const recordTreasures = ({ playerDatas }: Treasures): Recorded => ({
  pSite: 0,
  paiArr: playerDatas.map(({ Multi, MultiFlag }) => ({ paiVal: Multi, paiflg: MultiFlag })),
});

/** Reads a message from the server or from a recorded hand. */
export function readTreasures(message: Treasures | Recorded): Treasures['playerDatas'] {
  if (!isRecorded(message)) return message.playerDatas;
  return message.paiArr.map(({ paiVal: Multi, paiflg: MultiFlag }) => ({ Multi, MultiFlag }));
}

export const recordStars = ({ site, xzpArr }: Stars): Recorded => ({
  pSite: site,
  paiArr: xzpArr.map(({ XingVal }) => ({ paiVal: XingVal, paiflg: 0 })),
});

/** Returns a seat's stars if the message is from a recorded hand, otherwise null. */
export function readRecordedStars(message: Stars | Recorded) {
  if (!isRecorded(message)) return null;
  const stars = message.paiArr.map(({ paiVal }) => paiVal);
  return { site: message.pSite, stars, maps: completedMaps(stars), multiplier: starMultiplier(stars.length) };
}
