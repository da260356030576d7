import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import type { MessageC2S } from '../../core/wire/messages.ts';
import { type Body, type Draft, i8, i16, i32, type Layout, list, readBody, u8 } from '../../table/protocol/layouts.ts';
import { gameRequest } from '../../table/protocol/requests.ts';

const ACKNOWLEDGEMENT = { over: i8 };

/** A play or a pass; the message id is its code. `realval` is above 0 if a wild card stands for another card. */
const ANSWER = { pSite: i8, operIndex: i16, paiNum: i8, paiArr: list({ paiVal: i8, realval: i8 }) };

/** Messages that players send to a card table. */
export const requests = {
  100: { pSite: i8, ready: i8 },
  110: ACKNOWLEDGEMENT,
  112: ACKNOWLEDGEMENT,
  309: ACKNOWLEDGEMENT,
  311: { pSite: i8, IsJiaoDz: i8 },
  313: { pSite: i8, IsQiangDz: i8 },
  319: { site: i8, opt: u8 },
  328: ACKNOWLEDGEMENT,
  503: { uid: i32 },
  506: { status: i8 },
} satisfies Record<number, Layout>;

export type RequestId = keyof typeof requests;

export const cardRequest = <Id extends RequestId>(id: Id, draft: Draft<(typeof requests)[Id]>): MessageC2S =>
  gameRequest(id, requests[id] as Layout, draft as Draft<Layout>);

export const cardAnswer = (code: number, draft: Draft<typeof ANSWER>): MessageC2S => gameRequest(code, ANSWER, draft);

/** Decodes a player's message for the server; null for a request without fields. */
export const readCardRequest = (
  id: number,
  bytes: Uint8Array,
  gameRequests: Readonly<Record<number, Layout>> = {},
): Body<Layout> | null =>
  bytes.length
    ? readBody(gameRequests[id] ?? (requests as Record<number, Layout>)[id] ?? ANSWER, new ByteBuffer(bytes))
    : null;
