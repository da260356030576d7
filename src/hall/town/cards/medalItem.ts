/*
 * Lays out a medal's cell and fills it from three sources: the fixed row, the server's entry for
 * the player and the street of the town. `showMedal` derives a locked, a collecting and a claimed
 * look from them. It sets the parts that depend on the state on each call, so a cell can be filled
 * again with another medal.
 */
import type { Medal } from '../../../core/wire/hall/town.ts';
import type { Node } from '../../../engine/Node.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { flag } from '../../../ui/kit/elements/marks.ts';
import { stamp } from '../../../ui/kit/elements/stamp.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { type CardColors, cardSkin } from '../../main/cardSkin.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import type { MedalRow } from '../rules/tables.ts';

const MEDAL_SIZE = [350, 208] as const;
const PICTURE_SIZE = [150, 140] as const;

/** Background colors of the medals. The medal's ID selects one of them. */
const BACKGROUNDS: readonly CardColors[] = [
  ['#FFC58A', '#EE7B3A', '#A83A1A', '#5E1E06'],
  ['#A6F2C8', '#2BB583', '#0F7A5A', '#064534'],
  ['#E9C2FF', '#A35BE0', '#6A2BB0', '#37105F'],
];

const whiteText = { color: '#ffffff', outlineWidth: 6 } as const;

/** A medal (a set of collectible cards) with the number of its cards that the player has. */
export const medalItem = group(
  { size: MEDAL_SIZE },
  {
    'list_bg@Sprite': image(null, { size: MEDAL_SIZE }),
    'img@Sprite': image(null, { at: [-92, 2] }),
    'txt_name@Label': text('', {
      ...whiteText,
      at: [76, 30],
      size: [178, 44],
      fit: 'shrink',
      font: 'title',
      fontSize: 34,
    }),
    'bar@': group(
      { at: [76, -30] },
      {
        'Progress@ProgressBar': progress({ size: [168, 28] }),
        'txt_pro@Label': text('', { ...whiteText, at: [0, 1], fontSize: 20, weight: 900, outline: '#3A1424' }),
      },
    ),
    'txt_ok@': stamp('已领取', { at: [76, -42], side: 92 }),
    'root_lock@': group(
      { hidden: true },
      {
        lock: image('art://game-lock', { at: [-92, 0], size: [124, 105] }),
        'txt_lock@Label': text('', { at: [76, -30], fontSize: 20, weight: 700, color: INK.cream }),
      },
    ),
    'btn_reward@': roundBtn('art://item-gift', { at: [140, 72], size: [52, 52], iconSize: 34 }),
    'new@': flag('新', 'red', { at: [-158, 76], hidden: true }),
  },
);

/**
 * Takes only the row, so the text can be made without a cell.
 */
export const lockedText = ({ condition }: MedalRow): string => `小镇${condition}级后解锁`;

/**
 * Shows a medal with the player's progress, which is 0 if `medal` is undefined. `street` is the street that the town
 * has reached.
 */
export function showMedal(cell: Node, row: MedalRow, medal: Medal | undefined, street: number): void {
  const parts = fieldsOf(cell, medalItem);
  // The remainder keeps the index within the list: with three sets of colors, ID 3 gets the first
  // one and ID 4 the second.
  const colors = BACKGROUNDS[row.Id % BACKGROUNDS.length]!;
  const outlineColor = colors[3];
  parts.list_bg.picture = cardSkin(colors, ...MEDAL_SIZE, 0);
  parts.txt_name.assign({ text: row.name, outline: outlineColor });
  // The result isn't awaited, so the texts and the state below are set without waiting for the
  // picture.
  void showFittedPicture(parts.img, row.res, PICTURE_SIZE);

  // Reaching the required street is enough: with a `condition` of 3, the medal is locked at street
  // 2 and unlocked at street 3.
  const isLocked = street < row.condition;
  parts.list_bg.grey = isLocked;
  parts.img.grey = isLocked;
  parts.root_lock.active = isLocked;
  parts.txt_lock.text = lockedText(row);
  // The lock wins over the server's flag, so a locked medal isn't marked as new.
  parts.new.active = !isLocked && medal?.new_medal === 1;

  // The progress is shown until the player has claimed the reward.
  const isClaimed = medal?.receive === 1;
  parts.txt_ok.active = isClaimed;
  // The bar overlaps the lock text and the stamp for a claimed reward, so it is hidden when either
  // of them is shown.
  parts.bar.active = !isLocked && !isClaimed;

  const ownedCount = medal?.card_num ?? 0;
  const totalCount = row.cards.length;
  parts.Progress.progress = ownedCount / totalCount;
  // With 4 of 9 cards, the text is 4/9 and the bar is at about 0.44. From 9 cards on, the text
  // says that the reward can be claimed.
  parts.txt_pro.text = ownedCount >= totalCount ? '可以领取' : `${ownedCount}/${totalCount}`;
}
