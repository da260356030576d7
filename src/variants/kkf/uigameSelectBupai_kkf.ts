import type { Node } from '../../engine/Node.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { labelledCheck } from '../../ui/kit/elements/labelledCheck.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { laysAside, setLaysAside } from './layingAside.ts';

/** Kept on the device when the player has read what it means. */
const TOLD = 'kkf_alreadyshowbutip';

const layout = screen({
  root: night(
    { size: [124, 52], edge: { right: 24, bottom: 164 }, radius: 16 },
    { 'box@Toggle': labelledCheck('补牌', { at: [-32, 0], scale: 0.8, color: INK.cream }) },
  ),
});

/** Lets the player choose what a touch on a skin or a wild tile does. */
@window('ui_kkf://uigameSelectBupai_kkf', layout)
export class uigameSelectBupai_kkf extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.box.changed.on((on) => this.choose(on));
  }

  override reload(): void {
    this.box.setSilently(laysAside());
  }

  private choose(on: boolean): void {
    setLaysAside(on);
    if (on || storage.get(TOLD)) return;
    hub.uiManager.getUiFrm('uigameOperTips', (form) => form.show(0, '取消后，皮子和赖子直接打出，不摸牌'));
    storage.set(TOLD, 'true');
  }
}
