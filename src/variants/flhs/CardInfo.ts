/*
 * Fades a panel with a card's picture and text in and out. Showing and hiding share one panel and
 * its opacity, so a new press can take over a fade that is still running.
 */
import { pictureAt } from '../../engine/assets/pictures.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { cardRow } from './cardRows.ts';
import { CARD_PICTURES } from './cards.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameflhsSkill_cardinfo: CardInfo;
  }
}

const FADE_SECONDS = 0.2;

export const infoLayout = screen({
  'infoRoot@': darkPanel(
    { size: [420, 132], edge: { left: 24 }, at: [-406, 62], opacity: 0 },
    {
      'picture@Sprite': image(null, { at: [-160, 0], size: [77, 106] }),
      'words@Label': text('', {
        at: [44, 0],
        size: [290, 110],
        fit: 'wrap',
        align: 'left',
        fontSize: 22,
        color: INK.cream,
      }),
    },
  ),
});

/** Explains an element card while the player presses it. */
export class CardInfo extends formOf(infoLayout) {
  showCard(kind: number): void {
    (this as CardInfo).show();
    this.picture.picture = pictureAt(`art://${CARD_PICTURES[kind]}`);
    this.words.text = cardRow(kind)?.title ?? '';
    void this.fade(255);
  }

  async hideCard(): Promise<void> {
    const isCurrent = this.trackOpening();
    await this.fade(0);
    // A press during the fade-out makes the panel visible again, and hiding the form then would
    // remove the card just shown.
    if (isCurrent() && !this.infoRoot.opacity) this.hide();
  }

  /**
   * Stops the running fade first, so that two never pull the opacity in opposite directions. The
   * new one starts from the current opacity, such as 100 after a short press.
   */
  private fade(opacity: number): Promise<void> {
    stopTweens(this.infoRoot);
    return tween(this.infoRoot).to(FADE_SECONDS, { opacity }).ended();
  }
}
