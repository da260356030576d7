/*
 * Previews an exchange: the slider picks a fraction of the balance, and the labels show what is
 * given and what is received. The tabs, the slider, the two step buttons and each opening all go
 * through `setProgress`, which redraws everything and stores the given amount in `offered`. The
 * confirm button reads `offered` to choose its message.
 */
import { D } from '../../../core/config/D.ts';
import { dovTools } from '../../../core/tools/DovTools.ts';
import { showNotOpenYet } from '../../../core/tools/showNotOpenYet.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { COINS, DIAMONDS } from '../../../services/player/items.ts';
import { countOf } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { slider, tabs } from '../../../ui/kit/elements/inputs.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { exchangeAmounts, roundToStep, STEP } from './exchange.ts';

/**
 * Same order as the tabs of `kinds`, because the selected tab's index is used to look up the item
 * here.
 */
const ITEMS = [DIAMONDS, COINS];
const amountLabel = (x: number) =>
  text('0', { at: [x, 20], size: [200, 40], fit: 'shrink', fontSize: 30, weight: 900 });

const layout = dialog(
  { size: [680, 500], title: '兑换穗贝' },
  {
    'kinds@ToggleContainer': tabs(['钻石', '金币'], { at: [0, 130], tab: [180, 50] }),
    exchangeLayer: card(
      { at: [0, -8], size: [600, 200] },
      {
        'label_node_remain@Label': text('', { at: [0, 72], fontSize: 22, color: INK.second }),
        'icon_1@Sprite': image(null, { at: [-250, 20], size: [48, 48] }),
        'label_exchange1@Label': amountLabel(-140),
        arrow: image('art://glyph-arrow-right', { at: [0, 20], size: [36, 36], color: '#D9831A' }),
        icon_2: image('art://item-crystal', { at: [90, 20], size: [48, 48] }),
        'label_exchange2@Label': amountLabel(190),
        'btn_sub@': roundBtn('art://glyph-minus', { at: [-250, -56], size: [46, 46] }),
        'line@Slider': slider({ at: [0, -56], size: [400, 48] }),
        'btn_add@': roundBtn('art://glyph-plus', { at: [250, -56], size: [46, 46] }),
      },
    ),
    'btn_sure@': btn('兑换', { at: [0, -170], size: [230, 70] }),
    'btn_back@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiexchangesuibei: uiexchangesuibei;
  }
}

/** Shows how much of the second currency the player would get for diamonds or coins. */
@window('hall_profile://uiexchangesuibei', layout)
export class uiexchangesuibei extends formOf(layout) {
  /** How many diamonds or coins the player would give. */
  private offered = 0;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    // Another kind has another balance, so the slider starts from zero again. `setProgress` finds
    // out the new kind from `kinds.current`.
    this.kinds.chosen.on(() => this.setProgress(0));
    this.line.slid.on((progress) => this.setProgress(progress));
    // At the left end this asks for a value below 0. As with dragging, the value goes through
    // `roundToStep` before the slider gets it.
    UIEventListener.forQuickTaps(this.btn_sub).Click(() => this.setProgress(this.line.progress - STEP));
    UIEventListener.forQuickTaps(this.btn_add).Click(() => this.setProgress(this.line.progress + STEP));
    UIEventListener.Get(this.btn_sure).Click(() => {
      if (this.offered > 0) showNotOpenYet();
      else hub.UiToast.showToast('请输入有效的兑换值！');
    });
  }

  override reload(): void {
    // Draws at once with the balance known so far. The second call below draws again after the
    // user info has been requested anew, and also puts the slider back to zero.
    this.setProgress(0);
    // Taken before the request, so that a late reply can be told apart: if this opening is over by
    // then, the slider is left alone.
    const isCurrent = this.trackOpening();
    void hub.userManager.getMyHallUserInfo().then(() => {
      if (isCurrent()) this.setProgress(0);
    });
  }

  /** Moves the slider, and shows the amounts for this fraction of the balance. */
  private setProgress(progress: number): void {
    this.line.progress = roundToStep(progress);

    const item = ITEMS[this.kinds.current]!;
    const balance = countOf(item);
    // An item without an entry in `itemList` gets an empty name and no icon address instead of an
    // error.
    const { itemName, itemIcon } = D.itemList[item] ?? {};
    this.label_node_remain.text = `${itemName ?? ''}剩余 ${dovTools.format(balance)}`;
    void hub.util_ui.setStatic(this.icon_1, { url: itemIcon }, null);

    // Uses the slider's rounded value, not the `progress` argument, so the amounts match the
    // position that the player sees.
    const { given, received } = exchangeAmounts(item, balance, this.line.progress);
    this.offered = given;
    this.label_exchange1.text = dovTools.format(given, 1);
    this.label_exchange2.text = dovTools.format(received, 1);
  }
}
