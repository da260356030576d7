import { combineStops } from '../../../core/events/combineStops.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../../core/events/EventName.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { hub } from '../../../hub.ts';
import { POPUPS_FINISHED } from '../../../services/player/PopupQueue.ts';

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
    const stop = combineStops(
      eventMananger.AddListener(EventName.on_uibase_event, closed),
      eventMananger.AddListener(POPUPS_FINISHED, end),
    );
    hub.UiPropRewards.showProp({ props, okCallback: end });
  });
}
