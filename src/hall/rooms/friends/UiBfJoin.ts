/*
 * Passes the digits that the number pad reports to joinRoom(), through a single OneAtATime. The
 * pad holds that same object as its `requests`, so both work with the state of one join attempt.
 * Each reload clears the pad, so digits from an earlier attempt don't count towards the next
 * number.
 */
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { roomNumberDialog } from '../../widgets/sixDigits.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBfJoin: UiBfJoin;
  }
}

const layout = roomNumberDialog();

/** Enters a friend room as soon as the sixth digit of its number has been entered. */
@window('ui_bf://UiBfJoin', layout)
export class UiBfJoin extends formOf(layout) {
  private readonly joins = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.pad.requests = this.joins;
    this.pad.entered.on((digits) => void this.joins.run(() => hub.stateRoomManger.joinRoom(digits)));
  }

  override reload(): void {
    this.pad.clear();
  }
}
