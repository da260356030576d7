import { globalData } from './core/state/GlobalData.ts';
import { app } from './engine/app.ts';
import { missingAssets } from './engine/assets/missingAssets.ts';
import { nodesAt } from './engine/touch/hits.ts';
import type { Screen } from './engine/view/Screen.ts';
import { hub } from './hub.ts';

/** Returns what developer builds add to the global names, for browser tests and for trying things in the console. */
export const developerGlobals = (view: Screen) => ({
  hub,
  app,
  globalData,
  view,
  missing: missingAssets,
  hitsAt: nodesAt,
});
