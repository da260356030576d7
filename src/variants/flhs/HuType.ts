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

/** Thousandths in a percent. */
const PERMILLE_PER_PERCENT = 10;

/**
 * Plays the fire and shield effects before the coins of a win are shown, and adds to each amount by how many percent a
 * card has changed it.
 */
export class HuType extends uigamehzxlHuType {
  override async showScore(scores: HandScores, isCurrent = this.trackOpening()): Promise<void> {
    const effects = await hub.uiManager.getUiFrmPromise('uigameflhsSkill_use');
    await effects?.showPayment(scores);
    await super.showScore(scores, isCurrent);
  }

  protected override sumNoteOf(player: HandScores['players'][number], score: number): string {
    const card = (player.is_pofeng ?? 0) - USED_CARD_OFFSET;
    const { buff_up = 0, buff_down = 0 } = cardRow(card) ?? {};
    const percentages: Record<number, string | undefined> = {
      [FIRE]: ` +${Math.floor(buff_up / PERMILLE_PER_PERCENT)}%`,
      [MOUNTAIN]: ` -${Math.floor(buff_down / PERMILLE_PER_PERCENT)}%`,
    };
    return super.sumNoteOf(player, score) + (percentages[card] ?? '');
  }
}
