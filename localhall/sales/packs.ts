import type { Pack } from './pack.ts';

/** A file of `gifts/` exports `packs`. The numbers of a type's goods and rewards begin with the type: 52001 and up. */
const modules = import.meta.glob<{ packs: readonly Pack[] }>('../gifts/*.ts', { eager: true });
export const packs = Object.values(modules).flatMap((module) => module.packs);
