import { log } from '../log.ts';

/** Addresses that were requested but are unknown, each with its kind: "picture ab_item://1". */
export const missing = new Set<string>();

export function noteMissing(kind: string, address: string): void {
  const name = `${kind} ${address}`;
  if (missing.has(name)) return;
  missing.add(name);
  log.info('missing', name);
}
