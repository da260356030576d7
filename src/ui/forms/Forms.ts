import type { UiFrmBase } from './UiFrmBase.ts';

/** Maps the name of each window to its class. Every registered window adds its line with `declare module`. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface Forms {}

export type WindowName = keyof Forms;

/** The class of a window. If the name can be that of any window, this is the base class. */
export type FormOf<Name extends WindowName> = WindowName extends Name ? UiFrmBase : Forms[Name];

/** The arguments that a window's `show` takes. */
export type ShowArgs<Name extends WindowName> = Parameters<FormOf<Name>['show']>;

/** Names of the windows that can be used as the given class or interface. */
export type WindowsOf<Form> = { [Name in WindowName]: Forms[Name] extends Form ? Name : never }[WindowName];
