import { D } from '../../../core/config/D.ts';
import { kOrnamentType, kPreviewFrom } from '../../../core/constants/dress.ts';
import {
  type DressCallRow,
  dressSummon_IsOpen,
  type ItemDressRow,
  setUserHeadframe,
} from '../../../core/state/dress.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { dressNameOf, itemOfDress } from '../../../services/player/items.ts';
import { me } from '../../../services/player/me.ts';
import { showHead } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dim, group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { screenTop } from '../../../ui/kit/elements/screenTop.ts';
import { bubble, darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { tabList } from '../../../ui/kit/elements/tabList.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import { isPreviewed, previewDress } from '../preview/previewDress.ts';
import { pictureOf } from '../previews.ts';
import { dressIconOf } from './dressPrize.ts';
import { BACK_SIZE, backAddress, CLOTH_SIZE, clothAddress } from './largePictures.ts';
import { backAndTitle } from './summonParts.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uipanicpreview: uipanicpreview;
  }
}

const { HEAD_FRAME, DESKTOP, CARD_BACK, HALL_SCENE, EFFECT_VOICE } = kOrnamentType;
/**
 * Types of skins that this window shows in use. All other skins appear as a picture, and some of them have a button
 * that previews them on a real table.
 */
const SHOWN_TYPES: (number | undefined)[] = [HEAD_FRAME, DESKTOP, CARD_BACK, HALL_SCENE, EFFECT_VOICE];
const NIGHT_SCENE = 'art://login-night';

/** Positions of the players around the table. */
const SEAT_POSITIONS = [
  [0, -222],
  [386, 0],
  [0, 222],
  [-386, 0],
] as const;
const seatLayout = group(
  {},
  { 'face@Sprite': image('art://face-01', { size: [78, 78] }), 'frame@Skeleton': skeleton(null) },
);

const layout = screen({
  ground: dim(1),
  // The picture is larger than the design size, so that it also covers wider and higher screens.
  'scene@Sprite': image(NIGHT_SCENE, { size: [1840, 1104] }),
  'table@': group(
    { at: [-130, -8] },
    {
      'cloth@Sprite': image(null, { size: CLOTH_SIZE }),
      'backs@': numberedKids(3, () => image(null, { size: BACK_SIZE }), { at: [-164, 0], step: [164, 0] }),
      'seats@': group({}, {}),
      'voice@': bubble('快点撒，紧到悬啥子呢！', { at: [150, -130], size: [330, 66] }),
      'picture@Sprite': image(null, { at: [0, 20] }),
      'btn_preview@': btn('上桌预览', { at: [0, -122], size: [230, 66], icon: 'art://glyph-eye', color: 'jade' }),
    },
  ),
  side: darkPanel(
    { at: [486, -26], size: [252, 620], edge: { right: 24 }, radius: 22 },
    {
      'content@TabList': tabList({ at: [0, 48], size: [224, 518], tab: [220, 60], gap: 6 }),
      'des@Label': text('', { at: [0, -258], size: [222, 76], fit: 'wrap', fontSize: 20, color: INK.cream }),
    },
  ),
  top: screenTop(backAndTitle('奖品预览')),
});

/** Previews the skins from the themed summon (a prize draw). Most of them are shown as they look in use. */
@window('hall_summon://uipanicpreview', layout)
export class uipanicpreview extends formOf(layout) {
  /** Name of the table model among the prizes; empty if there is none. */
  private deskModel = '';
  private chosen = 0;

  override init(node: Node): void {
    super.init(node);
    this.content.chosen.on(({ id }) => this.showDress(id));
    UIEventListener.Get(this.btn_preview).Click(() => previewDress(this.chosen, kPreviewFrom.SUMMON_INHall));
  }

  override reload(row: DressCallRow | null = dressSummon_IsOpen()): void {
    // Stop the news bar, which is hidden behind this window.
    hub.uiManager.get_loaded_ui('UiMarquee')?.stop();

    // If there is a table skin among the prizes, the other skins are shown on it.
    const dressIds = row?.preview_reward ?? [];
    const tableSkin = dressIds.map((id) => D.itemDress[id]).find((dress) => dress?.dressType === DESKTOP);
    this.deskModel = tableSkin?.dressPrefab ?? '';

    this.content.show(dressIds.map((id) => ({ id, name: dressNameOf(id), icon: dressIconOf(id) })));
    if (dressIds[0]) this.content.choose(dressIds[0]);
  }

  private showDress(id: number): void {
    this.chosen = id;
    const dress = D.itemDress[id] ?? {};
    const { dressType, dressPrefab = '', dressDes } = dress;
    this.des.text = dressDes || itemOfDress(id)?.itemDes || '';

    this.showScene(dress);
    const frameId = dressType === HEAD_FRAME ? id : 0;
    this.showSeats(frameId);
    this.seats.active = dressType !== HALL_SCENE;

    this.backs.active = dressType === CARD_BACK;
    for (const back of this.backs.children) back.ensureComponent(Sprite).picture = pictureAt(backAddress(dressPrefab));

    const isVoice = dressType === EFFECT_VOICE;
    this.voice.active = isVoice;
    if (isVoice) hub.AudioHelper.Self?.playClip(dressPrefab);

    // Skins that can't be shown in use appear as a picture.
    const isShownInUse = SHOWN_TYPES.includes(dressType);
    void showFittedPicture(this.picture, isShownInUse ? undefined : pictureOf(dress), [300, 180]);
    this.btn_preview.active = !isShownInUse && isPreviewed(dress);
  }

  /** Shows a hall scene, which fills the window, or the table on which all other skins are shown. */
  private showScene(dress: ItemDressRow): void {
    const { dressType, dressPrefab = '' } = dress;
    const isScene = dressType === HALL_SCENE;
    this.scene.picture = pictureAt(isScene ? pictureOf(dress) : NIGHT_SCENE);

    const tableModel = dressType === DESKTOP ? dressPrefab : this.deskModel;
    this.cloth.picture = pictureAt(clothAddress(tableModel));
    this.cloth.node.active = !isScene;
  }

  /** Shows the player's own portrait on all seats, with the head frame `frameId`, or without a frame if it is 0. */
  private showSeats(frameId: number): void {
    repeat(this.seats, seatLayout, SEAT_POSITIONS, (node, [x, y]) => {
      const { face, frame } = fieldsOf(node, seatLayout);
      node.setPosition(x, y);
      void showHead(face, me().head);
      void setUserHeadframe(frameId, frame);
    });
  }
}
