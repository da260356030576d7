import { D } from '../../core/config/D.ts';
import { kOrnamentType, type kPreviewFrom } from '../../core/constants/dress.ts';
import type { Node } from '../../engine/Node.ts';
import { AudioSource } from '../../engine/sound/AudioSource.ts';
import { soundAt } from '../../engine/sound/sounds.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import type { ItemRow } from '../../services/player/items.ts';
import { me } from '../../services/player/me.ts';
import { showHead } from '../../services/player/showPlayer.ts';
import { NO_SOUND, UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, image } from '../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import type { BackName } from '../../ui/kit/styles.ts';
import { backgroundColorOf, goodsBackground } from '../widgets/goodsBackground.ts';
import { showFittedPicture } from '../widgets/showFittedPicture.ts';
import { isPreviewed, previewDress } from './preview/previewDress.ts';
import { isTileBack, pictureOf } from './previews.ts';

const BACKGROUND_SIZE = [348, 176] as const;
const PICTURE_SIZE = [316, 148] as const;

/** Preview area for goods and skins. */
export const dressStage = group(
  { size: BACKGROUND_SIZE },
  {
    'seenGround@Sprite': image(null, { size: BACKGROUND_SIZE }),
    'seen@Sprite': image(null),
    'head@': group(
      { scale: 1.15, hidden: true },
      { 'face@Sprite': image('art://face-01', { size: [78, 78] }), 'headFrame@Skeleton': skeleton(null) },
    ),
    'turntable@': group({ hidden: true }, {}),
    'btnPreview@': roundBtn('art://glyph-eye', { at: [142, -56], size: [50, 50] }),
    'btnPlay@': btn('试听', { at: [118, -58], size: [96, 44], color: 'jade', icon: 'art://glyph-play' }),
  },
);

/**
 * Previews each kind of skin in its own way: a frame around the player's head, a tile from all sides, a voice with a
 * button to play it, and all others as a picture.
 */
export class DressStage {
  private readonly parts;
  private dressId = 0;

  constructor(node: Node, from: kPreviewFrom) {
    this.parts = fieldsOf(node, dressStage);
    UIEventListener.Get(this.parts.btnPreview).Click(() => previewDress(this.dressId, from));
    UIEventListener.Get(this.parts.btnPlay).Click(() => this.playVoice(), NO_SOUND);
  }

  /** Previews the skin. If there is no skin with this ID, the picture is shown instead. */
  show(dressId: number, item: ItemRow | undefined, picture?: string): void {
    this.dressId = dressId;
    const dress = D.itemDress[dressId];
    const { seenGround, btnPreview, btnPlay } = this.parts;

    // All skins have the same background, and that of other items depends on the item.
    const backgroundColor = dress ? 'violet' : backgroundColorOf(item);
    seenGround.picture = goodsBackground(backgroundColor, BACKGROUND_SIZE);
    btnPlay.active = dress?.dressType === kOrnamentType.EFFECT_VOICE;
    btnPreview.active = !!dress && isPreviewed(dress);
    void this.showPicture(picture);
  }

  /** Shows a tile, a frame around the player's head, or a picture. */
  private async showPicture(picture?: string): Promise<void> {
    const { seen, head, turntable } = this.parts;
    const dress = D.itemDress[this.dressId];
    const { dressType, dressPrefab } = dress ?? {};
    const isFrame = dressType === kOrnamentType.HEAD_FRAME;
    const isTile = dressType === kOrnamentType.CARD_BACK && isTileBack(dressPrefab);

    const isCurrent = trackLatest(this);
    head.active = isFrame;
    turntable.active = isTile;

    // A tile or a frame takes the place of the picture, so the previous picture is removed.
    if (isTile) {
      void this.showTile(dressPrefab);
      await showFittedPicture(seen, undefined, PICTURE_SIZE);
      return;
    }
    if (isFrame) {
      await showFittedPicture(seen, undefined, PICTURE_SIZE);
      return this.showFrame(pictureOf(dress!)!, isCurrent);
    }

    const address = dress ? pictureOf(dress) : picture;
    const isFound = await showFittedPicture(seen, address, PICTURE_SIZE);
    if (isFound || !dress || !isCurrent()) return;
    hub.UiToast.showToast(address ? `缺少预览图:${address}` : '产品没配预览图', 1.5);
  }

  /** Shows a tile from all sides. The code for this 3D view is large and rarely needed, so it is imported on demand. */
  private async showTile(back: BackName): Promise<void> {
    const { turntable } = this.parts;
    const { showBack, tileTurntable } = await import('./tileTurntable.ts');
    if (!turntable.isValid) return;
    if (!turntable.children.length) buildNode(tileTurntable({ size: [164, 164] }), 'tile', turntable);
    showBack(back);
  }

  /** Shows the frame around the player's own head. */
  private async showFrame(address: string, isCurrent: () => boolean): Promise<void> {
    const { face, headFrame } = this.parts;
    headFrame.figure = null;
    void showHead(face, me().head);

    const figure = await hub.assetHelper.load_res(address, 'skeleton');
    if (!figure || !isCurrent()) return;

    headFrame.figure = figure;
    headFrame.play('animation', true);
  }

  /** Plays the voice even if sounds are switched off, because the player has asked to hear it. */
  private playVoice(): void {
    const address = D.itemDress[this.dressId]?.dressPrefab ?? '';
    const clip = soundAt(address);
    if (clip) this.parts.btnPlay.ensureComponent(AudioSource).playOneShot(clip);
    else hub.UiToast.showToast(`缺少音效:${address}`, 2);
  }
}
