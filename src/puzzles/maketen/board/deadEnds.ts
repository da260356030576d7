import { storage } from '../../../engine/storage.ts';
import type { DeadEnds } from '../rules/Game.ts';

const STORAGE_KEYS = ['c10_kasi_count', 'c10_kasi_bushu'] as const;

/**
 * Loads how many times the player got stuck, and how many tiles had been drawn when that last happened. Both influence
 * which tiles are drawn.
 */
export function loadDeadEnds(): DeadEnds {
  const [count, deadEndDraw] = STORAGE_KEYS.map((key) => Number(storage.get(key)) || 0) as [number, number];
  return { count, at: deadEndDraw };
}

export function saveDeadEnds({ count, at: deadEndDraw }: DeadEnds): void {
  storage.set(STORAGE_KEYS[0], `${count}`);
  storage.set(STORAGE_KEYS[1], `${deadEndDraw}`);
}
