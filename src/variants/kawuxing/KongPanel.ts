import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { Option } from '../../table/client/offer.ts';
import { CHI, GANG, HU, type OperButton, OperPanel, PASS, PENG } from '../../table/families/operPanel.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { ALL_ASIDE, ASIDE, SHOW } from './buttons.ts';
import type { Kong, plainData } from './plainData.ts';

const BUTTONS = [PASS, HU, SHOW, GANG, PENG, CHI, ALL_ASIDE, ASIDE];
/** After the first kong, further ones are less urgent, so their button comes last. */
const LATER = [PASS, HU, SHOW, PENG, CHI, ALL_ASIDE, ASIDE, GANG];

const data = () => globalData.gameData as plainData;

/** Returns the reason why a kong can't be made, or undefined if it can. */
const whyNot = ({ paiArr, zhang }: Kong) => (zhang ? `剩余牌不够不可再${paiArr.length}杠` : undefined);

/**
 * A kong of more than four tiles needs as many new tiles from the wall. If too few are left, the kong is still listed,
 * with the reason why it can't be made.
 */
export class KongPanel extends OperPanel {
  protected override readonly options = { buttons: BUTTONS };

  override reload(): void {
    this.options.buttons = data().isFirstGang ? BUTTONS : LATER;
    super.reload();
  }

  protected override optionsOf(button: OperButton): Option[] {
    const options = super.optionsOf(button);
    if (button !== GANG || !options.length) return options;
    const all = [...options, ...data().cannotGang_data].map((option) => ({ value: option.paiArr[0]!.paiVal, option }));
    return data()
      .inOrder(all)
      .map(({ option }) => option);
  }

  protected override press(options: Option[]): void {
    super.press(options);
    for (const [at, option] of options.entries()) {
      const why = whyNot(option);
      const way = why && this.bgselect.child(String(at));
      if (!way) continue;
      for (const tile of way.children) tile.opacity = 110;
      const look = { fontSize: 20, weight: 700, color: INK.cream, outline: '#12071F', outlineWidth: 6 } as const;
      buildNode(text(why, look), 'why', way);
    }
  }

  protected override take(option: Option): void {
    const why = whyNot(option);
    if (why) hub.UiToast.showToast(why);
    else super.take(option);
  }
}
