import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { hub } from '../../../hub.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';

/** From a lobby, which may also have been opened after a table, before there was a hall. */
export function backToHall(lobby: UiFrmBase): void {
  const isFromCollection = hub.uiManager.getUIVisible('UiGoldCollection');
  const leave = () => {
    if (!isFromCollection) eventMananger.sendEvent(EventName.on_gold_to_hall);
    globalData.enterGoldMainParms = null;
  };
  if (hub.uiManager.get_loaded_ui('UiHallMain')) {
    lobby.hide();
    leave();
    return;
  }
  hub.uiManager.getUiFrm('UiHallMain', (form) => {
    form.show();
    lobby.hide();
    form.scheduleOnce(leave, 0);
  });
}
