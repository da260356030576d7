/*
 * Shows the player's past seasons as tabs, with one row per ranked game for the chosen season.
 * load requests the seasons, keeps those that the config table knows and chooses a tab, whose
 * chosen event makes showSeason fill the title, the dates and the list. The kept seasons outlive a
 * failed request, so the window can go on showing them, but a change of account clears them.
 */
import { D } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { formatDate } from '../../../core/tools/times.ts';
import type { PastSeason, SeasonRecord } from '../../../core/wire/hall/danTiers.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { danView } from '../../../services/dan/danView.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { tabList } from '../../../ui/kit/elements/tabList.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showDanIcon, showStars, starRow } from './danBadge.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiDanSeasonRecord: uiDanSeasonRecord;
  }
}
declare module '../../../core/config/D.ts' {
  interface Tables {
    /** Dates are Unix timestamps in seconds. */
    VQseasonConfig: { seasonId: number; seasonName: string; beganDate: number; endDate: number };
  }
}

const recordRow = rowCard(
  { size: [780, 92] },
  {
    'danIco@Sprite': image(null, { at: [-336, 0], size: [74, 74] }),
    'gameName@Label': text('', { at: [-280, 14], anchor: [0, 0.5], fontSize: 26, weight: 700 }),
    'danName@Label': text('', { at: [-280, -18], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    'stars@': starRow({ at: [-150, -18] }, 22),
    'sort@Label': text('', { at: [40, 0], fontSize: 26, weight: 900, color: '#E0701A' }),
    'counts@Label': text('', { at: [360, 0], anchor: [1, 0.5], fontSize: 22, color: INK.second }),
  },
);

/**
 * The title, the dates and the list share the group season, so that load and clear can hide them
 * together. The note lies outside the group and stays available when there is no season to show.
 */
const layout = dialog(
  { size: [1094, 604], title: '赛季记录' },
  {
    'seasons@TabList': tabList({ at: [-430, -30], size: [180, 470], tab: [172, 62] }),
    'season@': group(
      {},
      {
        'seasonTitle@Label': text('', { at: [-290, 172], anchor: [0, 0.5], fontSize: 32, weight: 900 }),
        'seasonTime@Label': text('', { at: [490, 172], anchor: [1, 0.5], fontSize: 22, color: INK.second }),
        'sv@ListView': list({ at: [100, -58], size: [800, 400], item: recordRow, gap: 8 }),
        'empty@': emptyNote('这个赛季没有段位记录', { at: [100, -58], hidden: true }),
      },
    ),
    'note@AnswerNote': answerNote('暂无已结束的赛季', { at: [0, -30] }),
    'btnBack@': closeBtn(),
  },
);

/** Returns the seasons that the config table contains, with the newest first. */
const knownSeasons = (seasons: readonly PastSeason[]): PastSeason[] =>
  seasons.filter(({ season_id }) => D.VQseasonConfig[season_id]).sort((a, b) => b.season_id - a.season_id);

/** Shows the player's results in past seasons. */
@window('hall_dan://uiDanSeasonRecord', layout)
export class uiDanSeasonRecord extends formOf(layout) {
  /**
   * Contains only seasons with a config row, newest first. The tabs are built from it and the
   * chosen handler searches it, so both must change together.
   */
  private seasonlist: PastSeason[] = [];
  /**
   * Remembers the season shown last, so that a renewal can find its tab again.
   */
  private shownSeason = 0;

  override init(node: Node): void {
    super.init(node);
    this.seasons.chosen.on(({ id }) => this.showSeason(this.seasonlist.find(({ season_id }) => season_id === id)!));
    this.note.retried.on(() => this.reload());
  }

  override reload(): void {
    // The number of seasons still on the screen goes to the note, so it can tell a first load from
    // a repeated one.
    this.note.showState('loading', this.seasonlist.length);
    void this.load();
  }

  /**
   * Unlike reload, this shows no loading state and keeps the selected season.
   */
  override renew(): void {
    void this.load({ keepsSeason: true });
  }

  /**
   * Loads the past seasons and selects the newest one. If `keepsSeason` is true, the season selected on the screen
   * stays selected.
   */
  private async load({ keepsSeason = false } = {}): Promise<void> {
    const isCurrent = this.trackOpening();
    const seasons = await hub.danManager.getMySeasonDetail();
    if (!isCurrent()) return;
    // If the request failed, the previous results stay.
    if (!seasons) return this.note.showState('failed', this.seasonlist.length);

    // knownSeasons filters before it sorts, so the sorting happens in a new array and leaves the
    // answer's own order alone.
    this.seasonlist = knownSeasons(seasons);
    // An empty answer hides the old title and list, whereas a failed request returned above and
    // left them visible.
    this.season.active = this.seasonlist.length > 0;
    this.note.showState('loaded', this.seasonlist.length);

    // The config row must exist here because knownSeasons has dropped the seasons without one.
    const tabs = this.seasonlist.map(({ season_id: id }) => ({ id, name: D.VQseasonConfig[id]!.seasonName }));
    this.seasons.show(tabs);

    // With tabs 4, 3 and 1 and season 3 on the screen, a renewal stays on 3. If 3 is missing from
    // the new tabs, or on a normal opening, the first tab is taken, which is 4. Without tabs,
    // nothing is chosen.
    const currentTab = keepsSeason ? tabs.find(({ id }) => id === this.shownSeason) : undefined;
    const selectedTab = currentTab ?? tabs[0];
    if (selectedTab) this.seasons.choose(selectedTab.id);
  }

  /** Removes the previous player's seasons, which another player must not see while their own are loading. */
  @listen_method(EventName.on_account_change)
  clear(): void {
    // Emptying the array also makes the next reload report 0 seasons to the note.
    this.seasonlist = [];
    this.seasons.show([]);
    this.season.active = false;
  }

  private showSeason({ season_id, records = [] }: PastSeason): void {
    this.shownSeason = season_id;

    const { beganDate, endDate } = D.VQseasonConfig[season_id]!;
    // The table holds seconds and formatDate is given milliseconds, so 86,400 becomes 86,400,000.
    const formatDay = (seconds: number) => formatDate('yyyy-MM-dd', 1000 * seconds);

    this.seasonTitle.text = `SS${season_id}`;
    this.seasonTime.text = `${formatDay(beganDate)}到${formatDay(endDate)}`;
    this.empty.active = !records.length;

    // Records of games that are missing from the table of ranked games are left out of the list.
    const rankedRecords = records.filter(({ game_id }) => D.VQrankgame[game_id]);
    // The season id is the key of the content, so the list can tell another season from a renewal
    // of the same one.
    this.sv.show(season_id, rankedRecords, showRecord);
  }
}

/**
 * Fills one row of the list. The server may leave out the counts, which then default to 0: a
 * record with 5 hands and no win field reads 对局 5   胜 0.
 */
function showRecord(
  node: Node,
  { game_id, dan_id, score, sort: rank, all: handCount = 0, win: winCount = 0 }: SeasonRecord,
): void {
  const { danIco, gameName, danName, stars, sort: place, counts } = fieldsOf(node, recordRow);
  const view = danView(dan_id, score);
  if (!view) return;

  showDanIcon(danIco, view.row.danIcon2);
  gameName.text = D.gameInfo[game_id]?.name ?? '';
  danName.text = view.row.danName;
  showStars(stars, view.stars);
  // A rank of 12 reads 第12名. A rank that is 0 or missing leaves the label blank, so no place is
  // claimed.
  place.text = rank ? `第${rank}名` : '';
  counts.text = `对局 ${handCount}   胜 ${winCount}`;
}
