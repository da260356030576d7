/*
 * Builds a pop-up whose list has one row for each recorded hunt of a streamer. The window's reload
 * takes the hunt target and passes its records to the list view, which fills each row through
 * showHunt. The row layout and showHunt share field names, so a key renamed in one has to be
 * renamed in the other.
 */
import type { Node } from '../../../../engine/Node.ts';
import { showPlayer } from '../../../../services/player/showPlayer.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { nick } from '../../../../ui/kit/elements/nick.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { type HuntRecord, type HuntTarget, timeAgoText } from './hunts.ts';

const row = rowCard(
  { size: [620, 80] },
  {
    'head@Sprite': image('art://face-01', { at: [-262, 0], size: [60, 60] }),
    'nick@Label': nick(180, { at: [-218, 0], anchor: [0, 0.5], weight: 700 }),
    'time@Label': text('', { at: [66, 0], size: [190, 30], fit: 'shrink', fontSize: 20, color: INK.second }),
    'state@Label': text('', { at: [234, 0], fontSize: 24, weight: 700 }),
  },
);

const layout = dialog(
  { size: [720, 540], title: '狙击战绩' },
  {
    'view@ListView': list({ at: [-8, -31], size: [620, 406], item: row, gap: 8, empty: '还没有人狙击过这位主播' }),
    'btn_close@': closeBtn(),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSnipeRecord: uiActSnipeRecord;
  }
}

/** Lists the players who have tried to beat a streamer at the table, with the time and the outcome. */
@window('hall_anchors://uiActSnipeRecord', layout)
export class uiActSnipeRecord extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  /**
   * A target without a record field gives an empty list, so the list's own empty text appears. The
   * default replaces undefined but not null.
   */
  override reload({ record = [] }: HuntTarget): void {
    this.view.show('hunts', record, showHunt);
  }
}

function showHunt(node: Node, { solo, suc, tm }: HuntRecord): void {
  const { head, nick, time, state } = fieldsOf(node, row);
  // Not awaited, so the time and the outcome are written without waiting for the player's picture
  // and name.
  void showPlayer(solo, { head, name: nick });
  time.text = timeAgoText(tm);
  // Only the number 1 counts as a win. A suc of 0 or a missing one gives the failure text in blue.
  const isWon = suc === 1;
  state.text = isWon ? '狙击成功' : '狙击失败';
  state.color = isWon ? '#C2501E' : '#2854C2';
}
