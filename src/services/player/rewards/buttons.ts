import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { hub } from '../../../hub.ts';
import type { Dress } from '../bag.ts';
import { dressName } from '../items.ts';

/** The general reward popup. */
export const FORM = 'UiPropRewards';

/** A button that a reward popup shows. Buttons that aren't listed are hidden. */
export interface PopupButton {
  /** Its node in the layout. */
  node: 'cancelBtn' | 'btn_ok' | 'adConfirmBtn' | 'shareConfirmBtn' | 'gotoBtn' | 'wearBtn';
  label?: string;
  /** Seconds until the button can be tapped. */
  after?: number;
  /** Whether a tap hides the button. It reappears if `tap` returns false. */
  isOnce?: boolean;
  tap(): unknown;
}

/** Returns a button that closes the form and then runs its action. */
export function closeFormButton(
  form: string,
  node: PopupButton['node'],
  run?: () => void,
  label?: string,
): PopupButton {
  return {
    node,
    label,
    tap: () => {
      hub.uiManager.HideFrm(form, false);
      run?.();
    },
  };
}

/** Returns a button that equips all new skins, or none if there are no skins. */
export function wearButtons(dresses: Dress[]): PopupButton[] {
  let remaining = dresses;
  const tap = async () => {
    remaining = await wear(remaining);
    return !remaining.length;
  };
  return remaining.length ? [{ node: 'wearBtn', isOnce: true, tap }] : [];
}

/** Equips the skins and returns those that the server refused. */
async function wear(dresses: Dress[]): Promise<Dress[]> {
  const refused = await hub.userBagManager.useDressBatch(dresses);
  eventMananger.sendEvent(EventName.on_user_dress_changed);
  const names = refused.map(({ equip_id }) => dressName(equip_id)).join('、');
  hub.UiToast.showToast(names ? `${names}装扮失败` : '装扮成功，快去游戏里试试看吧~', 2);
  return refused;
}
