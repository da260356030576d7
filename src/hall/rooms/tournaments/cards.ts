import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import type { Sprite } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { type CardColors, cardSkin } from '../../main/cardSkin.ts';

/** A category of tournaments. */
export interface Tag {
  tag_id: number;
  tag_name: string;
  /** Address of the category's picture; may be empty. */
  bn_url: string;
}

export const CARD_SIZE = [280, 420] as const;

/** Colors of the tournaments' cards, by category. */
const TAG_COLORS: readonly CardColors[] = [
  ['#FFC08A', '#EE6A3A', '#B0291E', '#5E0B18'],
  ['#FFE79A', '#F2A830', '#B4600E', '#5E2A06'],
  ['#8FD6FF', '#3E9CE6', '#1B62B4', '#0C356E'],
  ['#D9B4FF', '#9A5CE0', '#5A2CA6', '#341566'],
];

/** Pictures by category: tournaments for beginners, at set times, with large prizes, and of special games. */
const TAG_PICTURES = ['trophy-bronze', 'bell-gold', 'game-trophy', 'item-festival'];

/** Returns the entry for a category. If there are more categories than entries, the entries are repeated. */
const entryFor = <T>(tag: number, entries: readonly T[]): T => entries[(tag - 1) % entries.length] ?? entries[0]!;

/** Shows the picture of a category, scaled to fit into a square with this side. */
export function showPicture(sprite: Sprite, tag: number, side: number): void {
  const picture = pictureAt(`art://${entryFor(tag, TAG_PICTURES)}`)!;
  const scale = side / Math.max(picture.width, picture.height);
  transformOf(sprite.node).setSize(picture.width * scale, picture.height * scale);
  sprite.picture = picture;
}

export const strongTextStyle = { color: '#ffffff', outline: '#2A1440', outlineWidth: 6, weight: 900 } as const;

/** Name across the width of a card. */
export const cardName = (y: number, fontSize: number) =>
  text('', { at: [0, y], size: [CARD_SIZE[0] - 30, 60], font: 'title', fontSize, fit: 'shrink', ...strongTextStyle });

export const tagSkin = (tag: number, plate: number) => cardSkin(entryFor(tag, TAG_COLORS), ...CARD_SIZE, plate);

/**
 * Shows the server's own picture on a card. Until it has loaded, the default picture is shown with `drawnNodes` in front
 * of it.
 */
export function showServerPicture(
  ground: Sprite,
  defaultPicture: Picture,
  url = '',
  drawnNodes: readonly Node[],
): void {
  const setDrawnVisible = (isVisible: boolean) => {
    for (const node of drawnNodes) node.active = isVisible;
  };

  const loading = hub.util_ui.setStatic(ground, { url }, defaultPicture);
  // If the card already shows this picture of the server, `setStatic` doesn't replace it by the default picture.
  const showsDefault = ground.picture === defaultPicture;
  setDrawnVisible(showsDefault);

  void loading.then((isLoaded) => {
    if (isLoaded) setDrawnVisible(false);
  });
}

/** Animates the card itself, because the list controls the position of its cell. */
export function animateCard(card: Node): void {
  stopTweens(card);
  card.y = 30;
  card.opacity = 100;
  tween(card).to(0.1, { y: 0, opacity: 255 }).start();
}

const NAME_PLATE = 110;

export const tagCard = withComponent(
  group(
    { size: CARD_SIZE },
    {
      'card@': group(
        {},
        {
          'ground@Sprite': image(tagSkin(1, NAME_PLATE), { size: CARD_SIZE }),
          'picture@Sprite': image(null, { at: [0, 50] }),
          'name@Label': cardName(-152, 40),
        },
      ),
    },
  ),
  'Button',
  Button,
);

export function showTag(node: Node, { tag_id, tag_name, bn_url }: Tag, onChoose: () => void): void {
  const { card, ground, picture, name } = fieldsOf(node, tagCard);
  showServerPicture(ground, tagSkin(tag_id, NAME_PLATE), bn_url, [picture.node, name.node]);
  showPicture(picture, tag_id, 210);
  name.text = tag_name;
  UIEventListener.Get(node).Click(onChoose);
  animateCard(card);
}
