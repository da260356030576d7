/*
 * Shows a window with one tab per VIP level, the privileges of the chosen level and a gift block.
 * Data arrives in fill, which stores it and then either redraws the current level or rebuilds the
 * tabs and chooses the player's own level. Choosing a tab fires the listener set in init, so both
 * paths end in showLevel, which draws the two panels from the stored state.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import type { Privileges } from '../../../core/wire/hall/account.ts';
import type { Node } from '../../../engine/Node.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { me } from '../../../services/player/me.ts';
import { vipNumber } from '../../../services/player/vipNumber.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { tabList } from '../../../ui/kit/elements/tabList.ts';
import { giftBlock, showGift, showSale } from './giftBlock.ts';
import { privilegeList, showPrivileges } from './privilegeList.ts';
import { vipFormOf } from './VipForm.ts';
import { vipHeader } from './vipHeader.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uihallvipnew: uihallvipnew;
  }
}

const layout = dialog(
  { size: [1160, 640], title: '贵族特权' },
  {
    header: vipHeader,
    'leveltoggles@TabList': tabList({ at: [-464, -80], size: [184, 424], tab: [176, 58] }),
    'levelPanel@': { ...privilegeList, place: { ...privilegeList.place, at: [-104, -80] } },
    'gift@': { ...giftBlock, place: { ...giftBlock.place, at: [340, 29] } },
    'closeBtn@': closeBtn(),
  },
);

/** Lists the VIP levels and what they bring. For the player's own level it also offers today's gift. */
@window('hall_vip://uihallvipnew', layout)
export class uihallvipnew extends vipFormOf(layout) {
  /** The VIP level that is currently shown. */
  private level = 0;
  private state: Privileges | null = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.leveltoggles.chosen.on(({ id }) => this.showLevel(id));
  }

  protected override fill(state: Privileges, selectsOwnLevel: boolean): void {
    // Must be stored before a level is drawn, because showLevel reads the claim state from this
    // field.
    this.state = state;
    // The tabs stay as they are here. Only the claim state is new, so drawing the current level
    // again is enough, and the player's selection is kept.
    if (!selectsOwnLevel) {
      this.showLevel(this.level);
      return;
    }

    const levels = rowsOf(D.vipGrow).sort((a, b) => a.vipLevel - b.vipLevel);
    this.leveltoggles.show(
      levels.map(({ vipLevel: id, smallIcon: icon }) => ({ id, name: `贵族${vipNumber(id)}`, icon })),
    );
    this.leveltoggles.choose(me().vip_level);
  }

  private showLevel(level: number): void {
    this.level = level;
    showPrivileges(this.levelPanel, level, { hasMarks: true });

    const { rewardBuy = 0, freeReward } = D.vipGrow[level] ?? {};
    const isOwn = level === me().vip_level;
    // With own level 1 and day_free_reward 1, tab 1 gets a claim button. With 0 it counts as
    // claimed. Tab 2 is neither, so it shows its gift without a button or note.
    const canClaim = isOwn && this.state?.day_free_reward === 1;
    const isClaimed = isOwn && !canClaim;

    // Once the free gift has been claimed, another gift is offered for sale, if there is one.
    if (isClaimed) {
      // If this returns false, control falls through to showGift, which shows the claimed gift
      // with its note.
      const hasSale = showSale(this.gift, '今日礼包', rewardBuy, () => this.refreshAfterChange());
      if (hasSale) return;
    }

    showGift(this.gift, {
      title: '每日礼包',
      props: rewardOf(freeReward),
      note: isClaimed ? '今日已领取' : '',
      claim: canClaim ? () => void this.claim({ gift: true }) : undefined,
    });
  }
}
