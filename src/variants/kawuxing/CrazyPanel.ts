import type { Option } from '../../table/client/offer.ts';
import { BUTTONS, OperPanel } from '../../table/families/operPanel.ts';
import { RED_FIVE_FLAG } from './bounty/redFives.ts';
import { ALL_ASIDE, ASIDE, DOUBLE, SHOW } from './buttons.ts';

const containsRedFive = ({ paiArr }: Option) => paiArr.some(({ paiflg }) => (paiflg & RED_FIVE_FLAG) !== 0);
const preferRedFive = (options: readonly Option[]): Option => options.find(containsRedFive) ?? options[0]!;

/** Each kong has a button of its own. If several pungs are possible, the button chooses the one with the red five. */
export class CrazyPanel extends OperPanel {
  protected override readonly options = {
    buttons: [
      BUTTONS.pass,
      BUTTONS.hu,
      SHOW,
      DOUBLE,
      { ...BUTTONS.gang, hasButtonPerOption: true },
      { ...BUTTONS.peng, pickOption: preferRedFive },
      BUTTONS.chi,
      ALL_ASIDE,
      ASIDE,
    ],
  };
}
