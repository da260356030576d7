import { listen_method } from '../../core/events/EventHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableData } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { isPlayingHere, mjClientBase } from '../../table/client/mjClientBase.ts';
import { readyBtn } from '../../table/families/readyList.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../ui/kit/elements/buttons.ts';
import { balancePill, numberOf } from '../../ui/kit/elements/rewards.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { CountedSum } from './CountedSum.ts';
import { duelData } from './duelData.ts';
import { requests } from './messages.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameErrenmjBtns: SideButtons;
  }
}

const buttons = {
  // Placed on the left, because the right side is reserved for activities.
  'wanfa@': roundBtn('art://glyph-help', { size: [56, 56], edge: { left: 78, top: 88 } }),
  // Placed higher than in other games, to leave room for the drawn tile: here the button stays visible during the
  // player's turn.
  'btnting@': readyBtn(-120),
};

export const sideLayout = screen(buttons);
export const beastSideLayout = screen({
  ...buttons,
  'treasure@': balancePill('art://item-box-closed', { size: [190, 44], edge: { left: 24, top: 164 }, plus: false }),
});

/**
 * A button that opens the rules, and a button that shows which tiles each of the two hands is waiting for while it is
 * held.
 */
export class SideButtons extends formOf(sideLayout) {
  private get data(): duelData {
    return tableData(duelData);
  }

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.wanfa).Click(() => showForm('UiHallRule', globalData.gameID));
    UIEventListener.Get(this.btnting).Press((isHeld) => this.toggleWaits(isHeld));
  }

  override reload(): void {
    this.btnting.active = false;
  }

  /**
   * Shows or hides the button for the tiles that the hands are waiting for. Spectators never see it, because the server
   * wouldn't respond to their request.
   */
  setbtntingState(on: boolean): void {
    this.btnting.active = on && isPlayingHere();
  }

  private toggleWaits(isHeld: boolean): void {
    const client = tableClient(mjClientBase);
    this.data.isshow = isHeld;
    if (isHeld) client.sendGameRequest(requests, requests.OPT_TINGPAI_ERRENMJ, { site: globalData.mySite });
    else hub.uiManager.HideFrm('uiGameErrenmjTingpai');
  }
}

/** The same buttons in divine-beast rooms, together with the amount in the treasure chest. */
export class BeastSideButtons extends SideButtons {
  private sum!: CountedSum;

  override init(node: Node): void {
    super.init(node);
    this.sum = new CountedSum(numberOf(fieldsOf(node, beastSideLayout).treasure));
  }

  override reload(): void {
    super.reload();
    void this.loadSum();
  }

  private async loadSum(): Promise<void> {
    const isCurrent = this.trackOpening();
    const rooms = await hub.shenshouService.getShenshouRoomList();
    const room = rooms?.data[globalData.goldSiteID];
    if (room && isCurrent()) this.sum.show(room.win_score);
  }

  @listen_method('change_total_score')
  set_total_score(total: number): void {
    void this.sum.countTo(total);
  }
}
