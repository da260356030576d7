import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { freeReward } from '../../../services/player/AccountManager.ts';
import { me } from '../../../services/player/me.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { badge, dot } from '../../../ui/kit/elements/marks.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { GOLD } from '../../../ui/kit/palette.ts';
import { solidColor } from '../../../ui/kit/skins/parts.ts';

export const CELL = { width: 132, height: 176, gap: 22 };
const CELL_PITCH = CELL.width + CELL.gap;
const CARD_SIZE = [116, 140] as const;
const connector = (color: string) => image(solidColor(color, 1), { at: [CELL_PITCH / 2, -79], size: [CELL_PITCH, 10] });

/** An account level in the row of all levels. The line below it leads to the next level. */
export const levelCell = group(
  { size: [CELL.width, CELL.height] },
  {
    'line@': connector('#E0BF85'),
    'goldenLine@': connector(GOLD[2]),
    'knot@': image('art://glyph-star', { at: [0, -79], size: [24, 24], color: GOLD[3] }),
    'baseNode@': group(
      { at: [0, 8] },
      {
        card: rowCard({ size: CARD_SIZE }, {}),
        'haveSelect@': rowCard({ size: CARD_SIZE, state: 'chosen' }, {}),
        star: image('art://level-star', { at: [0, 26], size: [72, 72] }),
        'lvLabel@Label': text('', {
          at: [0, 22],
          fontSize: 32,
          weight: 900,
          color: '#ffffff',
          outline: '#16508F',
          outlineWidth: 7,
        }),
        'yilingqu@': image('art://item-gift', { at: [38, 48], size: [34, 34] }),
        'lvLabel2@Label': text('', { at: [0, -26], fontSize: 20, weight: 700 }),
        'haveGet@': badge('已领取', 'bronze', { at: [0, -56], round: true }),
        'canGet@': badge('可领取', 'red', { at: [0, -56], round: true }),
        'point@': dot({ at: [52, 60] }),
      },
    ),
  },
);

/** Shows a level and the state of its free reward. */
export function showLevelCell(node: Node, level: number, isLast: boolean): void {
  const parts = fieldsOf(node, levelCell);
  const { account_level: ownLevel } = me();
  const { currentLv: selectedLevel, canRecvObj: claimableLevels } = hub.accountManager;

  const isReached = level <= ownLevel;
  parts.lvLabel.text = `${level}`;
  parts.lvLabel2.text = `等级${level}`;
  parts.baseNode.opacity = isReached ? 255 : 170;

  const isSelected = level === selectedLevel;
  parts.haveSelect.active = isSelected;
  parts.baseNode.setScale(isSelected ? 1.1 : 1);

  // The line to the next level is golden if the player has reached that level, too.
  parts.line.active = !isLast;
  parts.goldenLine.active = !isLast && level < ownLevel;

  // The reward of a level that the player has reached is marked as claimable or as claimed.
  const { yilingqu: giftIcon, canGet: claimableBadge, point: redDot, haveGet: claimedBadge } = parts;
  const hasReward = freeReward(level).length > 0;
  const isClaimable = isReached && claimableLevels.has(level);
  giftIcon.active = hasReward;
  claimableBadge.active = isClaimable;
  redDot.active = isClaimable;
  claimedBadge.active = hasReward && isReached && !isClaimable;
}
