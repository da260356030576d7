import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { CardData } from '../client/CardData.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiPokerDissInfo: UiPokerDissInfo;
  }
}

const COLUMNS = 2;
const ROWS = 9;

const layout = dialog(
  { size: [760, 540], title: '倍数详情' },
  {
    'gameInfo@': numberedKids(ROWS, (index) =>
      rowCard(
        {
          at: [
            index ? (((index - 1) % COLUMNS) - 0.5) * 350 : 0,
            index ? 62 - 76 * Math.floor((index - 1) / COLUMNS) : 144,
          ],
          size: [index ? 336 : 686, 66],
        },
        {
          caption: text('', { at: [index ? -150 : -325, 0], anchor: [0, 0.5], fontSize: 24, color: INK.second }),
          value: text('', { at: [index ? 150 : 325, 0], anchor: [1, 0.5], fontSize: index ? 26 : 34, weight: 900 }),
        },
      ),
    ),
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
      UIEventListener.Get(closeTarget, true, true).Click(() => this.hide(), AudioName.btnclose);
    }
  }

  override reload(): void {
    const { times, factors } = tableData(CardData);
    const factorTexts = factors.map(([name, factor]) => [name, factor > 1 ? `x${factor}` : '----'] as const);
    for (const [index, entry] of [['总倍数', String(times)] as const, ...factorTexts].entries()) {
      const [caption, value] = this.gameInfo.children[index]!.children;
      caption!.component(Label)!.text = entry[0];
      value!.component(Label)!.text = entry[1];
    }
  }
}
