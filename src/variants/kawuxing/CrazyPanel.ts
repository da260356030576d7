import type { Option } from '../../table/client/offer.ts';
import { CHI, GANG, HU, OperPanel, PASS, PENG } from '../../table/families/operPanel.ts';
import { RED } from './bounty/redFives.ts';
import { ALL_ASIDE, ASIDE, DOUBLE, SHOW } from './buttons.ts';

const pickWithRed = (options: readonly Option[]) =>
  options.find(({ paiArr }) => paiArr.some(({ paiflg }) => paiflg & RED)) ?? options[0]!;

/** Each kong has a button of its own. If several pungs are possible, the button chooses the one with the red five. */
export class CrazyPanel extends OperPanel {
  protected override readonly options = {
    buttons: [PASS, HU, SHOW, DOUBLE, { ...GANG, isEach: true }, { ...PENG, pick: pickWithRed }, CHI, ALL_ASIDE, ASIDE],
  };
}
