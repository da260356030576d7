/*
 * Shows a list of lessons, each row with an icon, a name and a button. The caller fills `lessons`
 * before showing the window; `reload` then sets the title and hands the array to the list view,
 * whose callback fills one row at a time. The row template `lessonRow` serves both as the list's
 * item and as the key by which `fieldsOf` finds a row's parts, so both uses have to stay in step.
 */
import { showNotOpenYet } from '../../../core/tools/showNotOpenYet.ts';
import type { Node } from '../../../engine/Node.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { image, leftAligned, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';

/**
 * Used for the layout and again when the picture is fitted, so that an icon keeps to the space
 * reserved for it.
 */
const ICON_SIZE = [64, 60] as const;

const lessonRow = rowCard(
  { size: [620, 80] },
  {
    'icon@Sprite': image(null, { at: [-262, 0], size: ICON_SIZE }),
    'txt_name@Label': text('', { at: [-214, 0], ...leftAligned(350, 40), fontSize: 26 }),
    'button@': btn('学习', { at: [226, 0], size: [130, 54], color: 'jade' }),
  },
);

const layout = dialog(
  { size: [700, 580], title: '' },
  {
    'title@Label': changingTitle(580),
    'contentAll@ListView': list({ at: [0, -30], size: [620, 440], item: lessonRow, empty: '课程准备中' }),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiAdvanceGuide: uiAdvanceGuide;
  }
}

interface Lesson {
  name: string;
  icon?: string;
}

/** Window with lessons on the value of hands, or on how to play them. Not opened from anywhere yet. */
@window('hall_school://uiAdvanceGuide', layout)
export class uiAdvanceGuide extends formOf(layout) {
  /**
   * Read at `reload`; a later assignment doesn't change rows that are already shown.
   */
  lessons: Lesson[] = [];

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_up;
  }

  /**
   * The flag selects the title and nothing else: the rows come from `lessons` in both cases.
   */
  override reload(isAboutHands = true): void {
    this.title.text = isAboutHands ? '牌型教学' : '牌理教学';
    this.contentAll.show('lessons', this.lessons, (node, { name, icon }) => {
      const parts = fieldsOf(node, lessonRow);
      parts.txt_name.text = name;
      // Not awaited, so the name and the button are ready while the picture may still be loading.
      void showFittedPicture(parts.icon, icon, ICON_SIZE);
      UIEventListener.Get(parts.button).Click(showNotOpenYet);
    });
  }
}
