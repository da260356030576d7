/*
 * Offers the shared stamina shop as a form of this game. The class only supplies the game's id and
 * the advertisement scene; everything else comes from StaminaShop.
 */
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { StaminaShop, shopLayout } from '../../shared/StaminaShop.ts';
import { ELIMINATION_GAME } from '../levels.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlBuyStrength: mjxxlBuyStrength;
  }
}

@window('ui_mjxxl://mjxxlBuyStrength', shopLayout(760))
export class mjxxlBuyStrength extends StaminaShop {
  protected readonly game = ELIMINATION_GAME;
  protected readonly advert = AdSceneType.ad_46;
}
