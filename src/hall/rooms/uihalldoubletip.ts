/*
 * Shows a question that offers the player another room, with a title whose colour tells whether
 * the room is further up or down. The buttons and their handling come from the shared question
 * form; this class adds only the title's colour and the message.
 */
import { questionButtons, questionOf } from '../../ui/common/QuestionForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { dim, rich, screen } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { changingTitle } from '../../ui/kit/elements/dialog.ts';
import { panel } from '../../ui/kit/elements/surfaces.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uihalldoubletip: uihalldoubletip;
  }
}

/**
 * Used by both the panel and its title, which have to agree.
 */
const HEIGHT = 400;
const UP = 1;

const layout = screen({
  'background@': dim(),
  'root@': panel(
    { size: [640, HEIGHT], title: '' },
    {
      'title@Label': changingTitle(HEIGHT),
      'lbmsg@RichText': rich('', { at: [0, 26], size: [540, 180], fit: 'wrap', fontSize: 26 }),
      buttons: questionButtons(-130),
      'btnClose@': closeBtn(),
    },
  ),
});

/** Offers another room. */
@window('ui_match://uihalldoubletip', layout)
export class uihalldoubletip extends questionOf(layout) {
  /** Style 1 for the way up, 0 for the way down. */
  override setTitle(text?: string, style = UP): void {
    super.setTitle(text);
    // Gold for the way up; every other style gets the pale colour.
    this.title.color = style === UP ? '#FFE27A' : '#DDE6FF';
  }

  setMessage(text: string): void {
    this.lbmsg.text = text;
  }
}
