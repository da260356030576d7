import { HEAD_SIZE, type MessageHead } from './MessageHead.ts';

/** Scrambles `bytes` in place, from `start` on. Calling it again with the same key restores them. */
export function xorBytes(bytes: Uint8Array, key: number, start = 0): Uint8Array {
  for (let i = start; i < bytes.length; i++) bytes[i]! ^= key;
  return bytes;
}

/** Returns the bytes of a frame, and sets `Size` and `Check` in its header. */
export function packFrame(head: MessageHead, body: Uint8Array): Uint8Array {
  head.Size = body.length;
  const frame = new Uint8Array(HEAD_SIZE + body.length);
  head.encodeInto(frame);
  frame.set(body, HEAD_SIZE);
  return xorBytes(frame, head.Check, HEAD_SIZE);
}
