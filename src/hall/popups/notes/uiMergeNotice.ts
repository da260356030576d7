import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { format } from '../../../core/tools/numbers.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { successOrShowFailure } from '../../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { request } from '../../../net/request.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card, tray } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

const reward_item = card(
  { size: [150, 166] },
  {
    'name@Label': text('', { at: [0, 60], size: [134, 30], fit: 'cut', fontSize: 20, color: INK.second }),
    'icon@Sprite': image(null, { at: [0, 6], size: [72, 72] }),
    'count@Label': text('', { at: [0, -58], size: [138, 32], fit: 'shrink', fontSize: 22, weight: 700 }),
  },
);

const layout = dialog(
  { size: [680, 510], title: '账号合并' },
  {
    message: text('您的两份游戏数据已合并为一份，\n小小心意，请您收下！', { at: [0, 124] }),
    tray: tray(
      { at: [0, -24], size: [620, 194] },
      { 'rewardList@': autoLayout({ layout: { spacingX: 18, room: 596 } }, {}) },
    ),
    'btn_merge@': closeOnTap(btn('领取', { at: [0, -178], size: [220, 68] })),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiMergeNotice: uiMergeNotice;
  }
}

/** Row of `globalConfig` with the id of the gift for merged accounts, and the action that claims it. */
const GIFT_ROW = 62;
const CLAIM_ACTION = 1;

/** Informs players that two of their accounts have been merged, and gives them a gift. */
@window('hall_popups://uiMergeNotice', layout)
export class uiMergeNotice extends formOf(layout) {
  private readonly claims = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    const rewards = rewardOf(D.globalConfig[GIFT_ROW]?.globalInt32);
    for (const prop of rewards) showReward(buildNode(reward_item, 'reward_item', this.rewardList), prop);
    UIEventListener.Get(this.btn_merge).Click(() => void this.claims.run(() => this.claim()));
  }

  private async claim(): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = await withWaitingOverlay(request(Hall.claimNewPlayerGift, { action: CLAIM_ACTION }));
    successOrShowFailure(response);
    // Without a response, the notice stays open, so that the player can try again.
    if (!response) return;

    // Reset the flag; otherwise the login after the next reconnect would show the notice again.
    globalData.store({ isMergeUser: false });
    if (isCurrent()) this.hide();
  }
}

/** Shows an item of the gift. If it isn't in the list of items, only its quantity is shown. */
function showReward(cell: Node, { prop_id, prop_num }: Prop): void {
  const { icon, name, count } = fieldsOf(cell, reward_item);
  const item = D.itemList[prop_id];
  name.text = item?.itemName ?? '';

  // A quantity that is a text has already been formatted.
  const quantity = typeof prop_num === 'string' ? prop_num : format(prop_num);
  count.text = item ? `${quantity}${item.itemUnit ?? ''}${item.itemName}` : quantity;

  // The icon is hidden until its picture has loaded.
  icon.node.active = false;
  void showItemIcon(icon, prop_id);
}
