/*
 * Lists the player's own payments of the hand and their total, or a note if there are none.
 * Opening the window and the update event run the same method, which reads the payments from the
 * table's data again, so the window holds no copy of its own. The rows are filled by the same
 * function as in the settlement window, which hides this one when it loads.
 */
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { closesAfterHand } from '../../../table/families/closesAfterHand.ts';
import { paymentTotal } from '../../../table/flow/paymentWords.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { flowList, ownPayments, showPayments } from './flowList.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigamebgbjgLiuShui: uigamebgbjgLiuShui;
  }
}

/**
 * Of the list's 700 pixels, 400 are kept for the numbers, so names wider than 300 are cut off and
 * react to taps.
 */
const layout = dialog(
  { size: [790, 560], title: '本局流水' },
  {
    'content@ListView': flowList({ at: [-4, 10], size: [700, 340] }),
    'obj_empty@': group({ at: [0, 30], hidden: true }, { cat: emptyNote('还没有输赢') }),
    words: text('合计', { at: [-60, -206], fontSize: 26, weight: 700 }),
    'allScore@Label': text('', { at: [-20, -206], anchor: [0, 0.5], fontSize: 32, weight: 900 }),
    'btnClose@': closeBtn(),
  },
);

/** Window with what the player has won and paid in the current hand. New payments appear while it is open. */
@window('ui_bgbjg://uigamebgbjgLiuShui', layout)
export class uigamebgbjgLiuShui extends closesAfterHand(formOf(layout)) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload(): void {
    this.onUpdataLiuShui();
  }

  /**
   * Rebuilds the total, the note and the rows from the whole list, so a repeated event doesn't add
   * a payment twice.
   */
  @listen_method(EventName.on_game_liushui_updata)
  onUpdataLiuShui(): void {
    // An empty list if the player's seat has no payments yet, so the steps below need no check for
    // a missing one.
    const lines = ownPayments();
    this.allScore.assign(paymentTotal(lines));
    this.obj_empty.active = !lines.length;
    showPayments(this.content, lines);
  }
}
