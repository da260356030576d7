import { clock } from '../../engine/clock.ts';
import { isSameDay, isSameWeek } from '../tools/times.ts';
import { DataHelper } from './DataHelper.ts';
import { cacheable, watchable } from './watchable.ts';

@watchable
export class DailyData extends DataHelper {
  static customName = 'DailyData';

  /** When the counters were last reset. */
  @cacheable __flg = 0;
  @cacheable dayLoginNum = 0;
  @cacheable dayWinNum = 0;
  /** Wins in a row. */
  @cacheable dayLianshengNum = 0;

  /** Resets the counters when a new day has begun. */
  init(): void {
    const now = clock.now();
    if (isSameDay(this.__flg, now)) return;

    this.__flg = now;
    this.reset();
  }

  reset(): void {
    this.dayLoginNum = 0;
    this.dayWinNum = 0;
    this.dayLianshengNum = 0;
  }
}

@watchable
export class WeekData extends DataHelper {
  static customName = 'WeekData';

  @cacheable __flg = 0;
  @cacheable weekLoginNum = 0;
  @cacheable weekPlayNum = 0;
  @cacheable weekWinNum = 0;

  /** Resets the counters when a new week has begun. */
  init(): void {
    const now = clock.now();
    if (isSameWeek(this.__flg, now)) return;

    this.__flg = now;
    this.reset();
  }

  reset(): void {
    this.weekLoginNum = 0;
    this.weekPlayNum = 0;
    this.weekWinNum = 0;
  }
}

const COUNTED_IDS = [1001, 1002, 1003, 1004, 1005, 1006, 1007] as const;
const COUNTER_NAMES = ['useCount', 'useWin', 'useMatch', 'matchTop4_', 'matchTop1_'] as const;
type Counter = `${(typeof COUNTER_NAMES)[number]}${(typeof COUNTED_IDS)[number]}`;
const counters = COUNTED_IDS.flatMap((id) => COUNTER_NAMES.map((name): Counter => `${name}${id}`));

/**
 * Counters that are never reset: all hands, all wins, and for each id in `COUNTED_IDS` five counters such as
 * `useWin1001`.
 */
@watchable
export class GrownData extends (DataHelper as new () => DataHelper & Record<Counter, number>) {
  static customName = 'GrownData';

  @cacheable totalPlayNum = 0;
  @cacheable totalWinNum = 0;

  constructor() {
    super();
    for (const counter of counters) this[counter] = 0;
  }

  init(): void {}
}

for (const counter of counters) cacheable(GrownData.prototype, counter);

/** Unused so far; for features that are unlocked by how much somebody has played. */
export const playerData = {
  dailyData: new DailyData(),
  weekData: new WeekData(),
  grownData: new GrownData(),
};
