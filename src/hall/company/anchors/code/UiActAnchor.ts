import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import { successOrShowRefusal } from '../../../../core/tools/replies.ts';
import { Hall } from '../../../../core/wire/hallMessages.ts';
import { clock } from '../../../../engine/clock.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { request } from '../../../../net/request.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { group, image } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { input } from '../../../../ui/kit/elements/inputs.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { fitPicture } from '../../../../ui/util/fitPicture.ts';
import { activityFormOf } from '../../../activities/base/ActivityForm.ts';

const page = group(
  { size: PAGE_SIZE },
  {
    'sprite_img@Sprite': image(null, { size: PAGE_SIZE }),
    // The input is placed below the ticket that is drawn in the picture.
    'editbox@EditBox': input({ at: [152, -180], size: [200, 62], placeholder: '输入兑换码', maxLength: 20 }),
    'btnSend@': btn('兑换', { at: [336, -180], size: [150, 66] }),
  },
);

/**
 * How long the activity center can't be closed after the input has lost focus, in milliseconds. Otherwise the tap that
 * ends the input would close the center, too. The input already loses focus when the mouse button goes down, so this
 * has to be longer than a click takes.
 */
const CLOSE_BLOCK_TIME = 300;

export interface AnchorCodeData {
  /** Address of the picture above the input. */
  url?: string;
}

/** Redeems a code that a streamer gives their viewers. */
@window('ui_act://prefab/uiactanchor', page, 'UiActAnchor')
export class UiActAnchor extends activityFormOf(page) {
  declare currDetailData: AnchorCodeData;
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnSend).Click(() => void this.send());
    this.editbox.entered.on(() => UIEventListener.Get(this.btnSend).click());
    this.editbox.focused.on((isFocused) => this.onFocusChanged(isFocused));
  }

  /** Keeps the activity center open while the player enters the code, and for a moment afterwards. */
  private onFocusChanged(isFocused: boolean): void {
    if (isFocused) {
      setClosingAllowed(false);
      return;
    }

    clock.after(CLOSE_BLOCK_TIME, () => {
      const isFocusedAgain = this.editbox.isFocused;
      setClosingAllowed(!isFocusedAgain);
    });
  }

  protected override draw({ url }: AnchorCodeData): void {
    void hub.util_ui.setStatic(this.sprite_img, { url }).then(() => fitPicture(this.sprite_img, PAGE_SIZE));
  }

  protected override keepsRedDot(): boolean {
    return false;
  }

  private async send(): Promise<void> {
    const code = this.editbox.text;
    if (!code || code === ' ') return hub.UiToast.showToast('兑换码不能为空！');

    const redeem = () => request(Hall.redeemStreamerCode, { exchange_code: code }, { spends: true });
    const reply = successOrShowRefusal(await this.requests.run(redeem));
    if (!reply) return;

    hub.UiPropRewards.showProp({ props: reply.reward });
    // The code may have tied the player to the streamer, so the player's promotion code has to be fetched again.
    hub.guidehelper.initExchange = false;
    if (this.isValid) this.editbox.text = '';
  }
}

/** Sets whether a tap next to the activity center closes it. */
const setClosingAllowed = (isAllowed: boolean) => hub.uiManager.get_loaded_ui('UiActMain')?.setCanClickClose(isAllowed);
