/*
 * Fills the dialog with the season's dan ranking: a list of players, the player's own row below it
 * and the season's number. Opening it starts two independent requests, one for the season and one
 * for the entries, so either can arrive first. Each checks after its reply that it still belongs
 * to the current opening before it touches the window. List rows and the own row are both drawn by
 * `showEntry`.
 */
import type { TenRanked } from '../../../../core/wire/hall/makeTenPages.ts';
import type { Node } from '../../../../engine/Node.ts';
import { showDanIcon } from '../../../../hall/rooms/dan/danBadge.ts';
import { showHelp } from '../../../../hall/widgets/showHelp.ts';
import { hub } from '../../../../hub.ts';
import { showPlayer } from '../../../../services/player/showPlayer.ts';
import { C10TTL_MODE } from '../../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../../ui/kit/elements/answerNote.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { headFrame } from '../../../../ui/kit/elements/headFrame.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { nick } from '../../../../ui/kit/elements/nick.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { danOf, SettledRanking } from '../../../shared/dans.ts';
import { highlightFirst, showRank } from '../../../shared/RankForm.ts';
import { levelOf } from '../../levels.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlDanRank: c10ttlDanRank;
  }
}

const HELP_ID = 8014;
const ROW_WIDTH = 720;
/**
 * Used if the level's configuration gives no maximum.
 */
const MAX_ENTRIES = 100;

/**
 * Both states have the same parts with the same names. `showEntry` relies on this, because it
 * looks up the parts of either row through `plainRow`.
 */
const rankRow = (state: 'plain' | 'chosen') =>
  rowCard(
    { size: [ROW_WIDTH, 66], state },
    {
      'place@': image(null, { at: [-310, 0], size: [46, 46] }),
      'head@Sprite': image('art://face-01', { at: [-244, 0], size: [44, 44] }),
      'frame@Skeleton': headFrame({ at: [-244, 0], size: [44, 44] }),
      'label_name@Label': nick(245, { at: [-204, 0], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
      'spr_dan@Sprite': image(null, { at: [72, 0], size: [50, 50] }),
      'label_dan@Label': text('', { at: [104, 0], anchor: [0, 0.5], fontSize: 22, color: INK.second }),
      'label_danscore@Label': text('', {
        at: [330, 0],
        anchor: [1, 0.5],
        fontSize: 24,
        weight: 900,
        color: INK.warning,
      }),
    },
  );
const plainRow = rankRow('plain');

const layout = dialog(
  { size: [800, 620], title: '段位榜' },
  {
    'season@Label': text('', { at: [-340, 208], anchor: [0, 0.5], font: 'text', fontSize: 26, weight: 900 }),
    'btn_reward@': btn('赛季奖励', { at: [216, 208], size: [150, 44], fontSize: 24, color: 'jade' }),
    'btn_help@': roundBtn('art://glyph-help', { at: [332, 208], size: [44, 44] }),
    'view@ListView': list({ at: [0, -16], size: [ROW_WIDTH, 372], item: plainRow, gap: 6 }),
    'note@AnswerNote': answerNote('还没有人上榜'),
    'own@': { ...rankRow('chosen'), place: { size: [ROW_WIDTH, 66], at: [0, -250] } },
    'btnClose@': closeBtn(),
  },
);

/** Ranking of the season's best players by dan (skill rank). */
@window('ui_c10pages://c10ttlDanRank', layout)
export class c10ttlDanRank extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    // A retry repeats both requests, since the season's number may be missing too.
    this.note.retried.on(() => this.renew());
    UIEventListener.Get(this.btn_help).Click(() => showHelp(HELP_ID));
    UIEventListener.Get(this.btn_reward).Click(() => showForm('c10ttlDanRewards', SettledRanking.season));
  }

  override reload(): void {
    // The window can be opened again with the row of an earlier opening still in it, so the row is
    // hidden until the new reply arrives.
    this.own.active = false;
    this.note.showState('loading', this.view.count);
    void this.showSeason();
    void this.load();
  }

  /**
   * Unlike `reload`, this leaves the own row and the note as they are until the replies arrive.
   */
  override renew(): void {
    void this.showSeason();
    void this.load();
  }

  private async showSeason(): Promise<void> {
    const isCurrent = this.trackOpening();
    const season = await hub.GC10ttlService.req_dan_season_info();
    // If the request fails, the label keeps its text. Season 3 is shown as "s3".
    if (season && isCurrent()) this.season.text = `s${season.season_id}`;
  }

  private async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    // `||` also replaces a maximum of 0, so 100 entries are requested both for 0 and for a missing
    // value.
    const maxEntries = levelOf(C10TTL_MODE.FIGHT)?.rankMax || MAX_ENTRIES;
    const response = await hub.c10ttlDanManager.req_danRankData(maxEntries);
    // This check comes before the failure is handled, so that an outdated request can't put the
    // note of a newer opening into its failed state.
    if (!isCurrent()) return;
    if (!response) {
      this.note.showState('failed', this.view.count);
      return;
    }

    // A reply without a list counts as an empty ranking, not as a failure. The note then gets a
    // count of 0, and the own row stays hidden.
    const { rank_list: entries = [], user_rank: ownEntry } = response;
    this.note.showState('loaded', entries.length);
    this.list(entries);
    // Players who haven't played this season may have no entry.
    this.own.active = !!ownEntry && entries.length > 0;
    if (ownEntry) showEntry(this.own, ownEntry);
  }

  private list(entries: TenRanked[]): void {
    this.view.show('players', entries, (node, entry) => {
      // The highlight depends on the rank in the entry, not on the position in the list.
      highlightFirst(node, entry.rank);
      showEntry(node, entry);
    });
  }
}

function showEntry(node: Node, { rank, user_id, grade, all_score }: TenRanked): void {
  const parts = fieldsOf(node, plainRow);
  const dan = danOf(grade);

  showRank(parts.place, rank);
  // A grade without a row in the table gives an empty name, while the rank and score are still
  // shown.
  parts.label_dan.text = dan?.danName ?? '';
  parts.label_danscore.text = `${all_score}`;
  if (dan) showDanIcon(parts.spr_dan, dan.danIcon2);
  // Not awaited, so the rank, dan and score don't wait for the player's name and picture.
  void showPlayer(user_id, { head: parts.head, frame: parts.frame, name: parts.label_name });
}
