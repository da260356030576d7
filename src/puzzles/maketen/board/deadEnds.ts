import { storage } from '../../../engine/storage.ts';
import type { DeadEnds } from '../rules/Game.ts';

const KEYS = ['c10_kasi_count', 'c10_kasi_bushu'] as const;

/** Loads how many times the player got stuck, and at which draw. Both influence which tiles are drawn. */
export function loadDeadEnds(): DeadEnds {
  const [count, at] = KEYS.map((key) => Number(storage.get(key)) || 0) as [number, number];
  return { count, at };
}

export function saveDeadEnds({ count, at }: DeadEnds): void {
  storage.set(KEYS[0], `${count}`);
  storage.set(KEYS[1], `${at}`);
}
