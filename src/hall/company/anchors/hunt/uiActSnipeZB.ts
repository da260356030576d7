/*
 * Builds an activity page with two views in one place: an introduction in three steps, and a list
 * of streamers with the number of hunts left today. Incoming data fills the list, and updatePage
 * then shows one view and hides the other, depending on whether the introduction is still due. The
 * introduction's button marks it as read and switches to the list. A GOLD_MATE_SUSS event closes
 * the page if it is active.
 */
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { isPopupDue, markPopupShown } from '../../../../core/records/popupsShown.ts';
import type { Node } from '../../../../engine/Node.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, heading, image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { row } from '../../../../ui/kit/elements/rows.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { activityFormOf } from '../../../activities/base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../../activities/base/activityWindow.ts';
import { type HuntData, sortTargets } from './hunts.ts';
import { showTarget, targetRow } from './targetRow.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSnipeZB: uiActSnipeZB;
  }
}

const stepCard = (picture: string, name: string, words: string) =>
  card(
    { size: [256, 300] },
    {
      picture: image(`art://${picture}`, { at: [0, 58], size: [132, 132] }),
      name: heading(name, { at: [0, -44], align: 'center' }),
      words: text(words, { at: [0, -98], size: [224, 70], fit: 'wrap', fontSize: 22, color: INK.second }),
    },
  );

/**
 * Keys with an @ become fields of the form, also when nested, as with this.intro and this.btn_go.
 * Both views overlap, so updatePage has to hide one of them.
 */
const page = group(
  { size: PAGE_SIZE },
  {
    'intro@': group(
      {},
      {
        steps: row(
          { at: [0, 76], gap: 24 },
          {
            choose: stepCard('face-06', '选择主播', '看看谁正在直播，\n在哪个场次'),
            meet: stepCard('item-crosshair', '同桌对局', '进入场次，\n系统为您安排同桌'),
            win: stepCard('item-coin-pile', '赢得补贴', '主播本局输分，\n狙击就成功了'),
          },
        ),
        'btn_go@': btn('去狙击', { at: [0, -172], size: [260, 80] }),
      },
    ),
    'hunt@': group(
      {},
      {
        'left@RichText': rich('', { at: [-414, 222], anchor: [0, 0.5], fontSize: 24 }),
        'btn_rule@': ruleBtn({ at: [394, 222] }),
        'view@ListView': list({ at: [-8, -27], size: [828, 444], item: targetRow, empty: '暂时没有主播开播' }),
      },
    ),
  },
);

/** Key under which the client remembers that the player has read the explanation. */
const INTRO_KEY = 'uiActSnipeZB';

/** Lists the streamers whom the player can hunt, which means trying to beat them at their table. */
@activityWindow('hall_anchors://uiActSnipeZB', { title: '主播狙击' }, page)
export class uiActSnipeZB extends activityFormOf(page) {
  /**
   * Only narrows the type. Without declare, a class field could reset a value set by the base
   * class to undefined.
   */
  declare currDetailData: HuntData;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_go).Click(() => {
      // The mark has to come before updatePage, which reads it back through isPopupDue. In the
      // reverse order, the introduction would still count as due and stay visible.
      markPopupShown('goldPopUi', INTRO_KEY);
      this.updatePage();
    });
  }

  protected override draw({ list = [], left_tm = 0, total_tm = 0 }: HuntData): void {
    this.updatePage();
    // A total of 0 or a missing total means that there is no daily limit, and left_tm is then not
    // shown. With left_tm 3 and total_tm 10, the text ends in 3/10, with the 3 in the warning
    // color.
    this.left.text = total_tm
      ? `今日还可狙击<color=${INK.warning}>${left_tm}</color>/${total_tm}次`
      : '今日狙击次数不限';
    // The list is filled even while the introduction hides it, so the button only has to switch
    // views.
    this.view.show('streamers', sortTargets(list), (node, target) => showTarget(node, target, { left_tm, total_tm }));
  }

  private updatePage(): void {
    const isIntroDue = isPopupDue('goldPopUi', INTRO_KEY);
    this.intro.active = isIntroDue;
    this.hunt.active = !isIntroDue;
  }

  @listen_method(EventName.GOLD_MATE_SUSS)
  onMatched(): void {
    if (this.node.active) this.hide();
  }
}
