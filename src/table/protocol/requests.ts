import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import { MessageC2S, MessageEmpty } from '../../core/wire/messages.ts';
import { type Body, type Draft, encodeBody, i8, i16, type Layout, list, readBody, u32 } from './layouts.ts';

const TABLE_CHANNEL = 2;

/** Answer to an offer. The message id is the code of the chosen operation; the tiles are those of the chosen option. */
const ANSWER_LAYOUT = { pSite: i8, operIndex: i16, paiNum: i8, paiArr: list(i8) };

/** For games where equal tiles differ in their flags: the option's flags follow its tiles. */
export const FLAGGED_ANSWER_LAYOUT = { ...ANSWER_LAYOUT, paiFlgArr: list(i8, 'paiNum') };

/** Requests that players send to every mahjong table. `uid` only holds the lowest byte of the user id. */
export const requests = {
  100: { pSite: i8, ready: i8 },
  105: { opt: i8, pSite: i8 },
  /** The client has shown the wild tile. */
  114: { over: i8 },
  115: { pSite: i8, piao: i8 },
  301: { pSite: i8, piao: i8 },
  /** The client has shown the exchange of tiles. */
  302: { over: i8 },
  /** 1 gives three tiles away, 2 keeps the hand. */
  303: { isHuan: i8, chuPai1: i8, chuPai2: i8, chuPai3: i8 },
  310: { site: i8 },
  /** The suit that the player gives up. */
  315: { dqValue: i8, dqProcess: i8 },
  /** The client has shown the effects of a win. `idx` is the number that the server gave them. */
  318: { idx: i16 },
  320: { site: i8, zuozhuangflag: i8 },
  360: { pSite: i8 },
  399: { pSite: i8, isClear: i8, paiNum: i8, paiData: list(i8) },
  500: { isRecoon: i8 },
  503: { uid: i8 },
  506: { status: i8 },
  507: { status: i8 },
  513: { uid: i8 },
  515: { currju_timeout: u32 },
} satisfies Record<number, Layout>;

export type RequestId = keyof typeof requests;

class TableRequest extends MessageC2S {
  constructor(
    private readonly id: number,
    private readonly bytes: Uint8Array,
  ) {
    super();
  }

  Encode = () => this.bytes;
  GetTM = () => TABLE_CHANNEL;
  GetFuncID = () => this.id;
}

/** A request that only one game's table understands. */
export const gameRequest = <L extends Layout>(id: number, layout: L, draft: Draft<L>): MessageC2S =>
  new TableRequest(id, encodeBody(layout, draft));

export function tableRequest<Id extends RequestId>(id: Id, draft: Draft<(typeof requests)[Id]>): MessageC2S {
  return gameRequest(id, requests[id] as Layout, draft as Draft<Layout>);
}

export function tableAnswer(
  code: number,
  draft: Draft<typeof FLAGGED_ANSWER_LAYOUT>,
  answer: Layout = ANSWER_LAYOUT,
): MessageC2S {
  return gameRequest(code, answer, draft as Draft<Layout>);
}

/** A request without fields, which confirms that a step was shown or asks for data. */
export const emptyRequest = (id: number): MessageC2S => new MessageEmpty(TABLE_CHANNEL, id);

/**
 * Decodes a request as the server does; null for an acknowledgement. Ids without a request of their own are answers to
 * offers.
 */
export function readRequest(
  id: number,
  bytes: Uint8Array,
  ownLayouts: Readonly<Record<number, Layout>> = {},
): Body<Layout> | null {
  if (!bytes.length) return null;
  return readBody(ownLayouts[id] ?? (requests as Record<number, Layout>)[id] ?? ANSWER_LAYOUT, new ByteBuffer(bytes));
}
