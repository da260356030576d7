import { serverTime } from '../../../../core/tools/serverTime.ts';
import { hub } from '../../../../hub.ts';
import { effectOf } from '../../../../services/player/rewards/rewards.ts';
import type { GrantedRefill } from '../../../../services/rooms/DoubleCardHelper.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { image, rich } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../../ui/kit/elements/closeOnTap.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { rewardEffect } from '../../../popups/rewards/RewardEffect.ts';
import { packContents, showProps } from '../base/content.ts';
import { giftLayout, giftPage } from '../base/giftPage.ts';
import { shortDurationText } from './limitless.ts';

const page = giftPage(
  { size: [640, 420], color: 'amber', motif: 'rays', light: [0, 20] },
  {
    word: image('art://word-reward', { at: [0, 150], size: [300, 76] }),
    'reward_content@': packContents({ at: [0, 28], size: [560, 120] }),
    'Label_get@RichText': rich('', { at: [0, -70], fontSize: 24, weight: 700, color: INK.main }),
    'btn_ok@': closeOnTap(btn('确定', { at: [0, -144], size: [220, 76], color: 'jade' })),
    'goldEffobj@RewardEffect': rewardEffect,
  },
);
const layout = giftLayout(page);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActLimitlessGift_Get: uiActLimitlessGift_Get;
  }
}

/** Returns how long and how many more times the refill can be used; empty if it can't be used any more. */
function remainingUsesText(endTime: number, count: number): string {
  const secondsLeft = endTime - serverTime.now() / 1000;
  if (secondsLeft <= 0 || count <= 0) return '';
  const highlight = (value: string | number) => `<color=#C2352A>${value}</color>`;
  return `剩余${highlight(shortDurationText(secondsLeft))}，${highlight(count)}次`;
}

/** Shows by how much the balance was topped up. */
@window('hall_gifts_refills://uiActLimitlessGift_Get', layout)
export class uiActLimitlessGift_Get extends formOf(layout) {
  /** Only windows of activities have this field. Because of it, this window is closed when a new hand starts. */
  isGotReward = false;

  override reload({ reward = [], end_time, count }: GrantedRefill): void {
    hub.AudioHelper.Self?.playClip(AudioName.reward);
    showProps(this.reward_content, reward);
    this.goldEffobj.play(effectOf(reward));
    this.Label_get.text = remainingUsesText(end_time, count);
    void hub.userManager.getMyHallUserInfo(0);
    // At a table it closes automatically, so that the player doesn't miss their turn.
    if (hub.scenceManager.isInGamesceen()) this.scheduleOnce(() => this.hide(), 3);
  }
}
