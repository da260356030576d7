import { registerAnimations } from '../../../../engine/animation/figures.ts';
import { registerAssets } from '../../../../engine/assets/assets.ts';
import { pictureAt, registerPictures } from '../../../../engine/assets/pictures.ts';
import type { Node } from '../../../../engine/Node.ts';
import { BlockInput } from '../../../../engine/widgets/BlockInput.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { dim, element, group, image, screen, title, type With } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { closeOnTapOutside } from '../../../../ui/kit/elements/closeOnTap.ts';
import { skeleton } from '../../../../ui/kit/elements/figures.ts';
import {
  addKids,
  type Checked,
  type Element,
  type Fields,
  type Kids,
  type NodeProps,
} from '../../../../ui/kit/layout.ts';
import { BACKGROUND_COLORS, type BackgroundColor, type BackgroundLook, giftBackground } from './giftBackground.ts';

/** The page of a window that sells a gift, with a colored background behind its contents. */
export function giftPage<K extends Kids>(
  look: NodeProps & BackgroundLook & { size: readonly [number, number] },
  kids: K & Checked<K>,
): Element<'UITransform' | 'Sprite', Fields<K>> {
  const background = image(giftBackground(look.size, look), { size: look.size });
  return element<'Sprite', Fields<K>>({ size: look.size }, (node: Node) => {
    background.build(node);
    node.addComponent(BlockInput);
    addKids(node, kids);
  });
}

/** Registers a class as the window of a gift. Other windows can load the page alone from `hostedAt`. */
export function giftWindow<Address extends string>(
  address: Address,
  page: Element<any, any>,
  hostedAt?: string,
): ReturnType<typeof window<Address>> {
  if (hostedAt) registerAssets('prefab', { [hostedAt]: page });
  return window(address, giftLayout(page));
}

/**
 * Shows a page without a frame in the middle of a darkened screen. A tap outside the page does the same as the close
 * button, unless `staysOpen` is set, for windows in which closing has consequences.
 */
export function giftLayout<Binds>(
  page: Element<any, Binds>,
  { staysOpen = false } = {},
): Element<'UITransform', Binds & { root: Node }> {
  const root = group({ size: page.place.size }, { 'framedPage@': page, 'btn_close@': closeBtn() });
  const backdrop = staysOpen ? dim() : closeOnTapOutside(dim());
  return screen({ 'background@': backdrop, 'root@': root }) as Element<'UITransform', any>;
}

/** The large picture on a gift's page. It slowly grows and shrinks, as if it were breathing. */
export function pulsingPicture(
  art: string,
  place: NodeProps & { size: readonly [number, number] },
): Element<'Skeleton' | 'UITransform'> {
  const animation = registerPulsing(art, place.size);
  return skeleton(animation, { ...place, loop: 'idle' });
}

/**
 * Registers the animation of a pulsing picture in this size, and returns its address. The picture is registered in this
 * size, too, because a small drawing gets blurred edges when it is enlarged.
 */
function registerPulsing(art: string, [width, height]: readonly [number, number]): string {
  const address = `gift://${art}/${width},${height}`;

  // If the picture doesn't exist, `pictureAt` records it as missing.
  const picture = pictureAt(`art://${art}`);
  if (picture) registerPictures({ [address]: { ...picture, width, height } });

  registerAnimations({
    [address]: { parts: { all: { picture: address } }, animations: { idle: { seconds: 3, motion: 'breathe' } } },
  });
  return address;
}

/** The name of the offer in golden letters, outlined so that they stand out from a background of this color. */
export const offerTitle = (caption: string, color: BackgroundColor, options: With<{ fontSize: number }> = {}) =>
  title(caption, { fontSize: 58, spacing: 4, outline: BACKGROUND_COLORS[color][3], ...options });
