import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import { MessageC2S, MessageEmpty } from '../../core/wire/messages.ts';
import { type Body, type Draft, encodeBody, i8, i16, type Layout, list, readBody, u32 } from './layouts.ts';
import { defineTableMessages, type MessageId, type TableMessages } from './TableMessages.ts';

const TABLE_CHANNEL = 2;

/**
 * The player's answer to an offer. The message id is the code of the chosen move, and the tiles are those of the chosen
 * option.
 */
const ANSWER_LAYOUT = { pSite: i8, operIndex: i16, paiNum: i8, paiArr: list(i8) };

/** Answer in games where equal tiles can have different flags. The flags of the tiles are sent after the tiles. */
export const FLAGGED_ANSWER_LAYOUT = { ...ANSWER_LAYOUT, paiFlgArr: list(i8, 'paiNum') };

/**
 * Requests that players send to mahjong tables. Some exist only in certain games. `uid` contains only the lowest byte
 * of the user id.
 */
// biome-ignore format: a table
export const requests = defineTableMessages({
  OPT_READY: [100, { pSite: i8, ready: i8 }],
  SEAT_OPTION: [105, { opt: i8, pSite: i8 }],
  /** The client has shown the wild tile. */
  OPT_FAN_LAIZI: [114, { over: i8 }],
  OPT_JIA_PIAO: [115, { pSite: i8, piao: i8 }],
  LAZHUANG_START: [301, { pSite: i8, piao: i8 }],
  /** The client has shown the exchange of tiles. */
  HUAN_SAN_Z_ANI: [302, { over: i8 }],
  /**
   * Whether the player exchanges tiles. If `isHuan` is 1, they give the three tiles away. If it is 2, they keep their
   * hand.
   */
  HUAN_SAN_Z: [303, { isHuan: i8, chuPai1: i8, chuPai2: i8, chuPai3: i8 }],
  READY_LIST: [310, { site: i8 }],
  /** The suit that the player gives up. */
  GIVEN_UP_SUIT: [315, { dqValue: i8, dqProcess: i8 }],
  /** The client has shown the effects of a win. `idx` is the number that the server gave the win. */
  WIN_EFFECTS_INDEX: [318, { idx: i16 }],
  ZUOZHUANG_START: [320, { site: i8, zuozhuangflag: i8 }],
  SEAT_EVENT: [360, { pSite: i8 }],
  PRESET_TILES: [399, { pSite: i8, isClear: i8, paiNum: i8, paiData: list(i8) }],
  OPT_OPERLIST: [500, { isRecoon: i8 }],
  OPT_RECONECT: [503, { uid: i8 }],
  OPT_TUOGUAN: [506, { status: i8 }],
  SEAT_STATUS: [507, { status: i8 }],
  WATCHED_TABLE: [513, { uid: i8 }],
  HAND_TIMEOUT: [515, { currju_timeout: u32 }],
});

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

/**
 * Creates a request to a table. `messages` is the set of messages that contains the request, for example the set of a
 * single game.
 */
export const gameRequest = <L>(messages: TableMessages<any>, id: MessageId<L>, draft: Draft<NoInfer<L>>): MessageC2S =>
  new TableRequest(id, encodeBody(messages.layoutOf(id)!, draft as Draft<Layout>));

export const tableRequest = <L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): MessageC2S =>
  gameRequest(requests, id, draft);

/** Creates the answer to an offer. The message id is the code of the chosen move. */
export const answerRequest = <L extends Layout>(code: number, layout: L, draft: Draft<L>): MessageC2S =>
  new TableRequest(code, encodeBody(layout, draft));

export function tableAnswer(
  code: number,
  draft: Draft<typeof FLAGGED_ANSWER_LAYOUT>,
  answer: Layout = ANSWER_LAYOUT,
): MessageC2S {
  return answerRequest(code, answer, draft as Draft<Layout>);
}

/** Creates a request without fields, which confirms that a step was shown or asks for data. */
export const emptyRequest = (id: number): MessageC2S => new MessageEmpty(TABLE_CHANNEL, id);

/**
 * Decodes the player's answer to an offer as the server does. Returns null for all other messages: those without
 * content, and those defined in `requests` or `gameRequests`.
 */
export function readAnswer(
  id: number,
  bytes: Uint8Array,
  gameRequests?: TableMessages<any>,
): Body<typeof ANSWER_LAYOUT> | null {
  const isRequest = requests.layoutOf(id) ?? gameRequests?.layoutOf(id);
  return bytes.length && !isRequest ? readBody(ANSWER_LAYOUT, new ByteBuffer(bytes)) : null;
}
