import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { successOrNull } from '../../../core/tools/replies.ts';
import type { Stop } from '../../../engine/clock.ts';
import { screenRectOf } from '../../../engine/dom/screenRectOf.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { ChangeOf } from '../../../services/player/UserService.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { frontForm } from '../../../ui/forms/restBelow.ts';
import { formAround } from '../../../ui/forms/UiFrmBase.ts';

/**
 * Buttons that copy the name and the portrait from the player's external account: one for the mini-game platform, one
 * for the mobile app.
 */
export class PlatformAccount {
  private stopListening: Stop = () => {};

  constructor(
    /** The mini-game platform places its own button over this node. */
    private readonly buttonArea: Node,
    private readonly button?: Node,
  ) {
    if (button) UIEventListener.Get(button).Click(() => void copyAccount());
  }

  /** Shows the button that fits the platform. There is none in the profiles of other players. */
  show(isOwn: boolean): void {
    if (this.button) this.button.active = isOwn && env.native && onOffManager.getOnff('hall_syncWehatInfo');

    const hasPlatformButton = isOwn && env.miniGame;
    this.buttonArea.active = hasPlatformButton;
    if (!hasPlatformButton) return;

    hub.miniGame.initUserInfoBtn_wechat(
      (info) => void hub.userManager.updateWxInfo(info),
      screenRectOf(this.buttonArea),
    );
    hub.miniGame.showUserinfoBtn_wechat();

    // Update the button whenever a window opens or closes.
    this.stopListening();
    this.stopListening = eventMananger.AddListener(EventName.on_uibase_event, () => this.updateVisibility());
  }

  hide(): void {
    this.stopListening();
    if (this.buttonArea.active) hub.miniGame.hideUserInfoBtn_wechat();
  }

  /**
   * The platform's button is in front of all windows. Hide it while another window is open, as it would take that
   * window's taps.
   */
  private updateVisibility(): void {
    const ownWindow = formAround(this.buttonArea)?.node.name;
    const isInFront = ownWindow === frontForm();
    if (isInFront) hub.miniGame.showUserinfoBtn_wechat();
    else hub.miniGame.hideUserInfoBtn_wechat();
  }
}

async function copyAccount(): Promise<void> {
  const account = await hub.GSdkHelper.sdkWeChatLogin();
  if (account?.code !== '0' || !account.thead) {
    hub.UiToast.showToast('授权失败！');
    return;
  }

  const name = decodeName(account.tnick ?? '');
  const replies = await Promise.all([
    hub.userManager.setUserBaseInfo({ opt: ChangeOf.NAME, name }),
    hub.userManager.setUserBaseInfo({ opt: ChangeOf.HEAD, head: account.thead }),
  ]);

  const failed = replies.filter((reply) => !successOrNull(reply));
  hub.UiToast.showToast(failed.length ? `同步微信信息失败 ${failed[0]?.err_id ?? ''}` : '同步微信信息成功');
}

function decodeName(name: string): string {
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}
