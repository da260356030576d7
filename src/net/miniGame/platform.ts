import { env } from '../../engine/env.ts';
import type { Platform } from '../../engine/miniGame/host.ts';

/** Returns the platform's API, or undefined if the game doesn't run on the mini-game platform. */
export const platform = () => (env.miniGame ? (globalThis as unknown as { wx: Platform }).wx : undefined);
