/*
 * Registers two table games and the windows of both under one bundle name, while the table and
 * window code stays behind dynamic imports until a loader is called.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4040], wildMark: 'bao', load: () => import('./table.ts') });
registerTable({ games: [4115], wildMark: 'bao', load: () => import('./beast.ts') });

/**
 * These presets order windows by offsets from the table layer: side panels at 1, move panels at 3,
 * overlays at 4.
 */
const panel = { layer: LAYER.table + 3, showMask: false };
const sidePanel = { layer: LAYER.table + 1, showMask: false };
const overlay = { layer: LAYER.table + 4, showMask: false };
const dialog = { layer: LAYER.dialog };

registerForms('ui_errenmj', {
  UiGameErrenmjOper: panel,
  UiGameshennbzOper: panel,
  UiGameErrenmjJiabei: panel,
  UiGameshennbzJiabei: panel,
  uiGameErrenmjBtns: sidePanel,
  uiGameshennbzBtns: sidePanel,
  uiGameErrenmjTingpai: overlay,
  uiGameshennbzTingpai: overlay,
  uiGameshennbzhuType: overlay,
  UiGameErrenmjResult: dialog,
  UiGameshennbzResult: dialog,
  // On the default layer for windows, so that the rewards claimed from the chest are shown above it.
  uiGameshennbzdiss: { isResult: true },
});

// The bundle name must match the prefix in the window addresses that windows.ts registers.
bundle('ui_errenmj', () => import('./windows.ts'));
