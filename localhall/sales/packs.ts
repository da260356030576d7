import type { Pack } from './pack.ts';

/**
 * Each file in `gifts/` exports `packs`. The ids of goods and rewards begin with the number of the activity's type:
 * 52001 belongs to type 52.
 */
const modules = import.meta.glob<{ packs: readonly Pack[] }>('../gifts/*.ts', { eager: true });
export const packs = Object.values(modules).flatMap((module) => module.packs);
