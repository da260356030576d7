import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { showWaits, sortPlainFirst, waitsLayout } from '../../table/families/readyList.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { duelData } from './duelData.ts';
import type { messages } from './messages.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameErrenmjTingpai: BothWaits;
  }
}

export const bothWaitsLayout = screen({});

/** Lower edge of the list that shows the opponent's winning tiles, in front of their discards. */
const OTHER_BOTTOM = 120;

const createList = (parent: Node) => fieldsOf(buildNode(waitsLayout, 'waits', parent), waitsLayout);

/** Shows which tiles each of the two hands is waiting for, in front of the player who holds that hand. */
export class BothWaits extends closesAfterHand(formOf(bothWaitsLayout)) {
  private own!: ReturnType<typeof createList>;
  private other!: ReturnType<typeof createList>;

  override init(node: Node): void {
    super.init(node);
    this.own = createList(node);
    this.other = createList(node);
  }

  override reload(waits: MessageOf<typeof messages.OPT_TINGPAI_ERRENMJ>['playerTingArr']): void {
    const data = tableData(duelData);
    showWaits(this.own, null, data);
    showWaits(this.other, null, data);

    for (const { site, tingArr } of waits) {
      const winningTiles = sortPlainFirst(tingArr);
      if (site === globalData.mySite) showWaits(this.own, winningTiles, data);
      else showWaits(this.other, winningTiles, data, { bottom: OTHER_BOTTOM });
    }
  }
}
