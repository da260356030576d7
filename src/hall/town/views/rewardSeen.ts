import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../../core/events/EventName.ts';
import { hub } from '../../../hub.ts';
import type { Prop } from '../../../services/player/items.ts';

/** Shows what the player has won and goes on when he has closed the popup, or anything else has. */
export function rewardSeen(props: Prop[]): Promise<void> {
  return new Promise((done) => {
    const end = () => {
      stop();
      done();
    };
    const stop = eventMananger.AddListener(EventName.on_uibase_event, (event: string, form: string) => {
      if (event === EventUIBase.on_ui_close && form === 'UiPropRewards') end();
    });
    hub.UiPropRewards.showProp({ props, okCallback: end });
  });
}
