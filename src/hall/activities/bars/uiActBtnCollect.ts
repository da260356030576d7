import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { freeCoinGrid } from './freeCoinGrid.ts';

const layout = group({ size: PAGE_SIZE }, { 'bar@FreeCoinBar': freeCoinGrid({ size: PAGE_SIZE }) });

/** The activity centre's page of free coins. */
@window('ui_act://uiActBtnCollect', layout)
export class uiActBtnCollect extends formOf(layout) {
  /** With the red dot of the centre's tab. */
  override reload({ redPoint = null }: { redPoint?: Node | null } = {}): void {
    this.bar.dot = redPoint;
    this.renew();
  }

  override renew(): void {
    void hub.activityManager.checkStaticActive(this.bar.scene_type);
  }
}
