import type { UiFrmBase } from './UiFrmBase.ts';

/** The class behind each window name; every window adds its line with `declare module`. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface Forms {}

export type FormOf<Name> = Name extends keyof Forms ? Forms[Name] : UiFrmBase;
