/*
 * Opens the windows about dans and seasons with fixed data. Windows that fetch their data get it
 * from replaced methods of `hub.danManager`, which must be set before the window opens; the others
 * receive it as arguments through `overHall`.
 */
import type { NewSeason } from '../../../core/wire/hall/makeTenPages.ts';
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm, type Shot } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import type { ShowArgs, WindowName } from '../../../ui/forms/Forms.ts';

const [BLOOD, RANKED, PLAIN] = [4041, 1066, 4064];

/**
 * More than one entry in `new_season` is needed for `SeasonForm` to show its `btnLook` button.
 */
const record: NewSeason = {
  old_season: 2,
  old_dan_id: 17,
  old_score: 120,
  old_sort: 37,
  cur_season: 3,
  cur_dan_id: 12,
  cur_score: 60,
  cur_sort: 0,
  reward_data: [403, 405],
  new_season: [
    { game_id: BLOOD, old_dan_id: 17, cur_dan_id: 12 },
    { game_id: RANKED, old_dan_id: 8, cur_dan_id: 6 },
    { game_id: PLAIN, old_dan_id: 3, cur_dan_id: 1 },
  ],
};

/** Opens a window for a player who is ranked in three games. */
const openRanked =
  <Name extends WindowName>(name: Name, ...args: ShowArgs<Name>): Shot =>
  async () => {
    await enterHall();

    const standing = { season_id: 3, dan_id: 17, score: 120, sort: 12 };
    // Each further game is 7 dans lower, which gives the dans 17, 10 and 3.
    const grades = [BLOOD, RANKED, PLAIN].map((game_id, at) => {
      const cur_season = { ...standing, dan_id: standing.dan_id - 7 * at };
      return { game_id, cur_season, history_season: cur_season };
    });

    hub.danManager.getMyDanDetail = async () => grades;
    await openForm(name, ...args);
  };

export const shots = {
  uiDan: openRanked('uiDan'),
  uiDanUpgrade: openRanked('uiDanUpgrade', BLOOD, 17),
  uiDanSeasonRecord: async () => {
    await enterHall();

    const records = [
      { game_id: BLOOD, dan_id: 8, score: 120, sort: 0, all: 63, win: 21 },
      { game_id: RANKED, dan_id: 12, score: 300, sort: 37, all: 140, win: 44 },
    ];

    // Season 1 comes without `records`, so the window is also shown with a season that has none.
    hub.danManager.getMySeasonDetail = async () => [{ season_id: 2, records }, { season_id: 1 }];
    await openForm('uiDanSeasonRecord');
  },
  // Covers a player without any season to list, as opposed to a season without records.
  firstSeason: async () => {
    await enterHall();
    hub.danManager.getMySeasonDetail = async () => [];
    await openForm('uiDanSeasonRecord');
  },
  uiNewDan: overHall('uiNewDan', { old_dan_id: 5, old_score: 80, cur_dan_id: 6, cur_score: 20, reward_id: 403 }),
  uiNewSeason: overHall('uiNewSeason', 0, record),
  seasonBegins: overHall('uiNewSeason', 1, record),
  seasonsCompared: overHall('uiNewSeason', 2, record),
  uiDanInherit: overHall('uiDanInherit', record),
};
