import { screenRectOf } from '../../engine/dom/screenRectOf.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../click/UIEventListener.ts';
import { fadeBeforeClose } from '../delegate/fadeBeforeClose.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf } from '../forms/UiFrmBase.ts';
import { btn } from '../kit/elements/buttons.ts';
import { darkPanel } from '../kit/elements/surfaces.ts';

const button = { color: 'paper', size: [168, 54], fontSize: 24 } as const;

const layout = darkPanel(
  { name: 'uisubmenu', size: [200, 148], radius: 16 },
  {
    'btn_kf@': btn('联系客服', { ...button, at: [0, 33], icon: 'art://menu-service' }),
    'btn_feedback@': btn('意见反馈', { ...button, at: [0, -33], icon: 'art://menu-mail' }),
  },
);

/**
 * Content of a bubble with buttons for customer service and feedback. Unused so far. On the mini-game platform, the
 * platform's own button is placed over the feedback button.
 */
@window('ui_common://prefab/uisubmenu', layout, 'uisubmenu')
export class uisubmenu extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_kf).Click(() => {
      if (env.miniGame) hub.miniGame.openCustomerServiceConversation({ is_fast_send_card: false });
    });
  }

  override onEnable(): void {
    fadeBeforeClose(this);
  }

  override reload(): void {
    this.setFeedbackBtnVisible(true);
  }

  /** Shows or hides the platform's own button, which is placed over the feedback button of this menu. */
  setFeedbackBtnVisible(visible: boolean): void {
    if (!env.miniGame) return;
    if (!visible) {
      hub.miniGame.hideFeedBackBtn_wechat();
      return;
    }

    const area = screenRectOf(this.btn_feedback);
    hub.miniGame.initFeedBackBtn_wechat(() => log.info('FeedBack'), area);
    hub.miniGame.showFeedBackBtn_wechat();
  }

  override hide(): void {
    super.hide();
    this.setFeedbackBtnVisible(false);
  }

  override onDestroy(): void {
    super.onDestroy();
    this.setFeedbackBtnVisible(false);
  }
}
