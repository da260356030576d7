/*
 * Turns the reward popup into a promise that callers can await. The popup's own callback, the
 * close event of its window or the end of the popup queue can each end the wait.
 */
import { combineStops } from '../../../core/events/combineStops.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../../core/events/EventName.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { hub } from '../../../hub.ts';
import { POPUPS_FINISHED } from '../../../services/player/PopupQueue.ts';
import type { UiEvent } from '../../../ui/forms/UiFrmBase.ts';

/** Shows what the player has won. Resolves when the popup closes for any reason, or if it can't be shown. */
export function showRewardPopup(props: Prop[]): Promise<void> {
  return new Promise((resolve) => {
    const finish = () => {
      stopListening();
      resolve();
    };

    const onFormEvent = (...[kind, window]: UiEvent) => {
      if (kind === EventUIBase.on_ui_close && window === 'UiPropRewards') finish();
    };

    // Both listeners are in place before the popup is requested, so a signal sent during
    // `showProp` isn't missed.
    const stopListening = combineStops(
      eventMananger.AddListener(EventName.on_uibase_event, onFormEvent),
      eventMananger.AddListener(POPUPS_FINISHED, finish),
    );
    hub.UiPropRewards.showProp({ props, okCallback: finish });
  });
}
