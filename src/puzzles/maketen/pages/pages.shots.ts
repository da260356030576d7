/*
 * Maps shot names to functions that bring up a make-ten page through `over`, with sample arguments
 * where given.
 */
import { sleep } from '../../../core/timers/sleep.ts';
import type { Shot } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { over } from '../maketen.shots.ts';
import { DAILY } from './tasks/c10ttlEveryDayTask.ts';

/**
 * Season 12 ended with a score of 420; season 13 starts from 0.
 */
const season = {
  status: 1,
  ...{ old_season: 12, old_dan_id: 33, old_score: 420, old_sort: 7 },
  ...{ cur_season: 13, cur_dan_id: 28, cur_score: 0, cur_sort: 0 },
};

export const shots: Record<string, Shot> = {
  tenDans: over('c10ttlDanRank'),
  tenDanRewards: over('c10ttlDanRewards', 1),
  tenDanChange: over('c10ttlDanChange', { old_dan_id: 5, old_score: 420, cur_dan_id: 6, cur_score: 40 }),
  // The tab is chosen on the loaded form, so the page must come up first.
  tenTasks: async () => {
    await over('c10ttlTaskCenter')();
    await sleep(800);
    (hub.uiManager.get_loaded_ui('c10ttlTaskCenter') as any).tabs.choose(DAILY);
  },
  tenAchieve: over('c10ttlAchieve'),
  tenSignIn: over('c10ttlTaskCenter'),
  tenShop: over('c10ttlShop'),
  tenDress: over('c10ttlDress'),
  tenGuide: over('c10ttlGuide'),
  tenRules: over('c10ttlEndlessMatchRule'),
  tenSeason: over('c10ttlNewSeason', 2, season),
};
