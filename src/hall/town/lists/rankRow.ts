/*
 * Defines the row for one ranked town and fills it. The row holds a separate group for each kind
 * of value, and the kind of ranking decides which of them is visible. The place controls the
 * background and the place mark, and the visit button runs the callback handed in by the window.
 * Nothing is fetched here, since the entry has all the values.
 */
import type { TownRanked } from '../../../core/wire/hall/town.ts';
import type { Node } from '../../../engine/Node.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, leftAligned, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { listRow } from '../../../ui/kit/skins/panels.ts';
import { showRankPlace } from '../../widgets/placeMark.ts';
import { RankBy } from '../rules/kinds.ts';
import { playerTag, showPlayerTag } from '../shared/playerTag.ts';

/** Number of top ranks that are highlighted. */
const HIGHLIGHTED_RANKS = 3;
/**
 * Shared by the star and score labels, so both values start at the same distance from their icons.
 */
const valueStyle = { at: [26, 0], ...leftAligned(108, 34), weight: 700 } as const;

export const rankRow = rowCard(
  { size: [900, 80] },
  {
    'rankSp@Sprite': image(null, { at: [-402, 0], size: [56, 56] }),
    'tag@': playerTag({ at: [-318, 0] }),
    'levelLabel@Label': text('', { at: [-276, -17], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    town: image('art://menu-town', { at: [-8, 0], size: [44, 44] }),
    'townLabel@Label': text('', { at: [20, 0], anchor: [0, 0.5], fontSize: 22, color: INK.second }),
    'starNode@': group(
      { at: [160, 0] },
      { icon: image('art://item-exp-star', { size: [38, 38] }), 'starLabel@Label': text('', valueStyle) },
    ),
    'markNode@': group(
      { at: [160, 0] },
      { icon: image('art://trophy-silver', { size: [40, 40] }), 'markLabel@Label': text('', valueStyle) },
    ),
    'goldNode@': group({ at: [160, 0] }, { icon: image('art://item-coin-some', { size: [44, 44] }) }),
    'toTown@': btn('拜访', { at: [366, 0], size: [132, 54], color: 'jade' }),
  },
);

export function showRankedTown(
  node: Node,
  entry: TownRanked,
  place: number,
  rankBy: number,
  onVisit: () => void,
): void {
  const parts = fieldsOf(node, rankRow);
  // Places 1 to 3 get the highlighted background, and place 4 is the first plain one. The picture
  // is set in both cases, so a node reused for a lower place loses its highlight.
  node.ensureComponent(Sprite).picture = listRow(place <= HIGHLIGHTED_RANKS ? 'chosen' : 'plain');
  showRankPlace(parts.rankSp.node, place);

  showPlayerTag(parts.tag, entry);
  parts.levelLabel.text = `${entry.account_level}级`;
  parts.townLabel.text = `${entry.city_grade}级`;

  // Only the value by which the towns are ranked is visible. For coins, this is a picture without a number.
  parts.starNode.active = rankBy === RankBy.STARS;
  // Filled in even while its group is hidden, as is the score below. The `x` is part of the text,
  // so 12 stars read as `x12`.
  parts.starLabel.text = `x${entry.user_star}`;
  parts.markNode.active = rankBy === RankBy.SCORE;
  parts.markLabel.text = `${entry.score}`;
  parts.goldNode.active = rankBy === RankBy.GOLD;

  // The callback already knows which town to visit, so the row doesn't pass an ID.
  UIEventListener.Get(parts.toTown).Click(onVisit, AudioName.btnclose);
}
