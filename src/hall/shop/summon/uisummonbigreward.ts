/*
 * Registers a window that takes its layout and behaviour from `GreatPrize.ts` and adds nothing to
 * them.
 */
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { GreatPrize, greatPrizeLayout } from './GreatPrize.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uisummonbigreward: uisummonbigreward;
  }
}

@window('hall_summon://uisummonbigreward', greatPrizeLayout)
export class uisummonbigreward extends GreatPrize {}
