/*
 * Shows the grid of free coins as a page, with a note for loading, a failed request or an empty
 * list. Opening and retrying both end in `load`, which uses the response only to tell whether the
 * request failed.
 */
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { freeCoinGrid } from './freeCoinGrid.ts';

const layout = group(
  { size: PAGE_SIZE },
  {
    'bar@FreeCoinBar': freeCoinGrid({ size: PAGE_SIZE }),
    'note@AnswerNote': answerNote('暂无免费金币'),
  },
);

/** The page for free coins in the activity center. */
@window('ui_act://uiActBtnCollect', layout)
export class uiActBtnCollect extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.bar.note = this.note;
    this.note.retried.on(() => this.renew());
  }

  override reload(): void {
    this.note.showState('loading', this.bar.count);
    this.renew();
  }

  override renew(): void {
    void this.load();
  }

  /** Requests the activities, which the bar then shows. */
  private async load(): Promise<void> {
    // Taken before the wait, so that a failure from an earlier opening doesn't put its note over a
    // later one.
    const isCurrent = this.trackOpening();
    const activities = await hub.activityManager.checkStaticActive(this.bar.scene_type);
    if (!activities && isCurrent()) this.note.showState('failed', this.bar.count);
  }
}
