/*
 * Maps names to functions that each bring a dice window into the state to be shown. Windows opened
 * from the board await it first, so that they lie on top of it.
 */
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { openForm } from '../../../../ui/forms/showForm.ts';
import { openedByButton } from '../../base/openedByButton.ts';

const board = openedByButton(905);

export const shots = {
  uiActMonopoly: board,
  uiActMonopolyShop: async () => {
    await board();
    await openForm('uiActMonopolyShop');
  },
  uiActMonopolyGift: async () => {
    await board();
    // The gift window takes its activity and pack ids from these parameters; with no ids in
    // `luxury` it would only show a toast and hide.
    const currActiveData = { ret: 1, act_id: 905, act_type: 105, act_data: '' };
    await openForm('uiActMonopolyGift', { currActiveData, luxury: [2321, 2322, 2323] });
  },
  uiActDragonBoat: openedByButton(2060),
  dragonBoatTasks: async () => {
    await openedByButton(2060)();
    const form = hub.uiManager.get_loaded_ui('uiActDragonBoat' as never) as unknown as { btn_task: Node };
    UIEventListener.Get(form.btn_task).click();
  },
};
