/*
 * Lays out a pet's card as two alternative groups over a common stage: one for a locked pet and
 * one for an unlocked pet. Both start hidden, and `PetCard.fill` shows one of them once the
 * server's data is there. The names with an `@` become the fields that `PetCard` reads from
 * `parts`, however deeply they are nested, so renaming one breaks that class. Texts that depend on
 * the pet start empty, and `PetCard` fills them. In the unlocked group, the explanation and the
 * effects come last, after the pet and the buttons.
 */
import { group, heading, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { badge, dot } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { bubble, card, darkPanel, rowCard, tray } from '../../../ui/kit/elements/surfaces.ts';
import { INK, JADE } from '../../../ui/kit/palette.ts';

/**
 * Width and height, used for the element as well as for its surface. Three cards with two gaps of
 * 16 take 3 × 350 + 2 × 16 = 1082 of the window's width of 1152, which leaves little room for
 * wider cards.
 */
export const PET_CARD_SIZE = [350, 500] as const;
/**
 * Shared by the stage and the explanation, so that one covers the other exactly. Measured from its
 * centre, the area reaches from 14 to 210 in height, between the experience bar at -12 and the
 * name and level at 226.
 */
const STAGE_PLACE = { size: [326, 196], at: [0, 112] } as const;

/**
 * The buttons stand at -110, 0 and 110. With a width of 102, that leaves gaps of 8 between them.
 */
const itemButtonStyle = (x: number) => ({ size: [102, 122], at: [x, -178], color: 'paper' }) as const;
const caption = (label: string) => text(label, { at: [0, 39], fontSize: 20, color: INK.second });
/**
 * `PetCard` copies this icon's node for the item that flies to the pet, so the size here also sets
 * the size of the copy: 48 at scale 1 for power, shrinking to 24 at scale 0.5 for experience.
 */
const itemIcon = (address: string) => image(address, { at: [0, 4], size: [48, 48] });
/**
 * Holds a count such as x5 or, on the free button, a countdown such as 07:59:59, which shrinks if
 * it is wider than 84.
 */
const amountLabel = () =>
  text('', { at: [0, -32], fontSize: 22, weight: 700, color: INK.main, size: [84, 30], fit: 'shrink' });

/** Explanation of the pet's skill, shown in front of the pet. */
const tip = darkPanel(
  { ...STAGE_PLACE, radius: 18, hidden: true },
  {
    lines: autoLayout(
      { layout: { kind: 'column', spacingY: 12 } },
      {
        'tipNow@Label': text('', { size: [290, 0], fit: 'wrap', color: INK.cream, fontSize: 22 }),
        'tipNext@': group(
          { size: [290, 64] },
          {
            head: text('下一级', { at: [0, 18], fontSize: 20, color: INK.sum }),
            line: autoLayout(
              { at: [0, -14], layout: { spacingX: 6 } },
              {
                'tipNextText@Label': text('', { color: INK.cream, fontSize: 22 }),
                'tipStar@': group(
                  { size: [56, 28] },
                  {
                    star: image('art://item-exp-star', { at: [-14, 0], size: [26, 26] }),
                    'tipStarText@Label': text('', { at: [14, 0], fontSize: 22, weight: 700, color: INK.sum }),
                  },
                ),
              },
            ),
          },
        ),
      },
    ),
  },
);

/** Card of one pet: its picture, power, level and skill, and the buttons for giving it power or experience. */
export const petParts = card(
  { size: PET_CARD_SIZE },
  {
    'nameLabel@Label': heading('', { at: [-156, 226], anchor: [0, 0.5] }),
    stage: tray(STAGE_PLACE, {}),
    'lockNode@': group(
      { hidden: true },
      {
        'shade@Sprite': image(null, { at: [0, 112], size: [202, 188], grey: true, opacity: 150 }),
        lock: image('art://game-lock', { at: [0, -66], size: [200, 170] }),
        'help@Label': text('', { at: [0, -206], fontSize: 22, color: INK.second }),
        'lockText@Label': text('', { at: [0, -166], weight: 700 }),
      },
    ),
    'unlockNode@': group(
      { hidden: true },
      {
        'levelBadge@': badge('', 'red', { at: [118, 226], round: true, size: [88, 30] }),
        'pet@Skeleton': skeleton(null, { at: [-84, 36], scale: 0.6 }),
        'hungry@': bubble('没有能量啦', { at: [88, 168], size: [142, 60], hidden: true }),
        energy: image('art://item-energy', { at: [42, 38], size: [30, 30] }),
        'powerText@Label': text('', { at: [58, 38], anchor: [0, 0.5], fontSize: 20, weight: 700 }),
        star: image('art://item-exp-star', { at: [-146, -12], size: [34, 34] }),
        'expBar@ProgressBar': progress({ at: [-34, -12], size: [180, 20], light: true }),
        'expText@Label': text('', { at: [64, -12], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
        'skillBtn@': rowCard(
          { at: [0, -66], size: [318, 48] },
          {
            line: autoLayout(
              { at: [-16, 0], layout: { spacingX: 8 } },
              {
                'skillName@Label': text('', { fontSize: 22, color: INK.second }),
                'skillNow@Label': text('', { fontSize: 22, weight: 700 }),
                'arrow@': image('art://glyph-arrow-right', { size: [22, 22], color: JADE[2] }),
                'skillNext@Label': text('', { fontSize: 22, weight: 700, color: JADE[2] }),
              },
            ),
            help: image('art://glyph-help', { at: [138, 0], size: [28, 28], color: INK.second }),
          },
        ),
        'freeBtn@': btn('', itemButtonStyle(-110), {
          caption: caption('免费能量'),
          'freeIcon@Sprite': itemIcon('art://item-energy'),
          'freeText@Label': amountLabel(),
          'freeRed@': dot({ at: [46, 56] }),
        }),
        'powerBtn@': btn('', itemButtonStyle(0), {
          caption: caption('能量瓶'),
          'powerIcon@Sprite': itemIcon('art://item-energy'),
          'powerCount@Label': amountLabel(),
        }),
        'expBtn@': btn('', itemButtonStyle(110), {
          caption: caption('宠物经验'),
          'expIcon@Sprite': itemIcon('art://item-exp-star'),
          'expCount@Label': amountLabel(),
        }),
        'tip@': tip,
        'effects@': group({}, {}),
      },
    ),
  },
);
