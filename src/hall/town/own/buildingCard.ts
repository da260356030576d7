/*
 * Builds the card of one building and fills it from the building's data and its row in
 * `D.buildList`. `buildingCard` creates the nodes, and `showBuilding` can then run on the same
 * node again and again, because it sets every changing part anew. Price and next work come from
 * `costOf` and `workAt`, which `UiTownUp` also calls when the card is tapped, so both follow the
 * same rules.
 */
import { D } from '../../../core/config/D.ts';
import type { Building } from '../../../core/wire/hall/town.ts';
import type { Node } from '../../../engine/Node.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { element, group, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { costOf, Work, workAt } from '../rules/costs.ts';
import { BuildingState } from '../rules/kinds.ts';
import { house, showHouse } from '../views/house.ts';
import { showStars, stars } from '../views/stars.ts';

const CARD_SIZE = [216, 282] as const;
/**
 * The three action buttons share one place and start hidden; `showNextWork` shows at most one of
 * them.
 */
const actionStyle = { at: [0, -104], size: [168, 56], hidden: true } as const;

const cardLayout = card(
  { size: CARD_SIZE },
  {
    'txt@Label': text('', {
      at: [0, 118],
      font: 'title',
      fontSize: 26,
      color: '#7C0F18',
      size: [196, 34],
      fit: 'shrink',
    }),
    'build@': house({ at: [0, -14], scale: 0.62 }),
    'starbg@': stars({ at: [0, 92] }, 22),
    'moneybg@': group(
      { at: [0, -60] },
      {
        hammer: image('art://item-hammer', { at: [-26, 0], size: [36, 36] }),
        'cost@Label': text('', { at: [-2, 0], anchor: [0, 0.5], fontSize: 24, weight: 700, color: INK.main }),
      },
    ),
    'max@': text('已满级', { at: [0, -104], font: 'title', fontSize: 28, color: '#12855A', hidden: true }),
    'btn_build@': btn('修建', actionStyle),
    'btn_levelup@': btn('升级', actionStyle),
    'btn_repair@': btn('修理', { ...actionStyle, color: 'jade' }),
  },
);

/**
 * Card of a building in the list of buildings: its picture, its stars, and the price of the next work. The whole card
 * is one button.
 */
export const buildingCard = element<'Button'>({ size: CARD_SIZE }, (node) => {
  cardLayout.build(node);
  node.addComponent(Button);
});

export function showBuilding(node: Node, building: Building): void {
  const row = D.buildList[building.building_id];
  // A building without a row in the table hides its card. The card reappears as soon as it is
  // given a building that has one.
  node.active = !!row;
  if (!row) return;

  const parts = fieldsOf(node, cardLayout);
  const { building_id, building_grade: grade } = building;
  const topGrade = row.buildLmt;
  parts.txt.text = row.tmname;
  showStars(parts.starbg, topGrade, grade);

  // The picture shows the house as it will be at the next grade.
  const nextGrade = Math.min(grade + 1, topGrade);
  // The grade is capped at the top: with a limit of 5, grade 2 is pictured as 3, and grade 5 stays
  // 5. The state is always `STANDING`, so a damaged building is pictured intact too.
  showHouse(parts.build, { building_id, building_grade: nextGrade, building_state: BuildingState.STANDING });

  const hammers = costOf(building, row);
  parts.moneybg.active = hammers > 0;
  parts.cost.text = `x${hammers}`;

  showNextWork(parts, building, workAt(building, row));
}

/** Shows the button that starts the next work on a building, or that the building is finished. */
function showNextWork(parts: FieldsOf<typeof cardLayout>, { building_state }: Building, work: Work): void {
  const { btn_build, btn_levelup, btn_repair, max } = parts;
  const isStanding = building_state === BuildingState.STANDING;

  // Stays the choice for any work other than `REPAIR` and `BUILD`, such as `NONE`.
  let shown = max;
  if (work === Work.REPAIR) shown = btn_repair;
  // Building and upgrading are the same work; only the button differs, depending on whether the
  // house already stands.
  if (work === Work.BUILD) shown = isStanding ? btn_levelup : btn_build;
  for (const node of [btn_repair, btn_levelup, btn_build, max]) node.active = node === shown;
}
