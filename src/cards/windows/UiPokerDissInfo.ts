/*
 * Fills a window with one total multiplier and up to eight factors behind it. The layout builds
 * nine identical cards in advance, and `cardAt` places them by index. `reload` reads `times` and
 * `factors` from the open table's data and writes them into those cards through `fillCard`, so
 * nothing is created or removed on a reload. Card 0 belongs to the total, and factor i goes to
 * card i + 1.
 */
import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { CardData } from '../client/CardData.ts';
import type { Point } from '../view/places.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiPokerDissInfo: UiPokerDissInfo;
  }
}

const COLUMNS = 2;
const FACTOR_COUNT = 8;

/** A caption on the left and its value on the right. */
const factorCard = (at: Point, width: number, valueSize: number) =>
  rowCard(
    { at, size: [width, 66] },
    {
      'caption@Label': text('', { at: [18 - width / 2, 0], anchor: [0, 0.5], fontSize: 24, color: INK.second }),
      'value@Label': text('', { at: [width / 2 - 18, 0], anchor: [1, 0.5], fontSize: valueSize, weight: 900 }),
    },
  );

/** The total multiplier is shown in a wide card at the top, and its factors below it in two columns. */
function cardAt(index: number) {
  if (index === 0) return factorCard([0, 144], 686, 34);

  const factorIndex = index - 1;
  const column = factorIndex % COLUMNS;
  const row = Math.floor(factorIndex / COLUMNS);
  // Card 1 is at (-175, 62), card 2 at (175, 62) and card 8 at (175, -166). At a width of 336, the
  // outer edges line up with the 686 wide card above.
  return factorCard([(column - 0.5) * 350, 62 - 76 * row], 336, 26);
}

const layout = dialog(
  { size: [760, 540], title: '倍数详情' },
  {
    'gameInfo@': numberedKids(1 + FACTOR_COUNT, cardAt),
    'btnClose@': closeBtn(),
  },
);

/** Lists the factors of a hand's multiplier. */
@window('ui_poker://UiPokerDissInfo', layout)
export class UiPokerDissInfo extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    for (const closeTarget of [this.btnClose, this.background]) {
      UIEventListener.withSharedCooldown(closeTarget).Click(() => this.hide(), AudioName.btnclose);
    }
  }

  override reload(): void {
    const { times, factors } = tableData(CardData);
    this.fillCard(0, '总倍数', String(times));
    for (const [index, [name, factor]] of factors.entries()) {
      // A factor of 1 or less changes nothing in the total, so dashes stand in for it.
      this.fillCard(index + 1, name, factor > 1 ? `x${factor}` : '----');
    }
  }

  private fillCard(index: number, captionText: string, valueText: string): void {
    // The index must be from 0 to `FACTOR_COUNT`, because only that many cards were built.
    const { caption, value } = fieldsOf(this.gameInfo.children[index]!, factorCard);
    caption.text = captionText;
    value.text = valueText;
  }
}
