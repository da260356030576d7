import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { files } from '../../../engine/assets/files.ts';
import { Component } from '../../../engine/Component.ts';
import { registerClass } from '../../../engine/registry.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { clipped, image, text } from '../../../ui/kit/elements/basic.ts';
import { pictureBtn } from '../../../ui/kit/elements/buttons.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK, LACQUER } from '../../../ui/kit/palette.ts';
import { closeDisc } from '../../../ui/kit/skins/buttons.ts';
import { type ChosenPicture, pickPicture, readPicture } from './pickPicture.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_feedback_add_picture: [startIndex: number, pictures: ChosenPicture[]];
    on_feedback_remove_picture: [index: number];
  }
}

const SLOT_SIZE = 128;
/** Size of the picture within its slot. */
const PICTURE_SIZE = SLOT_SIZE - 12;
/** Files of this size or larger are refused. */
const MAX_BYTES = 4 * 1024 * 1024;

export const pictureSlot = card(
  { size: [SLOT_SIZE, SLOT_SIZE] },
  {
    'label@': text('添加图片', { at: [0, -36], fontSize: 20, color: INK.second }),
    'add@': image('art://glyph-plus', { at: [0, 14], size: [48, 48], color: LACQUER[1] }),
    frame: clipped({ size: [PICTURE_SIZE, PICTURE_SIZE] }, { 'picture@Sprite': image(null) }),
    'btn_close@': pictureBtn(closeDisc(), { size: [40, 40], edge: { right: -10, top: -10 } }),
  },
);

/** Slot for a picture: empty, or with the one that the player has chosen. */
@registerClass('Picture')
export class Picture extends Component {
  index = 0;
  /** The picture as Base64; empty if there is none in the slot. */
  imgBase64 = '';
  filePath = '';
  private parts!: FieldsOf<typeof pictureSlot>;

  override onLoad(): void {
    this.parts = fieldsOf(this.node, pictureSlot);
    // An empty slot can be tapped anywhere, not only on the plus sign.
    UIEventListener.Get(this.node).Click(() => this.choose());
    UIEventListener.Get(this.parts.add).Click(() => this.choose());
    UIEventListener.Get(this.parts.btn_close).Click(
      () => eventMananger.sendEvent(EventName.on_feedback_remove_picture, this.index),
      AudioName.btnclose,
    );
    this.show();
  }

  get isFilled(): boolean {
    return this.imgBase64 !== '';
  }

  /** Reads the chosen picture and shows it. If it can't be read, the slot stays empty. */
  async fill(chosen: ChosenPicture): Promise<void> {
    this.filePath = chosen.tempFilePath;

    const isCurrent = trackLatest(this);
    const data = await readPicture(chosen);
    if (!isCurrent()) return;

    this.imgBase64 = data;
    if (!data) this.filePath = '';
    this.show();
  }

  empty(): void {
    // Cancel a picture that is still being read.
    trackLatest(this);
    this.imgBase64 = '';
    this.filePath = '';
    this.show();
  }

  private choose(): void {
    if (this.isFilled) return;
    pickPicture((chosen) => {
      const isTooLarge = chosen.some(({ size }) => size >= MAX_BYTES);
      if (isTooLarge) hub.UiToast.showToast('所选图片超出4M,请重新选择');
      else eventMananger.sendEvent(EventName.on_feedback_add_picture, this.index, chosen);
    });
  }

  private show(): void {
    if (!this.parts) return;

    const { btn_close, add, label, picture } = this.parts;
    const { isFilled } = this;
    picture.node.active = isFilled;
    btn_close.active = isFilled;
    add.active = !isFilled;
    label.active = !isFilled;

    picture.picture = null;
    if (isFilled) void this.showPreview(this.imgBase64);
  }

  /** Fills the frame with the picture. Parts that don't fit are cut off. */
  private async showPreview(data: string): Promise<void> {
    const isCurrent = trackLatest(this, 'preview');
    const loadedPicture = await files.picture(`data:image/jpeg;base64,${data}`).catch(() => null);
    if (!loadedPicture || !isCurrent() || data !== this.imgBase64) return;

    const scale = PICTURE_SIZE / Math.min(loadedPicture.width, loadedPicture.height);
    this.parts.picture.showFull({
      ...loadedPicture,
      width: loadedPicture.width * scale,
      height: loadedPicture.height * scale,
    });
  }
}
