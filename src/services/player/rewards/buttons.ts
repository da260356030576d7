import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { hub } from '../../../hub.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import type { Dress } from '../bag.ts';
import { dressNameOf } from '../items.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_user_dress_changed: [];
  }
}

/** The window of the general popup for received items. */
export const REWARD_FORM = 'UiPropRewards';

/** A button of a popup for received items. The popup hides buttons that aren't listed. */
export interface PopupButton {
  /** The name of the button's node in the layout. */
  node: 'cancelBtn' | 'btn_ok' | 'adConfirmBtn' | 'shareConfirmBtn' | 'gotoBtn' | 'wearBtn';
  label?: string;
  /** How long the button can't be tapped after the popup has opened, in seconds. */
  after?: number;
  /** Whether a tap hides the button. It reappears if `tap` returns false. */
  isOnce?: boolean;
  tap(): unknown;
}

/** Returns a button that closes the popup and then runs its action. */
export function closeFormButton(
  form: WindowName,
  node: PopupButton['node'],
  action?: () => void,
  label?: string,
): PopupButton {
  return {
    node,
    label,
    tap: () => {
      hub.uiManager.HideFrm(form, false);
      action?.();
    },
  };
}

/** Returns a button that equips all skins that the player has just received, or none if there are no skins. */
export function wearButtons(dresses: Dress[]): PopupButton[] {
  if (!dresses.length) return [];

  // If some skins couldn't be equipped, the button reappears, and the next tap tries these again.
  let remainingDresses = dresses;
  const tap = async () => {
    remainingDresses = await equipDresses(remainingDresses);
    return !remainingDresses.length;
  };
  return [{ node: 'wearBtn', isOnce: true, tap }];
}

/** Equips the skins and shows the result. Returns those that couldn't be equipped. */
async function equipDresses(dresses: Dress[]): Promise<Dress[]> {
  const refusedDresses = await hub.userBagManager.useDressBatch(dresses);
  eventMananger.sendEvent(EventName.on_user_dress_changed);

  const refusedNames = refusedDresses.map(({ equip_id }) => dressNameOf(equip_id) || equip_id).join('、');
  hub.UiToast.showToast(refusedNames ? `${refusedNames}装扮失败` : '装扮成功，快去游戏里试试看吧~', 2);

  return refusedDresses;
}
