import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { GreatPrize, greatPrizeLayout } from './GreatPrize.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiPanicBigReward: uiPanicBigReward;
  }
}

/** The themed summon tells of the dress rather than of the item that brings it. */
@window('hall_summon://uiPanicBigReward', greatPrizeLayout)
export class uiPanicBigReward extends GreatPrize {
  protected override wordsOn(dress: string | undefined, item = ''): string {
    return dress || item;
  }
}
