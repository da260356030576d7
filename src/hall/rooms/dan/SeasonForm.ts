import type { NewSeason } from '../../../core/wire/hall/makeTenPages.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { mergeProps, rewardOf } from '../../../services/player/items.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showRewards } from '../../widgets/rewardCells.ts';
import { type Dan, danCard, showDan } from './danBadge.ts';

/** Pages of the summary after a season of ranked hands, in the order in which they are shown. */
const PAGE = { endedSeason: 0, newSeason: 1, comparison: 2 };
const seasonLabel = (x: number, y: number) => text('', { at: [x, y], fontSize: 34, weight: 900, color: INK.main });

export const seasonLayout = dialog(
  { size: [980, 600], title: '新赛季' },
  {
    'ended@': group(
      { hidden: true },
      {
        'endedSeason@Label': seasonLabel(-62, 190),
        over: text('赛季结束', { at: [42, 188], fontSize: 28, weight: 700, color: INK.second }),
        'endedDan@': danCard({ at: [0, -28] }, 210),
      },
    ),
    'begins@': group(
      { hidden: true },
      {
        rays: image('art://light-rays', { at: [0, -20], size: [520, 520], opacity: 90 }),
        'number@Label': title('', { at: [0, -20], fontSize: 110 }),
      },
    ),
    'compared@': group(
      { hidden: true },
      {
        'oldSeason@Label': seasonLabel(-240, 190),
        'old@': danCard({ at: [-240, 28] }, 150),
        arrow: image('art://glyph-arrow-right', { at: [0, 70], size: [70, 70], color: INK.second }),
        'newSeason@Label': seasonLabel(240, 190),
        'new@': danCard({ at: [240, 28] }, 150),
        'rewards@': autoLayout({ at: [0, -190], layout: { spacingX: 14 } }, {}),
        'btnLook@': btn('查看继承', { at: [380, -232], size: [160, 52], fontSize: 24, color: 'jade' }),
      },
    ),
    'hint@': closeOnTap(text('点击继续', { at: [0, -262], fontSize: 22, color: INK.faded })),
  },
);

/**
 * Shown after the end of a season: the player's final dan (rank), the number of the new season, and the dan with which
 * the player starts it.
 */
export abstract class SeasonForm extends formOf(seasonLayout) {
  /** Returns what the card of a dan (a player's rank) shows, or null if the dan is unknown. */
  protected abstract viewOf(danId: number, score: number, place: number): Dan | null;
  /** Called when the player leaves the last page of the season's summary. */
  protected abstract leave(): void;
  private page = 0;
  private record!: NewSeason;

  override init(node: Node): void {
    super.init(node);

    for (const place of [this.root, this.hint]) {
      UIEventListener.withSharedCooldown(place).Click(() => this.showNextPage(), AudioName.btnclose);
    }

    UIEventListener.Get(this.btnLook).Click(() => showForm('uiDanInherit', this.record));
  }

  override reload(page: number, record: NewSeason): void {
    this.record = record;
    this.showPage(page);
  }

  private showNextPage(): void {
    if (this.page < PAGE.comparison) this.showPage(this.page + 1);
    else this.leave();
  }

  private showPage(page: number): void {
    this.page = page;
    this.ended.active = page === PAGE.endedSeason;
    this.begins.active = page === PAGE.newSeason;
    this.compared.active = page === PAGE.comparison;

    this.fillPages();
    if (page === PAGE.newSeason) popIn(this.number.node);
  }

  /** Fills all three pages, although only one of them is visible at a time. */
  private fillPages(): void {
    const { record } = this;
    const oldSeason = `SS${record.old_season}`;
    const newSeason = `SS${record.cur_season}`;
    const oldDan = this.viewOf(record.old_dan_id, record.old_score, record.old_sort);
    const newDan = this.viewOf(record.cur_dan_id, record.cur_score, record.cur_sort);

    // Page `endedSeason`
    this.endedSeason.text = oldSeason;
    showDan(this.endedDan, oldDan);

    // Page `newSeason`
    this.number.text = newSeason;

    // Page `comparison`
    this.oldSeason.text = oldSeason;
    showDan(this.old, oldDan);
    this.newSeason.text = newSeason;
    showDan(this.new, newDan);
    const rewards = (record.reward_data ?? []).flatMap((id) => rewardOf(id));
    showRewards(this.rewards, mergeProps(rewards), 84);
    this.btnLook.active = (record.new_season?.length ?? 0) > 1;
  }
}

function popIn(node: Node): void {
  stopTweens(node);
  node.setScale(0.3);
  tween(node).to(0.5, { scale: 1 }, { ease: 'backOut' }).start();
}
