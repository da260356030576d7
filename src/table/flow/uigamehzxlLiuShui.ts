/*
 * Shows the player's own payments of the running hand in a dialog, with a total below the list.
 * The window keeps no payments itself: `showLines` reads them from the table's `Score_details`
 * each time, both when the form reloads and when the payment event fires. It hands them to the
 * list view together with `showLine`, which fills one row from one `FlowLine`. The row layout
 * `item` serves as the list's template and also gives `showLine` its typed fields.
 */
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../ui/kit/elements/emptyNote.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { formatSigned, tableCurrency } from '../coins/amounts.ts';
import { closesAfterHand } from '../families/closesAfterHand.ts';
import { breakBetweenNames } from '../screens/breakBetweenNames.ts';
import { showFlatTile } from '../screens/flatTiles.ts';
import { seatPositionText } from '../screens/seatPositionText.ts';
import type { FlowLine } from './flow.ts';
import { flowData } from './flowData.ts';
import { paymentTotal, scoreColor } from './paymentWords.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamehzxlLiuShui: uigamehzxlLiuShui;
  }
}

/**
 * Text style for the names of a hand's patterns, and a smaller one for names that would otherwise need more than two
 * lines.
 */
const [NAME_STYLE, LONG_NAME_STYLE] = [
  { fontSize: 22, lineHeight: 1.25 },
  { fontSize: 16, lineHeight: 1.15 },
] as const;
/**
 * The label and the line breaking in `showLine` share this weight and the width below. If they
 * differed, names would be broken for a text of another size than the one drawn.
 */
const NAME_WEIGHT = 700;
const NAME_WIDTH = 225;

const item = rowCard(
  { size: [680, 60] },
  {
    'huname@Label': text('', {
      at: [-320, 0],
      size: [NAME_WIDTH, 30],
      anchor: [0, 0.5],
      ...NAME_STYLE,
      weight: NAME_WEIGHT,
      fit: 'wrap',
      align: 'left',
    }),
    'tile@': flatTile(32, { at: [-70, 0] }),
    'beinum@Label': text('', { at: [-12, 0], fontSize: 22 }),
    'score@Label': text('', { at: [104, 0], fontSize: 26, weight: 900 }),
    'dir@Label': text('', {
      at: [320, 0],
      size: [130, 30],
      anchor: [1, 0.5],
      fontSize: 20,
      fit: 'shrink',
      align: 'right',
    }),
  },
);

const layout = dialog(
  { size: [760, 540], title: '本局流水' },
  {
    'scrollView@ListView': list({ at: [0, 18], size: [700, 310], item }),
    'obj_empty@': group({ at: [0, 30], hidden: true }, { cat: emptyNote('还没有输赢') }),
    'doubled@': badge('赢分加倍', 'gold', { at: [-170, -190] }),
    words: text('合计', { at: [-76, -190], fontSize: 26, weight: 700 }),
    'gold@Sprite': image(null, { at: [-24, -190], size: [36, 36] }),
    'allScore@Label': text('', { at: [2, -190], anchor: [0, 0.5], fontSize: 32, weight: 900 }),
    'btnClose@': closeBtn(),
  },
);

/** Window that lists what the player has won and paid in the hand, newest first. */
@window('ui_hzxl://uigamehzxlLiuShui', layout)
export class uigamehzxlLiuShui extends closesAfterHand(formOf(layout)) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload(): void {
    this.gold.picture = pictureAt(tableCurrency().icon);
    this.showLines();
  }

  /** Updates the list. Called when a new payment arrives. */
  @listen_method(EventName.on_game_liushui_updata)
  showLines(): void {
    // A seat has no entry until its first payment, hence the empty fallback. New payments are put
    // in front when they are stored, so nothing is sorted here.
    const lines = tableData(flowData).Score_details[globalData.mySite] ?? [];
    // With payments of 300 and -100 the sum is 200. An empty list gives "+0" in the color of a
    // gain.
    this.allScore.assign(paymentTotal(lines));
    // One doubled payment is enough to show the badge for the whole list.
    this.doubled.active = lines.some(({ isDoubled }) => isDoubled);
    this.obj_empty.active = !lines.length;
    this.scrollView.show('payments', lines, showLine);
  }
}

function showLine(node: Node, line: FlowLine): void {
  const { tile, huname, beinum, score, dir } = fieldsOf(node, item);

  tile.active = line.tile > 0;
  // The number 0 means that the payment has no tile, so there is no picture to set.
  if (line.tile) showFlatTile(tile, line.tile, tableData(flowData).markOf({ value: line.tile, flag: 0 }));

  const linesOf = ({ fontSize: size }: { fontSize: number }) =>
    breakBetweenNames(line.detail, NAME_WIDTH, { size, weight: NAME_WEIGHT });
  // A name that takes three lines at size 22 is broken again at size 16. The smaller style is the
  // last resort, so a very long name may still take more than two lines.
  const style = linesOf(NAME_STYLE).length <= 2 ? NAME_STYLE : LONG_NAME_STYLE;
  huname.assign({ text: linesOf(style).join('\n'), ...style });
  beinum.text = `${dovTools.format(line.beishu, 1)}倍`;
  score.text = formatSigned(line.score);
  dir.text = line.from.map(seatPositionText).join(' ');
  // The whole row takes the color of its score. A score of 0 gets the loss color here, whereas a
  // total of 0 counts as a gain.
  for (const label of [huname, beinum, score, dir]) label.color = scoreColor(line.score);
}
