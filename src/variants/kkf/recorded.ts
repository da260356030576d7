import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { ReplayOper, ReplayPai } from '../../table/replay/replayFile.ts';
import type { fkkkf } from './messages.ts';
import type { Notice } from './notices.ts';

type Flip = MessageOf<typeof fkkkf, 114>;
type Fans = { FanshuArr: number[] };
/** As it comes out of a recorded hand, in which everything has the form of tiles. */
type Recorded = { pSite: number; paiArr: ReplayPai[] };

const EMPTY: ReplayPai = { paiVal: 0, paiflg: 0, paiIndex: 0, paifrom: 0 };

/** The values fill the room of the first tile; each has brought room for one. */
function asTiles(values: readonly number[]): ReplayPai[] {
  const [paiVal = 0, paiflg = 0, paiIndex = 0, paifrom = 0] = values;
  return values.map((_, at) => (at ? EMPTY : { paiVal, paiflg, paiIndex, paifrom }));
}

function valuesIn({ paiArr }: Recorded): number[] {
  const { paiVal, paiflg, paiIndex, paifrom } = paiArr[0]!;
  return [paiVal, paiflg, paiIndex, paifrom].slice(0, paiArr.length);
}

const isRecorded = (message: object): message is Recorded => 'paiArr' in message;

/** What is recorded of the wild tile, notices and fans, by message. */
export const RECORDED: Record<number, ((message: any) => Omit<ReplayOper, 'operCode'>) | undefined> = {
  // The skins stand behind the wild tile, and its kind in its flag.
  114: ({ laizp, laiz, IsFengLai, GudingGang, GudingGang2 }: Flip) => ({
    pSite: 0,
    paiArr: [laizp, laiz, GudingGang, laizp === GudingGang ? GudingGang2 : laizp].map((paiVal, at) => {
      return { ...EMPTY, paiVal, paiflg: at === 1 ? IsFengLai : 0 };
    }),
  }),
  // The seat that pays for others counts from one below.
  303: ({ playersite, type, huase = 0, baosite = 0, baopaiopt }: Notice) => ({
    pSite: playersite,
    paiArr: asTiles([type, huase, baosite - 1, baopaiopt]),
  }),
  304: ({ FanshuArr }: Fans) => ({ pSite: 0, paiArr: asTiles(FanshuArr) }),
};

export function noticeIn(message: Notice | Recorded): Notice {
  if (!isRecorded(message)) return message;
  const [type, huase, before, baopaiopt] = valuesIn(message) as [number, number, number, number];
  return { playersite: message.pSite, type, huase, baosite: (before + 1) % 256, baopaiopt };
}

/** Of which kind a recorded wild tile is. */
export const kindIn = (message: object): number => (isRecorded(message) ? (message.paiArr[1]?.paiflg ?? 0) : 0);

export const fansIn = (message: Fans | Recorded): number[] =>
  isRecorded(message) ? valuesIn(message) : message.FanshuArr;
