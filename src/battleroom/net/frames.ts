import { decode, encode } from './records.ts';
import { idOf, nameOf } from './schema.ts';

/** Messages that clients send without a number, because there is no direct reply to them. */
const UNNUMBERED = [
  'C2s_Action',
  'C2s_Exchange_card',
  'C2s_Game_end',
  'C2s_OneClick_team',
  'C2s_Redouble',
  'C2s_UpperLimit',
];

/**
 * Two bytes for the length of the head, then the head and the message. Only clients number their messages, with
 * `messageNumber`.
 */
export function pack(name: string, body: object, messageNumber = 0): Uint8Array {
  const session = UNNUMBERED.includes(name) ? 0 : messageNumber;
  const head = encode('Package', { type: idOf[name], session, req: messageNumber > 0 });
  return Uint8Array.from([head.length >> 8, head.length & 255, ...head, ...encode(name, body)]);
}

/** Returns null for unknown messages. */
export function unpack(bytes: Uint8Array): { name: string; message: any } | null {
  const start = 2 + (bytes[0]! << 8) + bytes[1]!;
  const name = nameOf[decode('Package', bytes.subarray(2, start)).type];
  return name ? { name, message: decode(name, bytes.subarray(start)) } : null;
}
