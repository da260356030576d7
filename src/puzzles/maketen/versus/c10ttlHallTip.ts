import { questionFormOf, questionPanel } from '../../../ui/common/QuestionForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { dim, screen } from '../../../ui/kit/elements/basic.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlHallTip: c10ttlHallTip;
  }
}

const layout = screen({ 'background@Sprite': dim(), 'root@': questionPanel() });

/** Dialog for questions of the make-ten game. It can be open at the same time as the hall's own dialog. */
@window('ui_c10ttl://c10ttlHallTip', layout)
export class c10ttlHallTip extends questionFormOf(layout) {
  setMessage(text?: string, isRaw = false): void {
    if (text) this.lbmsg.text = isRaw ? text : `<color=#3e5692>${text}</c>`;
  }
}
