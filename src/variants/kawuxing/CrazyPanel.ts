import type { Option } from '../../table/client/offer.ts';
import { CHI, GANG, HU, type OperButton, OperPanel, PASS, PENG } from '../../table/families/operPanel.ts';
import { RED } from './bounty/redFives.ts';
import { ALL_ASIDE, ASIDE, DOUBLE, SHOW } from './buttons.ts';

/** Each kong has a button of its own; of several pungs the one with the red five is meant. */
export class CrazyPanel extends OperPanel {
  protected override readonly options = {
    buttons: [PASS, HU, SHOW, DOUBLE, { ...GANG, isEach: true }, PENG, CHI, ALL_ASIDE, ASIDE],
  };

  protected override optionsOf(button: OperButton): Option[] {
    const options = super.optionsOf(button);
    const red = options.find(({ paiArr }) => paiArr.some(({ paiflg }) => paiflg & RED));
    return button === PENG && options.length ? [red ?? options[0]!] : options;
  }
}
