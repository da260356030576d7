import type { Pack } from './pack.ts';

/**
 * Each file in `gifts/` exports `packs`. The ids of an activity's goods and rewards start with its type: 52001 and up.
 */
const modules = import.meta.glob<{ packs: readonly Pack[] }>('../gifts/*.ts', { eager: true });
export const packs = Object.values(modules).flatMap((module) => module.packs);
