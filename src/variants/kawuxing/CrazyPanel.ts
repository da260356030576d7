import type { Option } from '../../table/client/offer.ts';
import {
  CHI_BUTTON,
  GANG_BUTTON,
  HU_BUTTON,
  OperPanel,
  PASS_BUTTON,
  PENG_BUTTON,
} from '../../table/families/operPanel.ts';
import { RED_FIVE_FLAG } from './bounty/redFives.ts';
import { ALL_ASIDE, ASIDE, DOUBLE, SHOW } from './buttons.ts';

const containsRedFive = ({ paiArr }: Option) => paiArr.some(({ paiflg }) => (paiflg & RED_FIVE_FLAG) !== 0);
const preferRedFive = (options: readonly Option[]): Option => options.find(containsRedFive) ?? options[0]!;

/** Each kong has a button of its own. If several pungs are possible, the button chooses the one with the red five. */
export class CrazyPanel extends OperPanel {
  protected override readonly options = {
    buttons: [
      PASS_BUTTON,
      HU_BUTTON,
      SHOW,
      DOUBLE,
      { ...GANG_BUTTON, hasButtonPerOption: true },
      { ...PENG_BUTTON, pickOption: preferRedFive },
      CHI_BUTTON,
      ALL_ASIDE,
      ASIDE,
    ],
  };
}
