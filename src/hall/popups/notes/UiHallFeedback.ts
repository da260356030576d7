import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { PLATES } from '../../../ui/kit/palette.ts';
import { buttonPlate } from '../../../ui/kit/skins/buttons.ts';
import { sendPictures, sendText, uploadsOf } from './feedback.ts';
import { feedbackLayout } from './feedbackLayout.ts';
import { Picture, pictureSlot } from './Picture.ts';
import type { ChosenPicture } from './pickPicture.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallFeedback: UiHallFeedback;
  }
}

const MAX_PICTURES = 3;
const MIN_TEXT_LENGTH = 10;
/** Maximum time for the waiting message while feedback is sent, and how long the thanks are shown, in seconds. */
const SEND_TIMEOUT = 180;
const THANKS_DURATION = 3;

const toast = (message: string): void => hub.UiToast.showToast(message);

/** Feedback form for a text, contact details and pictures. */
@window('hall_popups://UiHallFeedback', feedbackLayout)
export class UiHallFeedback extends formOf(feedbackLayout) {
  /** Slots for pictures, in the order in which they are shown. */
  pictureArr: Picture[] = [];

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.addSlot();
    UIEventListener.Get(this.btn_upload).Click(() => void this.send());
    this.inputInfo.ended.on(() => this.updateUploadButton());
  }

  override reload(): void {
    this.unscheduleAll();
    for (const slot of this.pictureArr.splice(1)) slot.node.destroy();
    this.pictureArr[0]!.empty();
    this.toast.active = false;
    this.inputInfo.text = '';
    this.inputPhone.text = '';
    this.updateUploadButton();
  }

  @listen_method(EventName.on_feedback_add_picture)
  async on_feedback_add_picture(startIndex: number, chosenFiles: ChosenPicture[]): Promise<void> {
    const isCurrent = this.trackOpening();
    const accepted = chosenFiles.slice(0, MAX_PICTURES - startIndex);

    // Until the limit is reached, there is always an empty slot for the next picture.
    const slotCount = Math.min(startIndex + accepted.length + 1, MAX_PICTURES);
    while (this.pictureArr.length < slotCount) this.addSlot();

    await Promise.all(accepted.map((file, index) => this.pictureArr[startIndex + index]!.fill(file)));
    if (isCurrent()) this.updateUploadButton();
  }

  @listen_method(EventName.on_feedback_remove_picture)
  on_feedback_remove_picture(index: number): void {
    const slot = this.pictureArr[index];
    if (!slot) return;

    slot.empty();

    // Only one empty slot is needed.
    const emptyCount = this.pictureArr.length - this.filled.length;
    if (emptyCount > 1) {
      this.pictureArr.splice(index, 1);
      slot.node.destroy();
    }

    this.sortSlots();
    this.updateUploadButton();
  }

  /** Moves the empty slot for the next picture to the end. */
  private sortSlots(): void {
    this.pictureArr.sort((a, b) => Number(b.isFilled) - Number(a.isFilled));
    for (const [index, slot] of this.pictureArr.entries()) {
      slot.index = index;
      this.pictures.add(slot.node, index);
    }
  }

  private get filled(): Picture[] {
    return this.pictureArr.filter((slot) => slot.isFilled);
  }

  private get feedbackText(): string {
    return this.inputInfo.text.trim();
  }

  private addSlot(): void {
    const slot = buildNode(pictureSlot, 'picture', this.pictures).addComponent(Picture);
    slot.index = this.pictureArr.length;
    this.pictureArr.push(slot);
  }

  /**
   * Colors the upload button, depending on whether the form is complete. The button can always be pressed: if something
   * is missing, a message tells the player what.
   */
  private updateUploadButton(): void {
    const isComplete = this.feedbackText.length >= MIN_TEXT_LENGTH && this.filled.length > 0;
    const color = isComplete ? 'gold' : 'off';
    this.btn_upload.component(Sprite)!.picture = buttonPlate(color, transformOf(this.btn_upload).height);

    const { text, outline } = PLATES[color];
    this.uploadLabel.color = text;
    this.uploadLabel.outline = outline;
    this.uploadLabel.shadow = outline;
  }

  private async send(): Promise<void> {
    // The message that thanks the player doesn't cover the button, so they can still tap it.
    if (this.toast.active) return;
    if (this.feedbackText.length < MIN_TEXT_LENGTH) return toast('请您至少输入10个字以上，再进行保存');
    if (!this.filled.length) return toast('上传需要携带图片');

    const isCurrent = this.trackOpening();
    const uploads = uploadsOf(this.filled);
    const hideWaiting = hub.UiWaiting.showWaiting('上传中', SEND_TIMEOUT);

    // The pictures belong to the text, so they are only sent if the server has accepted it.
    const isAccepted = await sendText(this.feedbackText, this.inputPhone.text.trim(), uploads);
    const failedCount = isAccepted ? await sendPictures(uploads) : 0;

    hideWaiting();
    if (!isCurrent()) return;

    if (isAccepted) this.showThanks(failedCount);
    else toast('上传失败,请稍后再试');
  }

  private showThanks(failedCount: number): void {
    this.lost.text = failedCount ? `有${failedCount}张图片没有上传成功` : '';
    this.toast.active = true;
    this.scheduleOnce(() => this.hide(), THANKS_DURATION);
  }

  override onPlayHideEnd(): void {
    this.toast.active = false;
  }
}
