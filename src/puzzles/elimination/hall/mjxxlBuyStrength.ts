import { AdSceneType } from '../../../net/adverts/AdSceneType.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { c10ttlBuyStrength, shopLayout } from '../../shared/c10ttlBuyStrength.ts';
import { GAME } from '../levels.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlBuyStrength: mjxxlBuyStrength;
  }
}

/** Sells stamina to who plays the elimination game. */
@window('ui_mjxxl://mjxxlBuyStrength', shopLayout)
export class mjxxlBuyStrength extends c10ttlBuyStrength {
  protected override readonly game = GAME;
  protected override readonly advert = AdSceneType.ad_46;
}
