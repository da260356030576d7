import { log } from '../log.ts';

/** Addresses that were requested but are unknown, each with its kind: "picture ab_item://1". */
export const missingAssets = new Set<string>();

/** Records an unknown address. It is only logged the first time. */
export function noteMissing(kind: string, address: string): void {
  const name = `${kind} ${address}`;
  if (missingAssets.has(name)) return;
  missingAssets.add(name);
  log.info('missing', name);
}
