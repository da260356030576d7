import type { WindowKey } from '../UI_NAME.ts';
import type { UiFrmBase } from './UiFrmBase.ts';

/** The class for each window name. Every window adds its line with `declare module`. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface Forms {}

export type FormOf<Name> = Name extends keyof Forms ? Forms[Name] : UiFrmBase;

/** A misspelt name doesn't compile. A name from data is a plain string and is looked up at run time. */
export type Known<Name extends string> = string extends Name
  ? Name
  : Name extends WindowKey | keyof Forms
    ? Name
    : never;
