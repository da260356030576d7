import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { GreatPrize, greatPrizeLayout } from './GreatPrize.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiPanicBigReward: uiPanicBigReward;
  }
}

/**
 * Popup for a grand prize of the themed summon (a prize draw). It describes the skin, not the item that contains it.
 */
@window('hall_summon://uiPanicBigReward', greatPrizeLayout)
export class uiPanicBigReward extends GreatPrize {
  protected override prizeDescription(dress: string | undefined, item = ''): string {
    return dress || item;
  }
}
