import { D } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Widget } from '../../../engine/widgets/Widget.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { clipped, image, leftAligned, screen, text } from '../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { AchievementRow } from './achievements.ts';

const WIDTH = 430;
const HEIGHT = 104;
/**
 * Height of the bar with the player's coins and other balances, at the top of the hall's screens. The banner appears
 * below it.
 */
const HALL_BAR_HEIGHT = 92;
const textStyle = leftAligned(244, 32);

const layout = screen({
  'view@': clipped(
    { size: [WIDTH, HEIGHT], edge: { top: 0 } },
    {
      'tipBg@': darkPanel(
        { at: [0, HEIGHT], size: [WIDTH, HEIGHT], radius: 18 },
        {
          medal: image('art://item-medal-gold', { at: [-166, 0], size: [78, 78] }),
          'achievename@Label': text('', { ...textStyle, at: [-116, 18], weight: 900, color: INK.sum }),
          'achievedes@Label': text('', { ...textStyle, at: [-116, -20], fontSize: 22, color: INK.cream }),
          'achievepoint@Label': text('', { at: [170, 0], fontSize: 34, weight: 900, color: INK.sum }),
        },
      ),
    },
  ),
});

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiAchieveTip: uiAchieveTip;
  }
}

const SLIDE_TIME = 0.3;
const DISPLAY_TIME = 1;
/** How long a banner has to stay on the screen before the player has read it. */
const READING_TIME = 0.4;

/** Announces each completed achievement with a banner that slides in from the top of the screen, below the hall's bar. */
@window('hall_achieve://uiAchieveTip', layout)
export class uiAchieveTip extends formOf(layout) {
  /** Achievements still to be announced. The banner on the screen shows the first one. */
  private waiting: AchievementRow[] = [];
  /** Whether the player has had enough time to read the banner on the screen. */
  private isRead = false;

  /** The achievements to announce again if the banner is interrupted. */
  private get unread(): readonly AchievementRow[] {
    return this.isRead ? this.waiting.slice(1) : this.waiting;
  }

  override reload(entries: readonly { id: number }[]): void {
    const view = this.view.component(Widget)!;
    view.top = hub.scenceManager.isInHall() ? HALL_BAR_HEIGHT : 0;
    view.align();

    const isRunning = this.waiting.length > 0;
    this.waiting.push(...entries.flatMap(({ id }) => D.achieveTask[id] ?? []));
    if (!isRunning) this.showNext();
  }

  /** Keeps the remaining achievements if the player goes to another scene, such as a table. */
  override onDestroy(): void {
    hub.achieveMgr.announceLater(this.unread);
    super.onDestroy();
  }

  override onPlayHideEnd(): void {
    this.waiting = [];
    stopTweens(this.tipBg);
    this.tipBg.y = HEIGHT;
  }

  /**
   * Hides the banner if it would cover something more important, such as a reward or the title of a window that is
   * opening. The remaining achievements are announced later.
   */
  @listen_method([EventName.on_uibase_event, EventName.on_form_moved_in])
  hideIfCovering(): void {
    if (!this.node.active || hub.achieveMgr.canAnnounce()) return;
    hub.achieveMgr.announceLater(this.unread);
    this.hide();
  }

  /** Shows the first achievement in the queue. It stays there until its banner has disappeared again. */
  private showNext(): void {
    this.isRead = false;
    const [row] = this.waiting;
    if (!row) {
      this.hide();
      return;
    }

    this.achievepoint.text = `+${row.Point}`;
    this.achievename.text = row.achieveName;
    this.achievedes.text = row.achieveDes;

    // Positions of the banner in the part of the screen that shows it.
    const hiddenY = HEIGHT;
    const visibleY = 0;
    tween(this.tipBg)
      .to(SLIDE_TIME, { y: visibleY })
      .delay(READING_TIME)
      .call(() => {
        this.isRead = true;
      })
      .delay(DISPLAY_TIME - READING_TIME)
      .to(SLIDE_TIME, { y: hiddenY })
      .call(() => {
        this.waiting.shift();
        this.showNext();
      })
      .start();
  }
}
