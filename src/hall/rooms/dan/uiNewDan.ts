/*
 * Plays a promotion on one card that is used twice: it first carries the old dan, and once its bar
 * is full, it switches to the new one and the reward tray appears. `reload` starts two things that
 * run side by side, a timer that blocks closing and the animation. Neither waits for the other:
 * closing is allowed after 2 seconds, while the animation takes 1 + 0.12 + 0.2 + 1 = 2.32 seconds.
 * `onPlayHideEnd` therefore stops an animation that may still be running.
 */
import { D } from '../../../core/config/D.ts';
import type { DanPromotion } from '../../../core/wire/hall/danTiers.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { danView } from '../../../services/dan/danView.ts';
import { propsOf } from '../../../services/player/items.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { tray } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showRewards } from '../../widgets/rewardCells.ts';
import { danCard, preloadDanIcon, showDan } from './danBadge.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiNewDan: uiNewDan;
  }
}

/** How long the popup can't be closed, in seconds, so that the player doesn't close it by accident. */
const MIN_OPEN_TIME = 2;

const layout = dialog(
  { size: [620, 600], title: '段位晋升' },
  {
    rays: image('art://light-rays', { at: [0, 100], size: [460, 460], opacity: 90 }),
    'dan@': danCard({ at: [0, 56] }, 180),
    'decoration@': tray(
      { at: [0, -200], size: [540, 140] },
      {
        words: text('晋升奖励', { at: [0, 50], fontSize: 20, color: INK.second }),
        'rewards@': autoLayout({ at: [0, -14], layout: { spacingX: 14 } }, {}),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

/** Announces that the player has reached a higher dan (rank). */
@window('hall_dan://uiNewDan', layout)
export class uiNewDan extends formOf(layout) {
  /** True while the popup can't be closed. */
  private isAnimation = false;

  override init(node: Node): void {
    super.init(node);
    // A click on the background closes the popup too, so both go through the same check. A click
    // that comes too early is dropped, not remembered.
    for (const button of [this.btnClose, this.background]) {
      UIEventListener.withSharedCooldown(button).Click(() => this.hideIfAllowed(), AudioName.btnclose);
    }
  }

  private hideIfAllowed(): void {
    if (!this.isAnimation) this.hide();
  }

  override reload(change: DanPromotion): void {
    const { old_dan_id, old_score, old_sort } = change;
    // Hides the tray until the new dan is shown, also when it is still visible from an earlier
    // promotion.
    this.decoration.active = false;
    showDan(this.dan, danView(old_dan_id, old_score, old_sort));
    this.blockClosing();
    this.animatePromotion(change);
  }

  private blockClosing(): void {
    // A timer left from an earlier `reload` would lift the block too soon: with calls at 0 and 1.5
    // seconds, it would fire at 2 instead of 3.5.
    this.unscheduleAll();
    this.isAnimation = true;
    this.scheduleOnce(() => {
      this.isAnimation = false;
    }, MIN_OPEN_TIME);
  }

  /** Fills the progress bar of the old dan (rank), and then shows the new dan and the reward. */
  private animatePromotion({ cur_dan_id, cur_score, cur_sort, reward_id }: DanPromotion): void {
    const newDan = danView(cur_dan_id, cur_score, cur_sort);
    // The icon starts loading while the old bar fills, a second before the card needs it.
    if (newDan) preloadDanIcon(newDan.row.danIcon1);

    const bar = fieldsOf(this.dan, danCard).pbbar;
    const setBar = (progress: number) => {
      bar.progress = progress;
    };
    const showNewDan = () => {
      hub.AudioHelper.Self?.playClip(AudioName.eff_add_score);
      showDan(this.dan, newDan);
      bar.progress = 0;
      this.showReward(reward_id);
    };

    stopTweens(this.dan);
    // `bar.progress` is read while the chain is built, so the bar fills from where it stands after
    // `reload` has shown the old dan.
    tween(this.dan)
      .count(1, bar.progress, 1, setBar)
      .call(showNewDan)
      .to(0.12, { scale: 1.12 })
      .to(0.2, { scale: 1 }, { ease: 'backOut' })
      .count(1, 0, newDan?.part ?? 0, setBar)
      .start();
  }

  /**
   * A missing id counts as 0. If the table has no row for the id, the tray stays hidden.
   */
  private showReward(rewardId = 0): void {
    const reward = D.rewardConfig[rewardId];
    this.decoration.active = !!reward;
    if (reward) showRewards(this.rewards, propsOf(reward), 84);
  }

  /**
   * Closing can interrupt the pulse between two sizes, so the scale is reset once the tween no
   * longer changes it.
   */
  override onPlayHideEnd(): void {
    stopTweens(this.dan);
    this.dan.setScale(1);
  }
}
