import { SCENE_TYPE } from '../../../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { DeskState } from '../../../../core/state/DeskState.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import type { Component } from '../../../../engine/Component.ts';
import type { Stop } from '../../../../engine/clock.ts';
import type { Node } from '../../../../engine/Node.ts';
import type { Label } from '../../../../engine/widgets/Label.ts';
import { hub } from '../../../../hub.ts';
import { standIn } from '../../../../ui/kit/elements/closing.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import type { Element } from '../../../../ui/kit/layout.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import { GiftForm } from '../base/GiftForm.ts';

/** Somebody at the table stays without coins. */
const GAVE_UP = 13054;

/**
 * An offer to a player who is out of coins in the middle of a hand. The others wait for him while he pays, and it goes
 * when they no longer do.
 */
export class TableOffer extends GiftForm {
  declare left: Label;
  private stops: Stop[] = [];
  /** Until when the others wait, once he has gone to pay; 0 before. */
  private waitEnd = 0;

  override init(node: Node): void {
    super.init(node);
    const hear = (event: string, then: (...told: any[]) => void) =>
      eventMananger.AddListener(event, (...told) => this.isRunning && then(...told), this);
    this.stops = [
      hear(EventName.reqPaymentToS, () => this.tellTable()),
      hear(EventName.fly_gotoPay, (end: number) => {
        this.waitEnd = end;
        this.endAt(end);
      }),
      hear(EventName.on_deal_hallmsg, (id: number, { op_user_id }: { op_user_id?: number }) => {
        if (id === GAVE_UP && this.isAtTable && op_user_id === globalData.myUid) this.leave();
      }),
    ];
  }

  /** Closing it gives up the hand there, so only the button in its corner does. */
  override reload(parms: ActivityParms): void {
    this.waitEnd = 0;
    super.reload(parms);
    if (this.btn_close) standIn(this.btn_close, !this.isAtTable);
  }

  override onDestroy(): void {
    super.onDestroy();
    for (const stop of this.stops) stop();
  }

  /** Counts down to the end of the offer, and closes with it. Who comes back from paying finds it as he left it. */
  protected endAt(end: number): void {
    countDownTo(this, this.left, this.waitEnd || end, { done: () => this.leave() });
  }

  protected get isAtTable(): boolean {
    return this.parms.scene_id === SCENE_TYPE.TYPE_2;
  }

  private tellTable(): void {
    if (this.isAtTable && globalData.deskStateType === DeskState.playing)
      void hub.activityService.goldFlyToShop(globalData.deskID);
  }
}

export function tableOfferOf<Binds>(_page: Element<any, Binds>): new () => TableOffer & Omit<Binds, keyof Component> {
  return TableOffer as never;
}
