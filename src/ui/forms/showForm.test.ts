/*
 * Checks which windows open when several are requested before any of them has loaded. The fake UI
 * manager keeps every load in a list, and the test lets them arrive only after the last request.
 */
import { expect, test } from 'vitest';
import { runTapAction } from '../../core/tools/taps.ts';
import { hub } from '../../hub.ts';
import type { WindowName } from './Forms.ts';
import { showForm } from './showForm.ts';
import { LAYER, UI_CONFIG } from './UI_CONFIG.ts';

test('of two windows requested by taps, only the one requested last opens; parts of a table and windows requested without a tap always open', () => {
  const shown: string[] = [];
  const arrivals: (() => void)[] = [];
  const getUiFrm = (name: string, run: (form: object) => void) =>
    arrivals.push(() => run({ show: () => shown.push(name) }));
  hub.uiManager = { getUiFrm } as any;

  const register = (name: string, row = {}) => {
    UI_CONFIG[name as WindowName] = { bundle: '', layer: LAYER.window, ...row };
    return name as WindowName;
  };
  const first = register('first');
  const second = register('second');
  const offer = register('offer');
  const seats = register('seats', { layer: LAYER.table });
  const toast = register('toast', { showMask: false });

  runTapAction(() => showForm(seats));
  runTapAction(() => showForm(first));
  runTapAction(() => showForm(second));
  runTapAction(() => showForm(toast));
  showForm(offer);
  // When `first` arrives, the tap for `second` has already replaced it, so it is dropped. The
  // later tap for `toast` doesn't replace `second`, because windows without a mask aren't tracked.
  for (const arrive of arrivals) arrive();
  expect(shown).toEqual(['seats', 'second', 'toast', 'offer']);
});
