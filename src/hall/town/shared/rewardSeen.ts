import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../../core/events/EventName.ts';
import { stopAll } from '../../../core/events/stopAll.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { hub } from '../../../hub.ts';
import { ALL_OVER } from '../../../services/player/PopupQueue.ts';

/** Shows what the player has won. Resolves when the popup closes for any reason, or if it can't be shown. */
export function rewardSeen(props: Prop[]): Promise<void> {
  return new Promise((done) => {
    const end = () => {
      stop();
      done();
    };
    const closed = (event: string, form: string) => {
      if (event === EventUIBase.on_ui_close && form === 'UiPropRewards') end();
    };
    const stop = stopAll(
      eventMananger.AddListener(EventName.on_uibase_event, closed),
      eventMananger.AddListener(ALL_OVER, end),
    );
    hub.UiPropRewards.showProp({ props, okCallback: end });
  });
}
