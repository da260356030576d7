import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { openForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { FEATURES, isShown } from '../../main/features.ts';
import { coinCard } from './freeCoinCards.ts';
import { freeCoinGrid } from './freeCoinGrid.ts';

/** Other windows in which the player can get coins, by window name, with the button that opens each in the hall. */
const OTHER_SOURCES = {
  UiHallTask: { name: '每日任务', icon: 'menu-tasks', dot: 'task_redPoint@', feature: FEATURES.btn_task },
  UiHallMail: { name: '邮件附件', icon: 'menu-mail', dot: 'mail_redPoint@', feature: FEATURES.btn_mail },
};
const cards = Object.fromEntries(
  Object.entries(OTHER_SOURCES).map(([name, source]) => [name, coinCard(source, source.dot)]),
);

const layout = dialog(
  { size: [1000, 560], title: '免费金币' },
  {
    'bar@FreeCoinBar': freeCoinGrid({ at: [-8, -34], size: [912, 424] }, cards),
    'note@AnswerNote': answerNote('暂无免费金币'),
    'btn_close@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActBtnCollectNew: uiActBtnCollectNew;
  }
}

/** Lists the activities that give free coins, and other windows in which the player can get coins. */
@window('ui_act://uiActBtnCollectNew', layout)
export class uiActBtnCollectNew extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_max;
  }

  override reload(): void {
    let hasOtherSource = false;
    // The cards for these windows come first.
    for (const [index, name] of (Object.keys(OTHER_SOURCES) as (keyof typeof OTHER_SOURCES)[]).entries()) {
      const card = this.bar.content.children[index]!;
      card.active = isShown(OTHER_SOURCES[name].feature);
      hasOtherSource ||= card.active;
      UIEventListener.Get(card).Click(() => void this.onClickGotoBtn(name));
    }

    this.bar.note = hasOtherSource ? null : this.note;
    this.renew();
  }

  override renew(): void {
    void hub.activityManager.checkStaticActive(this.bar.scene_type);
  }

  /** Opens another window and hides this one, which is shown again when the other one closes. */
  async onClickGotoBtn(name: keyof typeof OTHER_SOURCES): Promise<void> {
    const isCurrent = this.trackOpening();
    const form = await openForm(name);
    if (!form || !isCurrent()) return;
    form.setFrom('uiActBtnCollectNew');
    this.hide();
  }
}
