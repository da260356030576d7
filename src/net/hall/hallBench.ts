import { Hall } from '../../core/wire/hallMessages.ts';
import { createRequest, hallBase } from './hallBase.ts';

const fields = { apk_id: 201, ver: 1, acctype: 'guest', ipv4: '' };
const encoder = new TextEncoder();
const decoder = new TextDecoder();

const codecRoundTrip = () => hallBase.msgAutoCode.DecodeMsg(100001, createRequest(Hall.logIn, fields).Encode());
const nativeRoundTrip = () => JSON.parse(decoder.decode(encoder.encode(JSON.stringify({ __funcID: 0, ...fields }))));

/**
 * Time to encode and decode a request of 63 bytes, as a multiple of the time that the platform's own functions take.
 */
export function hallBench(): Record<string, number> {
  const rounds = Array.from({ length: 20 }, () => ({
    codec: measure(codecRoundTrip),
    native: measure(nativeRoundTrip),
  }));

  const codecTime = Math.min(...rounds.map(({ codec }) => codec));
  const nativeTime = Math.min(...rounds.map(({ native }) => native));
  return { 'hall message': codecTime / nativeTime };
}

function measure(action: () => unknown): number {
  const start = performance.now();
  for (let i = 0; i < 20_000; i++) action();
  return performance.now() - start;
}
