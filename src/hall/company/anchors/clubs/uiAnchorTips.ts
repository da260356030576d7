/*
 * Lays out a question dialog for a club's card and fills in the parts that differ from one
 * question to the next. The picture and both text nodes start out empty, so the dialog shows no
 * club until `setCard` has run. Title and answer buttons come from the shared question helpers.
 */
import { D } from '../../../../core/config/D.ts';
import { hub } from '../../../../hub.ts';
import { questionButtons, questionFormOf } from '../../../../ui/common/QuestionForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { dim, image, screen, text } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { changingTitle } from '../../../../ui/kit/elements/dialog.ts';
import { panel, tray } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';

/**
 * Goes to both the panel and its title, so one change here reaches both.
 */
const HEIGHT = 440;
const lineStyle = { size: [540, 34], fit: 'shrink', fontSize: 24 } as const;

const layout = screen({
  background: dim(),
  'root@': panel(
    { size: [640, HEIGHT], title: '' },
    {
      'title@Label': changingTitle(HEIGHT),
      ground: tray({ at: [0, 58], size: [276, 130] }, {}),
      'fans_icon@Sprite': image(null, { at: [0, 58], size: [228, 114] }),
      'txt_0@Label': text('', { ...lineStyle, at: [0, -38], weight: 700 }),
      'txt_1@Label': text('', { ...lineStyle, at: [0, -78], color: INK.second }),
      buttons: questionButtons(-150),
      'btnClose@': closeBtn(),
    },
  ),
});

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiAnchorTips: uiAnchorTips;
  }
}

/** Confirmation dialog with a club's card and two lines of text, opened by `cardQuestions.ts`. */
@window('hall_anchors://uiAnchorTips', layout)
export class uiAnchorTips extends questionFormOf(layout) {
  /**
   * The rest parameter is a two-element tuple, so callers must pass exactly two strings, the bold
   * line first.
   */
  setCard(clubId: number, ...lines: [string, string]): void {
    // A club id without an entry in `D.fans` gives an undefined url instead of throwing. The call
    // isn't awaited, so the text appears without waiting for the picture.
    void hub.util_ui.setStatic(this.fans_icon, { url: D.fans[clubId]?.fans_dp }, null);
    [this.txt_0.text, this.txt_1.text] = lines;
  }
}
