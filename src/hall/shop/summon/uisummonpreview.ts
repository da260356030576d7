/*
 * Shows the skins of a summon row in a list, with details of the selected one. `reload` keeps the
 * row, fills the list and selects the first skin, and a tap on a cell selects another through
 * `choose`. The selected id is shared through `chosen`, which the cell marks, the details and the
 * table preview all depend on.
 */
import { D } from '../../../core/config/D.ts';
import { kOrnamentType, kPreviewFrom } from '../../../core/constants/dress.ts';
import type { DressCallRow } from '../../../core/state/dress.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { dressNameOf, itemOfDress } from '../../../services/player/items.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { dressIconOf } from './dressPrize.ts';
import { browserCell, browserParts, showCell, showPrizeDetails } from './prizeBrowser.ts';
import { periodText } from './summonRow.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uisummonpreview: uisummonpreview;
  }
}

const layout = dialog(
  { size: [1100, 640], title: '奖品预览' },
  {
    ...browserParts(browserCell),
    'btn_preview@': btn('上桌预览', { at: [330, -202], size: [230, 66], icon: 'art://glyph-eye', color: 'jade' }),
  },
);

/** Shows the skins that can be drawn, with a preview of the selected one. */
@window('hall_summon://uisummonpreview', layout)
export class uisummonpreview extends formOf(layout) {
  private row: DressCallRow | null = null;
  private chosen = 0;

  override init(node: Node): void {
    super.init(node);
    // The row is read when the button is tapped, so a listener registered once follows the row of
    // the latest `reload`.
    UIEventListener.Get(this.btn_rule).Click(() => showForm('UiActRule', { url: this.row?.helpinfo }));
    UIEventListener.Get(this.btn_preview).Click(() => this.openPreview());
  }

  override reload(row: DressCallRow): void {
    this.row = row;
    this.leftTime.text = periodText(row);

    this.prizes.show('prizes', row.preview_reward, (cell, dressId) => {
      showCell(cell, {
        name: dressNameOf(dressId),
        icon: dressIconOf(dressId),
        item: itemOfDress(dressId),
        isChosen: dressId === this.chosen,
      });
      UIEventListener.forQuickTaps(cell).Click(() => this.choose(dressId));
    });
    // Replaces the selection left from an earlier opening. An empty reward list selects 0.
    this.choose(row.preview_reward[0] ?? 0);
  }

  private choose(dressId: number): void {
    this.chosen = dressId;
    // `chosen` has to be set before this, because the cell callback compares each skin with it.
    this.prizes.notifyUpdate();
    showPrizeDetails(this, itemOfDress(dressId));
    // An id without an entry in the table gives undefined here, which hides the button.
    this.btn_preview.active = D.itemDress[dressId]?.dressType === kOrnamentType.DESKTOP;
  }

  private openPreview(): void {
    const deskName = D.itemDress[this.chosen]?.dressPrefab;
    if (deskName) showForm('uiTablePreview', kPreviewFrom.SUMMON_INHall, { deskName });
    else hub.UiToast.showToast('无法预览');
  }
}
