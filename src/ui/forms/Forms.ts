import type { WindowKey } from '../UI_NAME.ts';
import type { UiFrmBase } from './UiFrmBase.ts';

/** The class behind each window name; every window adds its line with `declare module`. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface Forms {}

export type FormOf<Name> = Name extends keyof Forms ? Forms[Name] : UiFrmBase;

/** A misspelt name doesn't compile; one that comes from data is a plain string, and looked for at run time. */
export type Known<Name extends string> = string extends Name
  ? Name
  : Name extends WindowKey | keyof Forms
    ? Name
    : never;
