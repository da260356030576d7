import { EventHelper, listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { report } from '../../../core/events/report.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { isPush } from '../../../core/wire/pushes.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { PopupContext } from '../../../ui/forms/UiFrmBase.ts';
import { POSITIONS, PushScence } from './pushPositions.ts';

declare module '../../../hub.ts' {
  interface Hub {
    shushuPushManager: ShushuPushManager;
  }
}

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_actpush_shushu: [push: PopupContext & { pos_list?: unknown }];
  }
}

/** When the operator recommends an activity, opens it if the player is at a place where it should be shown. */
export class ShushuPushManager {
  private positions: typeof POSITIONS = new Map();

  wake(): Stop {
    return EventHelper.listen(this);
  }

  /**
   * Sets the places where recommended activities can open. Before that, all recommendations are ignored. Called at
   * every login.
   */
  init(): void {
    this.positions = POSITIONS;
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, push: unknown): void {
    if (!isPush(Hall.recommendationReceived, id, push)) return;

    report('c_receivepush_success', push);

    // The operator lists the places where the activity may open. Find one where the player is now.
    const { act_id, temp_id: activityType, pos_list: positions } = push.params ?? {};
    const isPlayerAt = (positionId: number) => this.positions.get(positionId)?.() ?? false;
    // A server may leave out `PushScence.ALL`, because it is 0.
    const positionIds = positions?.map(({ pos_id = PushScence.ALL }) => Number(pos_id));
    const currentPositionId = positionIds?.find(isPlayerAt);
    if (currentPositionId === undefined) return;

    eventMananger.sendEvent(EventName.on_actpush_shushu, {
      act_id: Number(act_id) || 0,
      act_type: Number(activityType) || 0,
      pos_list: positions,
      ops_receipt_properties: push['#ops_receipt_properties'],
      curr_pos_id: currentPositionId,
    });
  }
}
