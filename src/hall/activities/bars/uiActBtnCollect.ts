import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { freeCoinGrid } from './freeCoinGrid.ts';

const layout = group(
  { size: PAGE_SIZE },
  {
    'bar@FreeCoinBar': freeCoinGrid({ size: PAGE_SIZE }),
    'empty@': emptyNote('暂无免费金币', { hidden: true }),
  },
);

/** The page for free coins in the activity center. */
@window('ui_act://uiActBtnCollect', layout)
export class uiActBtnCollect extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.bar.emptyNote = this.empty;
  }

  /** `redPoint` is the red dot on the page's tab in the activity center. */
  override reload({ redPoint = null }: { redPoint?: Node | null } = {}): void {
    this.bar.dot = redPoint;
    this.renew();
  }

  override renew(): void {
    void hub.activityManager.checkStaticActive(this.bar.scene_type);
  }
}
