import { questionFormOf, questionPanel } from '../../ui/common/QuestionForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { dim, screen } from '../../ui/kit/elements/basic.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameBaoPeiCardBuyTip: uigameBaoPeiCardBuyTip;
  }
}

const layout = screen({ 'background@': dim(), 'root@': questionPanel() });

/** Asks the player to confirm buying insurance cards, which refund part of the coins lost in a hand. */
@window('ui_game_base://uigameBaoPeiCardBuyTip', layout)
export class uigameBaoPeiCardBuyTip extends questionFormOf(layout) {
  setMessage(words: string): void {
    if (words) this.lbmsg.text = words;
  }
}
