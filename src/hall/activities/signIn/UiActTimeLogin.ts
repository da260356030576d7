import { serverTime } from '../../../core/tools/serverTime.ts';
import { canShare, type ShareWay, shareFor } from '../../../core/tools/shareFor.ts';
import { watchAd } from '../../../core/tools/watchAd.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { SharePointType, share_type } from '../../../net/share/SharePointType.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, setText, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { check } from '../../../ui/kit/elements/inputs.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { activityFormOf, type ClaimReply } from '../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../base/activityWindow.ts';
import { packContents, showProps } from '../gifts/base/content.ts';
import { PayMethod } from './sevenDays.ts';
import { type Slot, type SlotState, slotState, type TimeLoginData } from './timeSlots.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiActTimeLogin: UiActTimeLogin;
  }
}

const slotCell = card(
  { size: [200, 360] },
  {
    'time@Label': text('', { at: [0, 146], size: [180, 34], fit: 'shrink', weight: 700 }),
    'layout@': packContents({ at: [0, 34], size: [180, 172] }),
    'dyToggle@Toggle': check({ at: [-72, -82], on: true, scale: 0.8 }),
    'words@Label': text('', { at: [-44, -82], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    'getRewardBtn@': btn('领取', { at: [0, -138], size: [170, 58], fontSize: 26 }),
    'state@Label': text('', { at: [0, -138], fontSize: 24, weight: 700, color: INK.faded }),
  },
);

const page = group(
  { size: [860, 430] },
  {
    'content@': autoLayout({ at: [0, 16], layout: { spacingX: 14, room: 842 } }, {}),
    'btn_rule@': ruleBtn({ at: [402, -192] }),
  },
);

/** Texts for time slots in which nothing can be claimed. */
const STATE_TEXTS: Partial<Record<SlotState, string>> = { claimed: '明日再来', early: '马上可领', missed: '遗憾错过' };

/** Rewards for being online at certain times of the day. */
@activityWindow('hall_signin://UiActTimeLogin', { title: '限时登录' }, page)
export class UiActTimeLogin extends activityFormOf(page) {
  declare currDetailData: TimeLoginData;
  protected override readonly defaultDetails: Partial<TimeLoginData> = { receive_step: [] };
  protected override readonly givesFreeCoins = true;
  /** The states of all time slots when the window last drew them. */
  private drawnStates = '';
  /** Stop listening to the boxes of the slots that were drawn last. */
  private stopListeners: Stop[] = [];

  protected override draw(data: TimeLoginData): void {
    this.drawnStates = this.joinStates(data);
    for (const stop of this.stopListeners) stop();
    this.stopListeners = [];
    repeat(this.content, slotCell, data.prize_list, (node, slot) => this.drawSlot(node, slot, data));
    this.schedule(this.checkSlots, 1);
  }

  /** Redraws the slots when a state changes, because players may be waiting here for the next slot to begin. */
  private readonly checkSlots = () => {
    if (this.joinStates(this.currDetailData) !== this.drawnStates) this.draw(this.currDetailData);
  };

  private joinStates(data: TimeLoginData): string {
    return data.prize_list.map((slot) => this.stateOf(slot, data)).join();
  }

  protected override keepsRedDot(data: TimeLoginData): boolean {
    return data.prize_list.some((slot) => {
      const state = this.stateOf(slot, data);
      return state === 'open' || state === 'late';
    });
  }

  /** The response contains the reward, but this window has to show the popup itself. */
  protected override onClaimed({ reward_new = [] }: ClaimReply): void {
    hub.UiPropRewards.showProp({ props: reward_new });
    void this.refresh();
  }

  /**
   * Returns the state of a slot. A missed one can't be made up if that requires sharing, and sharing isn't possible.
   */
  private stateOf(slot: Slot, data: TimeLoginData): SlotState {
    const state = slotState(data, slot, serverTime.now());
    const requiresSharing = data.reissue_type === PayMethod.SHARE;
    const isLost = state === 'late' && requiresSharing && !canShare(this.makeUpShare);
    return isLost ? 'missed' : state;
  }

  /** Returns whether the player can multiply the reward of an open time slot. */
  private isMultiplierOffered({ times_type }: TimeLoginData): boolean {
    return times_type === PayMethod.ADVERT || (times_type === PayMethod.SHARE && canShare(this.multiplierShare));
  }

  private drawSlot(node: Node, slot: Slot, data: TimeLoginData): void {
    const parts = fieldsOf(node, slotCell);
    parts.time.text = `${slot.stime}-${slot.etime}`;
    showProps(parts.layout, slot.prop);

    // A button if there is something to claim, otherwise a text.
    const state = this.stateOf(slot, data);
    const stateText = STATE_TEXTS[state];
    parts.state.text = stateText ?? '';
    parts.getRewardBtn.active = !stateText;

    // A box with which the player chooses to get a multiple of the reward, for an advertisement or a share.
    const canMultiply = state === 'open' && this.isMultiplierOffered(data);
    const methodName = data.times_type === PayMethod.SHARE ? '分享' : '看广告';
    parts.dyToggle.node.active = canMultiply;
    parts.words.text = canMultiply ? `${methodName}领${data.times_num}倍` : '';

    const isMultiplied = () => canMultiply && parts.dyToggle.isChecked;
    const updateButtonText = () => {
      let buttonText = isMultiplied() ? '翻倍领奖' : '普通领奖';
      if (state === 'late') buttonText = data.reissue_type === PayMethod.SHARE ? '分享补领' : '广告补领';
      setText(parts.getRewardBtn, buttonText);
    };

    updateButtonText();
    this.stopListeners.push(parts.dyToggle.changed.on(updateButtonText));
    UIEventListener.Get(parts.getRewardBtn).Click(() => {
      if (isMultiplied()) this.claimMultiplied(slot.id, data.times_type);
      else if (state === 'late') this.makeUpSlot(slot.id, data.reissue_type);
      else void this.claim({ prize_id: slot.id, double_reward: 0 });
    });
  }

  /** Claims a multiple of a slot's reward for an advertisement or a share. `method` is a value of `PayMethod`. */
  private claimMultiplied(slotId: number, method: number): void {
    const claim = () => void this.claim({ prize_id: slotId, double_reward: 1 });
    if (method === PayMethod.SHARE) shareFor(this, this.multiplierShare, claim);
    else watchAd(AdSceneType.ad_24, claim, { owner: this });
  }

  /** Claims the reward of a missed slot for an advertisement or a share. `method` is a value of `PayMethod`. */
  private makeUpSlot(slotId: number, method: number): void {
    const claim = () => void this.claim({ prize_id: slotId, double_reward: 0 });
    if (method === PayMethod.SHARE) shareFor(this, this.makeUpShare, claim);
    else watchAd(AdSceneType.ad_23, claim, { owner: this });
  }

  private get multiplierShare(): ShareWay {
    return { point: SharePointType.type_37, type: share_type.type_13 };
  }

  private get makeUpShare(): ShareWay {
    return { point: SharePointType.type_38, type: share_type.type_13 };
  }
}
