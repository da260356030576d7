import { D } from '../../../core/config/D.ts';
import { report } from '../../../core/events/report.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { dovTools } from '../../../core/tools/DovTools.ts';
import { showReason } from '../../../core/tools/errorMessages.ts';
import { Api, type ApiReply } from '../../../core/wire/httpCalls.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { clock } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { type Tween, tween } from '../../../engine/tween.ts';
import type { EditBox } from '../../../engine/widgets/EditBox.ts';
import { hub } from '../../../hub.ts';
import { callApi } from '../../../net/http/callApi.ts';
import { welcomeNewPlayer } from '../../../net/login/newPlayer.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { identityError, maskedCard, maskedName, REWARD_PLACES } from './identityRules.ts';
import { identityLayout, rewardSlot } from './layout.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiVerify: uiVerify;
  }
}

/** Row of `globalConfig` with the reward for verifying the identity. */
const REWARD_ROW = 13;
/** How far the panel moves up to make room for the keyboard on a phone. */
const RAISED_Y = 205;
/**
 * How long to wait for the reward for verifying the identity, in milliseconds. It arrives in a push message shortly
 * after the response.
 */
const PUSH_DELAY = 1000;

/** Asks for the player's name and identity card number, or shows the verified ones. */
@window('hall_identity://uiVerify', identityLayout)
export class uiVerify extends formOf(identityLayout) {
  private moveTween: Tween | null = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_get).Click(() => void this.submit());
    UIEventListener.Get(this.btnClose).Click(() => this.leave(), AudioName.btnclose);
    this.watchFocus(this.EditBox_name, 'name');
    this.watchFocus(this.EditBox_id, 'id');
  }

  override reload(): void {
    this.unscheduleAll();
    this.root.setPosition(0, 0);
    void this.setData();
  }

  async setData(): Promise<void> {
    const isCurrent = this.trackOpening();
    this.showRewards();
    this.showIdentity();
    await hub.userService.getMyHallUserInfo();
    if (isCurrent()) this.showIdentity();
  }

  /** Clears the fields for the identity, so that the next person on this device can't read it. */
  override onPlayHideEnd(): void {
    this.EditBox_name.text = this.EditBox_id.text = '';
  }

  /** Shows the fields for an identity, or the verified identity with most characters masked. */
  private showIdentity(): void {
    const isUnverified = isIdentityMissing();
    this.vertifyNode.active = isUnverified;
    this.provenNode.active = !isUnverified;
    if (isUnverified) return;

    this.provenName.text = maskedName(globalData.card_Name);
    this.provenId.text = maskedCard(globalData.card_ID);
  }

  /** Shows each reward for verifying the identity in a slot, and hides the other slots. */
  private showRewards(): void {
    const rewards = rewardOf(D.globalConfig[REWARD_ROW]?.globalInt32);
    const positions = REWARD_PLACES[rewards.length] ?? [];
    for (const [index, slot] of this.rewardNode.children.entries()) {
      const reward = rewards[index];
      slot.active = !!reward;
      if (reward) showReward(slot, reward);

      const position = positions[index];
      if (position) slot.setPosition(...position);
    }
  }

  /** Has the entered identity checked, and closes the window if it is valid. */
  private async submit(): Promise<void> {
    const name = this.EditBox_name.text.trim();
    // Pasted numbers often contain spaces, and Chinese input methods can write wide digits, such as １２３.
    const card = this.EditBox_id.text.normalize('NFKC').replace(/\s/g, '');
    const errorText = identityError(name, card);
    if (errorText) {
      hub.UiToast.showToast(errorText);
      return;
    }

    const uid = globalData.myUid;
    const response = await verifyIdentity(name, card);

    const hasPlayerChanged = globalData.myUid !== uid;
    if (!response || hasPlayerChanged) return;

    const isValid = response.status === 0;
    if (!isValid) {
      showReason(response.msg);
      return;
    }

    globalData.store({ card_ID: card, card_Name: name });

    // The window may have been closed and reopened by a new login while the identity was being checked, so this always
    // closes it.
    this.hide();
    // After a reconnect, only `isFirstGuide` is still set. After the player has opened a game, only `isFirstLogin` is.
    const isNewPlayer = globalData.isFirstLogin || globalData.isFirstGuide;
    if (isNewPlayer) clock.after(PUSH_DELAY, () => hub.userManager.showNextFun(welcomeInHall));
  }

  /** Players who haven't verified their identity can't continue and return to the login. */
  private leave(): void {
    this.hide();
    if (isIdentityMissing()) hub.scenceManager._enter_loginMain();
  }

  private watchFocus(box: EditBox, type: 'name' | 'id'): void {
    box.focused.on((isFocused) => {
      if (isFocused) report('c_uiverify_editbox', { type });
      if (isPhone()) this.movePanel(isFocused ? RAISED_Y : 0);
    });
  }

  private movePanel(y: number): void {
    // Stop only this tween, because the panel may still be opening.
    this.moveTween?.stop();
    this.moveTween = tween(this.root).to(0.05, { x: 0, y }).start();
  }
}

const isPhone = (): boolean => env.os === 'ios' || env.os === 'android';
const isIdentityMissing = (): boolean => !globalData.card_ID || !globalData.card_Name;

/**
 * Welcomes a new player, which takes them to their first table. Players who are only asked for their identity after some
 * time may be at a table already, and stay there.
 */
function welcomeInHall(): void {
  if (!hub.scenceManager.isInGamesceen()) void welcomeNewPlayer();
}

/** Asks the operator's service to check the identity, and shows a waiting message in the meantime. */
async function verifyIdentity(name: string, card: string): Promise<ApiReply<undefined> | null> {
  const hideWaiting = hub.UiWaiting.showWaiting('认证中...', 10);
  const response = await callApi(Api.verifyIdentity, { card, true_name: name });
  hideWaiting();
  return response;
}

function showReward(slot: Node, { prop_id, prop_num }: Prop): void {
  const { name, icon } = fieldsOf(slot, rewardSlot);
  name.text = `${D.itemList[prop_id]?.itemName ?? ''} x${dovTools.formatItemNum(prop_id, prop_num)}`;
  void showItemIcon(icon, prop_id);
}
