/*
 * Lays out and fills the page that shows a tournament's prizes and rules on two tabs. The layout
 * starts hidden, and `showPrizePage` fills both tabs in advance, so changing the tab merely
 * switches which one is visible. The window that contains the page makes it visible and passes on
 * the taps on the tabs.
 */
import type { MatchRecord, PrizeBand } from '../../../core/wire/matchTypes.ts';
import type { Node } from '../../../engine/Node.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { prizesOf } from '../../../services/match/prizes.ts';
import { getDes, prizeBands } from '../../../services/match/records.ts';
import { dim, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTapOutside } from '../../../ui/kit/elements/closeOnTap.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { panel, rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { showRankPlace } from '../../widgets/placeMark.ts';
import { showRewards } from '../../widgets/rewardCells.ts';

/**
 * Shared by the list of prizes and the rules, which take turns in the same place.
 */
const LIST_SIZE = [820, 380] as const;

const bandRow = rowCard(
  { size: [820, 112] },
  {
    'place@': image(null, { at: [-326, 0], size: [70, 70] }),
    'prizes@': autoLayout({ at: [80, 0], size: [600, 96], layout: { spacingX: 14, fit: false, align: 'start' } }, {}),
  },
);

/** The page with prizes and rules covers the window that contains it, until the player closes it. */
export const prizePage = screen(
  {
    ground: closeOnTapOutside(dim()),
    sheet: panel(
      { size: [920, 560], title: '奖励与规则' },
      {
        'menus@ToggleContainer': tabs(['奖励', '规则'], { at: [0, 170], tab: [170, 54] }),
        'bands@ListView': list({ at: [-6, -62], size: LIST_SIZE, item: bandRow, gap: 10, empty: '本场比赛没有奖励' }),
        'rules@ScrollView': scroll(
          { at: [-6, -62], size: LIST_SIZE },
          { 'rule@Label': text('', { size: [780, 30], at: [0, -10], anchor: [0.5, 1], fit: 'wrap', align: 'left' }) },
        ),
        'btnClose@': closeBtn(),
      },
    ),
  },
  { hidden: true },
);

type PrizePageFields = FieldsOf<typeof prizePage>;

/** Shows the prizes for each place, and the rules of the tournament. */
export function showPrizePage(page: PrizePageFields, record: MatchRecord): void {
  const { menus, bands, rules, rule } = page;
  bands.show('prizes', prizeBands(record), showBand);
  bands.scrollView!.scrollToTop();
  rule.text = getDes(record);
  // The scrolled content doesn't grow with its text, so its height is set here, with 20 units to
  // spare. The text has to be assigned first, because the wrapped label's height depends on it.
  transformOf(rules.content!).height = transformOf(rule.node).height + 20;
  rules.scrollToTop();
  // Marks the first tab, as the page may have been left on the second one.
  menus.toggles[0]!.isChecked = true;
  showTab(page, 0);
}

/**
 * Tab 0 shows the prizes and tab 1 the rules.
 */
export function showTab({ bands, rules }: PrizePageFields, tabIndex: number): void {
  bands.node.active = tabIndex === 0;
  rules.node.active = tabIndex === 1;
}

function showBand(node: Node, { id, start, end }: PrizeBand): void {
  const { place, prizes } = fieldsOf(node, bandRow);
  showRewards(prizes, prizesOf(id), 88);

  const isSinglePlace = start === end;
  // A band from 3 to 3 is shown as place 3 with the text 第3名. A band from 4 to 8 has no single
  // place, so it passes 0 and the text 第4-8名.
  if (isSinglePlace) showRankPlace(place, start, `第${start}名`);
  else showRankPlace(place, 0, `第${start}-${end}名`);
}
