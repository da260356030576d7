/*
 * Builds and fills the two places where grand prizes appear: the large panel for the current layer
 * and the small cells in the list of layers. Both contain the same picture group, so `showPicture`
 * can fill either, and `giftName` words the name for both. Names, icons and skin data are looked
 * up in `D.itemList` by the gift's item id. `previewDesk` stands apart: it takes an item id and
 * opens the preview window.
 */
import { D } from '../../../../core/config/D.ts';
import { kOrnamentType, kPreviewFrom } from '../../../../core/constants/dress.ts';
import type { Node } from '../../../../engine/Node.ts';
import type { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { hub } from '../../../../hub.ts';
import { dressOf } from '../../../../services/player/items.ts';
import { amountOf } from '../../../../services/player/rewards/rewards.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { group, image, leftAligned, text } from '../../../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { stamp } from '../../../../ui/kit/elements/stamp.ts';
import { card, darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { showTerm } from '../../../widgets/dressTerm.ts';
import type { Gift } from './dig.ts';

/**
 * The rays are 1.7 times as wide as the picture, so they stick out around it: 204 for a side of
 * 120. They start hidden until `showPicture` decides.
 */
const giftPicture = (side: number, at: readonly [number, number]) =>
  group(
    { at },
    {
      'light@': image('art://light-rays', { size: [side * 1.7, side * 1.7], hidden: true }),
      'picture@Sprite': image(null, { size: [side, side] }),
    },
  );

/** Shows the grand prize of the layer of ground in which the player digs. */
export const grandPrize = darkPanel(
  { size: [520, 190], radius: 24 },
  {
    gift: giftPicture(120, [-160, 4]),
    words: text('本层大奖', { at: [-40, 44], anchor: [0, 0.5], fontSize: 24, color: INK.cream }),
    'name@Label': text('', { at: [-40, -2], anchor: [0, 0.5], fontSize: 30, weight: 900, color: INK.sum }),
    'btn_preview@': roundBtn('art://glyph-eye', { at: [214, -50], size: [56, 56] }),
  },
);

/** A cell in the list of grand prizes. The ground has several layers, each with a grand prize of its own. */
export const giftCell = card(
  { size: [240, 96] },
  {
    gift: giftPicture(64, [-76, 0]),
    'title@Label': text('', { at: [-32, 22], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    'name@Label': text('', { at: [-32, -14], ...leftAligned(146, 34), fontSize: 22, weight: 700 }),
    'won@': stamp('已挖到', { at: [74, 0], side: 78 }),
  },
);

/** Returns the name of a gift, with its amount unless it is a skin. */
function giftName({ prop_id, prop_num }: Gift): string {
  const item = D.itemList[prop_id];
  // An item that isn't in the table gets an empty name instead of an error.
  const name = item?.itemName ?? '';
  const isSkin = !!dressOf(item);
  return isSkin ? name : amountOf({ prop_id, prop_num }) + name;
}

/** Shows a gift's picture. Rays of light behind it mark skins. */
function showPicture({ picture: sprite, light }: { picture: Sprite; light: Node }, { prop_id, pic }: Gift): void {
  const item = D.itemList[prop_id];
  // `||` makes an empty `pic` fall back to the item's icon too, which `??` wouldn't do.
  const url = pic || item?.itemIcon;
  showTerm(sprite.node, prop_id);
  // Set on every call, not just switched on, so that a node filled again with an ordinary item
  // loses its rays.
  light.active = !!dressOf(item);
  // Without an address the sprite is cleared, or a node that is filled again would keep the
  // previous gift's picture.
  if (url) void hub.util_ui.setStatic(sprite, { url }, null);
  else sprite.picture = null;
}

export function showGrandPrize(node: Node, gift: Gift | undefined): void {
  const parts = fieldsOf(node, grandPrize);
  // Without a gift the panel is hidden and its old contents stay untouched; the next call with a
  // gift shows it again.
  node.active = !!gift;
  if (!gift) return;

  showPicture(parts, gift);
  parts.name.text = giftName(gift);

  // Only skins for tables can be previewed.
  const dress = dressOf(D.itemList[gift.prop_id]);
  // An item that is no skin leaves `dress` without a type, so the button is hidden for it as well.
  parts.btn_preview.active = dress?.dressType === kOrnamentType.DESKTOP;
}

export function showGift(node: Node, gift: Gift, isWon: boolean): void {
  const parts = fieldsOf(node, giftCell);
  showPicture(parts, gift);
  parts.title.text = `第${gift.level}层`;
  parts.name.text = giftName(gift);
  parts.won.active = isWon;
}

export function previewDesk(itemId: number): void {
  // The preview window needs the name of the table's prefab. If the item has none, the player gets
  // a message instead.
  const deskName = dressOf(D.itemList[itemId])?.dressPrefab;
  if (deskName) showForm('uiTablePreview', kPreviewFrom.ACTDIGREWARD_INHALL, { deskName });
  else hub.UiToast.showToast('无法预览');
}
