import { pictureAt, registerPictures } from '../../../engine/assets/pictures.ts';
import { preloadAssets } from '../../../engine/assets/preloading.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import type { Sprite } from '../../../engine/widgets/Sprite.ts';
import { danView } from '../../../services/dan/danView.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { fieldsOf, type NodeProps, withOwnFields } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

const EASING = { ease: 'sineInOut' } as const;
const BADGE_PATH = 'plist_res://ui_danlevel';
/** Maximum number of a rank's stars shown next to each other. More stars are shown as a number. */
const MAX_STARS = 5;

registerPictures({ [`${BADGE_PATH}/*`]: (name) => `art://${name}` });

export function showDanIcon(sprite: Sprite, name: string): void {
  sprite.picture = pictureAt(`${BADGE_PATH}/${name}`);
}

/** Loads a badge that will be shown soon, so that it doesn't appear late. */
export function preloadDanIcon(name: string): void {
  const picture = pictureAt(`${BADGE_PATH}/${name}`);
  if (picture) void preloadAssets(picture);
}

/**
 * The stars that a player has in their dan (rank): a row of them, or a single star with their number. Empty until
 * `showStars` is called.
 */
export const starRow = withOwnFields((place: NodeProps, size: number) => {
  const star = image('art://item-exp-star', { size: [size, size] });
  const stars = Object.fromEntries(Array.from({ length: MAX_STARS }, (_, index) => [index, star]));

  return group(place, {
    'slots@': autoLayout({ hidden: true, layout: { spacingX: size / 8 } }, stars),
    'many@': group(
      { hidden: true },
      {
        star: image('art://item-exp-star', { at: [-size * 0.6, 0], size: [size, size] }),
        'number@Label': text('', { at: [0, 0], anchor: [0, 0.5], fontSize: size, weight: 900, color: '#E0701A' }),
      },
    ),
  });
});

export function showStars(node: Node, stars: number, asNumber = stars > MAX_STARS): void {
  const { slots, many, number } = fieldsOf(node, starRow);
  slots.active = !asNumber;
  for (const [index, star] of slots.children.entries()) star.opacity = index < stars ? 255 : 60;

  many.active = asNumber;
  number.text = `x${stars}`;
}

/** Emphasizes a star of the row, because the player has just gained or lost it. */
export function swellStar(node: Node, index: number): void {
  const star = fieldsOf(node, starRow).slots.children[index];
  if (star) tween(star).to(0.12, { scale: 1.6 }).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();
}

/**
 * A dan (the player's rank) in full: badge, name, stars, and either the progress or the place among the best players.
 */
export const danCard = withOwnFields((place: NodeProps, badgeSize = 200) => {
  const nameY = -badgeSize * 0.3;
  const progressY = nameY - 82;
  return group(place, {
    'danlv@Sprite': image(null, { at: [0, badgeSize * 0.32], size: [badgeSize, badgeSize] }),
    'danname@Label': text('', { at: [0, nameY], fontSize: 30, weight: 900, color: INK.main }),
    'starRoot@': starRow({ at: [0, nameY - 40] }, 30),
    'pbbar@ProgressBar': progress({ at: [0, progressY], size: [250, 24], light: true }),
    'progress@Label': text('', {
      at: [0, progressY],
      fontSize: 20,
      weight: 700,
      color: '#ffffff',
      outline: '#3A1424',
      outlineWidth: 5,
    }),
    'sort@Label': text('', { at: [0, progressY], fontSize: 28, weight: 900, color: '#E0701A' }),
  });
});

/** What a card shows for a dan (a player's rank), in any game. */
export interface Dan {
  row: { danIcon1: string; danName: string };
  stars: number;
  /** Progress to the next dan or, on the top level, to the next star; from 0 to 1. */
  part: number;
  progress: string;
  place: string;
}

export function showDan(card: Node, view: Dan | null): void {
  if (!view) return;
  const { danlv, danname, starRoot, pbbar, progress, sort } = fieldsOf(card, danCard);

  showDanIcon(danlv, view.row.danIcon1);
  startPulsing(danlv.node);
  danname.text = view.row.danName;
  showStars(starRoot, view.stars);

  // The best players see their place instead of their progress.
  const hasPlace = !!view.place;
  pbbar.node.active = !hasPlace;
  pbbar.progress = view.part;
  progress.text = hasPlace ? '' : view.progress;
  sort.text = view.place;
}

function startPulsing(badge: Node): void {
  stopTweens(badge);
  tween(badge).to(1.4, { scale: 1.05 }, EASING).to(1.4, { scale: 1 }, EASING).forever().start();
}

/** Small tag with a dan (a player's rank), for use next to the player's name. */
export const danTag = withOwnFields(
  ({ color = INK.cream, outline, ...place }: NodeProps & { color?: string; outline?: string } = {}) =>
    group(
      { size: [120, 26], ...place },
      {
        'icon@Sprite': image(null, { at: [-46, 0], size: [34, 34] }),
        'words@Label': text('', {
          at: [-24, 0],
          anchor: [0, 0.5],
          fontSize: 20,
          weight: 700,
          color,
          outline,
          outlineWidth: 5,
        }),
      },
    ),
);

export function showDanTag(tag: Node, danId: number, score: number): void {
  const view = danView(danId, score);
  tag.active = !!view;
  if (!view) return;
  const { icon, words } = fieldsOf(tag, danTag);
  showDanIcon(icon, view.row.danIcon3);
  words.text = `${view.row.danName} x${view.stars}`;
}
