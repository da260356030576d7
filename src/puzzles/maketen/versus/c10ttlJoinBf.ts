import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import type { Node } from '../../../engine/Node.ts';
import { roomNumberDialog } from '../../../hall/widgets/sixDigits.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { priceOf } from '../levels.ts';
import { canPlayEndless, enterRoom } from './rooms.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlJoinBf: c10ttlJoinBf;
  }
}

const layout = roomNumberDialog();

/** Asks for the number of a friend room, and enters the room after the sixth digit. */
@window('ui_c10ttl://c10ttlJoinBf', layout)
export class c10ttlJoinBf extends formOf(layout) {
  private readonly joinRequests = new OneAtATime();
  /** The room number that was typed while the player had too little stamina to join. */
  private pendingNumber = '';

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.pad.requests = this.joinRequests;
    this.pad.entered.on((digits) => void this.join(digits));
  }

  override reload(): void {
    this.pad.clear();
    this.pendingNumber = '';
  }

  private async join(digits: string): Promise<void> {
    if (this.joinRequests.isBusy) return;
    if (!canPlayEndless()) {
      this.pendingNumber = digits;
      return;
    }

    this.pendingNumber = '';
    // True if the player is already on the way to the room, null if there is no room to enter.
    const isEntering = await this.joinRequests.run(() => hub.stateRoomManger.joinRoom(digits));
    if (isEntering === null) return;

    this.hide();
    if (!isEntering) await enterRoom(globalData.bfID);
  }

  /** Joins the room whose number the player has already typed, as soon as they have enough stamina. */
  @listen_method(EventName.on_refresh_strength)
  on_refresh_strength(): void {
    if (!this.node.active || !this.pendingNumber) return;

    const hasEnoughStamina = hub.deskManager.canEnter_c10ttl(priceOf(C10TTL_MODE.ENDLESS));
    if (!hasEnoughStamina) return;

    hub.uiManager.HideFrm('c10ttlBuyStrength');
    void this.join(this.pendingNumber);
  }
}
