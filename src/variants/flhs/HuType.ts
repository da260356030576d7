import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { hub } from '../../hub.ts';
import { uigamehzxlHuType } from '../../table/flow/uigamehzxlHuType.ts';
import { cardRow } from './cardRows.ts';
import { FIRE, MOUNTAIN, USED_CARD_OFFSET } from './cards.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameflhsHuType: HuType;
  }
}

const toPercent = (thousandths: number): number => Math.floor(thousandths / 10);

/**
 * Plays the fire and shield effects before the coins of a win are shown. If an element card has changed an amount, also
 * shows by how many percent.
 */
export class HuType extends uigamehzxlHuType {
  // The percentage of a fire card applies to the whole gain, so a doubled gain stays one amount.
  protected override readonly splitsDoubledGains = false;
  // A fire card can raise a payment above the cap.
  protected override readonly notesExceededCap = true;

  override async showScore(scores: HandScores, isCurrent = this.trackOpening()): Promise<void> {
    const effects = await hub.uiManager.getUiFrmPromise('uigameflhsSkill_use');
    await effects?.showPayment(scores);
    await super.showScore(scores, isCurrent);
  }

  /** Adds that a gain is doubled, and by how many percent the player's element card has changed the amount. */
  protected override sumNoteOf(player: HandScores['players'][number], score: number): string {
    const { is_pofeng: usedCardCode, is_double: isDoubled } = player;
    const isDoubledGain = !!isDoubled && score > 0;
    const note = `${super.sumNoteOf(player, score)}${isDoubledGain ? '(加倍)' : ''}`;
    if (!usedCardCode) return note;

    const usedCard = usedCardCode - USED_CARD_OFFSET;
    const { buff_up: increase = 0, buff_down: reduction = 0 } = cardRow(usedCard) ?? {};
    if (usedCard === FIRE) return `${note} +${toPercent(increase)}%`;
    if (usedCard === MOUNTAIN) return `${note} -${toPercent(reduction)}%`;
    return note;
  }
}
