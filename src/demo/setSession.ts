import type { globalData } from '../core/state/GlobalData.ts';
import { state } from '../core/state/state.ts';

/**
 * Sets fields of `globalData` for a test or an example screen, or replaces its functions. All other code changes the
 * fields with the functions in `core/state`.
 */
export function setSession(fields: { readonly [Field in keyof typeof globalData]?: unknown }): void {
  Object.assign(state, fields);
}
