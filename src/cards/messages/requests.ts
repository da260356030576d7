import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import type { MessageC2S } from '../../core/wire/messages.ts';
import { type Body, type Draft, i8, i16, i32, list, readBody, u8 } from '../../table/protocol/layouts.ts';
import { answerRequest, gameRequest } from '../../table/protocol/requests.ts';
import { defineTableMessages, type MessageId } from '../../table/protocol/TableMessages.ts';

const ACKNOWLEDGEMENT = { over: i8 };

/**
 * A play or a pass; the message id is its code. `realval` is the value that a wild card stands for. Some games also
 * send it for other cards.
 */
const ANSWER = { pSite: i8, operIndex: i16, paiNum: i8, paiArr: list({ paiVal: i8, realval: i8 }) };

/** Messages that players send to a card table. */
// biome-ignore format: a table
export const requests = defineTableMessages({
  OPT_READY: [100, { pSite: i8, ready: i8 }],
  OPT_FA_PAI: [110, ACKNOWLEDGEMENT],
  BOTTOM_CARDS_TAKEN: [112, ACKNOWLEDGEMENT],
  WILD_CARDS: [309, ACKNOWLEDGEMENT],
  CALL: [311, { pSite: i8, IsJiaoDz: i8 }],
  GRAB: [313, { pSite: i8, IsQiangDz: i8 }],
  OPEN_HAND: [319, { site: i8, opt: u8 }],
  LANDLORD: [328, ACKNOWLEDGEMENT],
  OPT_RECONECT: [503, { uid: i32 }],
  OPT_TUOGUAN: [506, { status: i8 }],
});

export const cardRequest = <L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): MessageC2S =>
  gameRequest(requests, id, draft);

export const cardAnswer = (code: number, draft: Draft<typeof ANSWER>): MessageC2S => answerRequest(code, ANSWER, draft);

export type CardAnswer = Body<typeof ANSWER>;

/** Decodes a play or a pass as the server does; null if it has no content. */
export const readCardAnswer = (bytes: Uint8Array): CardAnswer | null =>
  bytes.length ? readBody(ANSWER, new ByteBuffer(bytes)) : null;
