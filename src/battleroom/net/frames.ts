import { decode, encode } from './records.ts';
import { idOf, nameOf } from './schema.ts';

/** Two bytes for the length of the head, the head, the message. Only clients count what they send. */
export function pack(name: string, body: object, session = 0): Uint8Array {
  const head = encode('Package', { type: idOf[name], session, req: session > 0 });
  return Uint8Array.from([head.length >> 8, head.length & 255, ...head, ...encode(name, body)]);
}

/** Null for what nobody here knows. */
export function unpack(bytes: Uint8Array): { name: string; message: any } | null {
  const start = 2 + (bytes[0]! << 8) + bytes[1]!;
  const name = nameOf[decode('Package', bytes.subarray(2, start)).type];
  return name ? { name, message: decode(name, bytes.subarray(start)) } : null;
}
