import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { Option } from '../../table/client/offer.ts';
import { CHI, GANG, HU, type OperButton, OperPanel, PASS, PENG } from '../../table/families/operPanel.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { make } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { ALL_ASIDE, ASIDE, SHOW } from './buttons.ts';
import type { plainData } from './plainData.ts';

const BUTTONS = [PASS, HU, SHOW, GANG, PENG, CHI, ALL_ASIDE, ASIDE];
/** After the first kong there is less of a hurry. */
const LATER = [PASS, HU, SHOW, PENG, CHI, ALL_ASIDE, ASIDE, GANG];

const data = () => globalData.gameData as plainData;

const whyNot = ({ paiArr }: Option) => `剩余牌不够不可再${paiArr.length}杠`;

/** Kongs of more than four tiles need as many new ones: the player also sees those that he can't make any more. */
export class KongPanel extends OperPanel {
  protected override readonly options = { buttons: BUTTONS };

  override reload(): void {
    this.options.buttons = data().isFirstGang ? BUTTONS : LATER;
    super.reload();
  }

  protected override optionsOf(button: OperButton): Option[] {
    const options = super.optionsOf(button);
    return button === GANG && options.length ? [...options, ...data().cannotGang_data] : options;
  }

  protected override press(options: Option[]): void {
    super.press(options);
    for (const [at, option] of options.entries()) {
      const way = data().cannotGang_data.includes(option) && this.bgselect.child(String(at));
      if (!way) continue;
      for (const tile of way.children) tile.opacity = 110;
      const look = { fontSize: 20, weight: 700, color: INK.cream, outline: '#12071F', outlineWidth: 6 } as const;
      make(text(whyNot(option), look), 'why', way);
    }
  }

  protected override take(option: Option): void {
    if (data().cannotGang_data.includes(option)) hub.UiToast.showToast(whyNot(option));
    else super.take(option);
  }
}
