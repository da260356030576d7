import { serverTime } from '../../../core/tools/serverTime.ts';
import { canShare, shareFor } from '../../../core/tools/shareFor.ts';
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

/** The price of a reward: watching an advertisement, or sharing. */
interface Price {
  name: string;
  /** What the player does, for example "watch an advertisement". */
  action: string;
  /** Calls `onPaid` unless the player stops early or `owner`, the window, no longer exists. */
  pay(owner: { isValid: boolean }, onPaid: () => void): void;
}

/**
 * Returns the price for a value of `PayMethod`. Returns null if nothing is offered for it, or if the player would have
 * to share but can't on their platform.
 */
function findPrice(method: number, adScene: number, sharePoint: number): Price | null {
  const share = { point: sharePoint, type: share_type.type_13 };
  if (method === PayMethod.ADVERT) {
    return { name: '广告', action: '看广告', pay: (owner, onPaid) => watchAd(adScene, onPaid, { owner }) };
  }
  if (method === PayMethod.SHARE && canShare(share)) {
    return { name: '分享', action: '分享', pay: (owner, onPaid) => shareFor(owner, share, onPaid) };
  }
  return null;
}

const priceOfMissedSlot = ({ reissue_type }: TimeLoginData) =>
  findPrice(reissue_type, AdSceneType.ad_23, SharePointType.type_38);

const priceOfMultiple = ({ times_type }: TimeLoginData) =>
  findPrice(times_type, AdSceneType.ad_24, SharePointType.type_37);

/** Returns the current state of a slot. It is only "late" if this player can make it up. */
function currentState(slot: Slot, data: TimeLoginData): SlotState {
  const state = slotState(data, slot, serverTime.now());
  return state === 'late' && !priceOfMissedSlot(data) ? 'missed' : state;
}

/** Returns how many rewards the player can claim now, including those of missed slots that can be made up. */
function claimableCount(data: TimeLoginData): number {
  const states = data.prize_list.map((slot) => currentState(slot, data));
  return states.filter((state) => state === 'open' || state === 'late').length;
}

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
    this.setRedDotCount(claimableCount(data));
    this.schedule(this.checkSlots, 1);
  }

  /** Redraws the slots when a state changes, because players may be waiting here for the next slot to begin. */
  private readonly checkSlots = () => {
    if (this.joinStates(this.currDetailData) !== this.drawnStates) this.draw(this.currDetailData);
  };

  private joinStates(data: TimeLoginData): string {
    return data.prize_list.map((slot) => currentState(slot, data)).join();
  }

  /** The response contains the reward, but this window has to show the popup itself. */
  protected override onClaimed({ reward_new = [] }: ClaimReply): void {
    hub.UiPropRewards.showProp({ props: reward_new });
    void this.refresh();
  }

  private drawSlot(node: Node, slot: Slot, data: TimeLoginData): void {
    const parts = fieldsOf(node, slotCell);
    parts.time.text = `${slot.stime}-${slot.etime}`;
    showProps(parts.layout, slot.prop);

    // A button if there is something to claim, otherwise a text.
    const state = currentState(slot, data);
    const stateText = STATE_TEXTS[state];
    parts.state.text = stateText ?? '';
    parts.getRewardBtn.active = !stateText;

    const makeUp = state === 'late' ? priceOfMissedSlot(data) : null;
    const multiple = state === 'open' ? priceOfMultiple(data) : null;

    // A box with which the player chooses to get a multiple of the reward.
    parts.dyToggle.node.active = !!multiple;
    parts.words.text = multiple ? `${multiple.action}领${data.times_num}倍` : '';

    const claim = (double_reward: 0 | 1) => void this.claim({ prize_id: slot.id, double_reward });
    /** Returns what the button says and does. */
    const offer = () => {
      if (makeUp) return { text: `${makeUp.name}补领`, accept: () => makeUp.pay(this, () => claim(0)) };
      if (multiple && parts.dyToggle.isChecked) {
        return { text: '翻倍领奖', accept: () => multiple.pay(this, () => claim(1)) };
      }
      return { text: '普通领奖', accept: () => claim(0) };
    };
    const updateButtonText = () => setText(parts.getRewardBtn, offer().text);

    updateButtonText();
    this.stopListeners.push(parts.dyToggle.changed.on(updateButtonText));
    UIEventListener.Get(parts.getRewardBtn).Click(() => offer().accept());
  }
}
