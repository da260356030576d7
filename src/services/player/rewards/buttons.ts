import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { hub } from '../../../hub.ts';
import type { Dress } from '../bag.ts';
import { dressName } from '../items.ts';

/** The general popup. */
export const FORM = 'UiPropRewards';

/** A button that a reward popup shows; those it doesn't name are hidden. */
export interface PopupButton {
  /** Its node in the layout. */
  node: 'cancelBtn' | 'btn_ok' | 'adConfirmBtn' | 'shareConfirmBtn' | 'gotoBtn' | 'wearBtn';
  label?: string;
  /** Seconds until it answers. */
  after?: number;
  /** A tap hides it; it is there again once `tap` has given false. */
  isOnce?: boolean;
  tap(): unknown;
}

/** Closes the form, then goes on with what the button is for. */
export function closing(form: string, node: PopupButton['node'], run?: () => void, label?: string): PopupButton {
  return {
    node,
    label,
    tap: () => {
      hub.uiManager.HideFrm(form, false);
      run?.();
    },
  };
}

/** Puts on all new dresses. Nothing to wear, no button. */
export function wearing(dresses: Dress[]): PopupButton[] {
  let left = dresses;
  const tap = async () => {
    left = await wear(left);
    return !left.length;
  };
  return left.length ? [{ node: 'wearBtn', isOnce: true, tap }] : [];
}

/** Gives those that could not be put on. */
async function wear(dresses: Dress[]): Promise<Dress[]> {
  const refused = await hub.userBagManager.useDressBatch(dresses);
  eventMananger.sendEvent(EventName.on_user_dress_changed);
  const names = refused.map(({ equip_id }) => dressName(equip_id)).join('、');
  hub.UiToast.showToast(names ? `${names}装扮失败` : '装扮成功，快去游戏里试试看吧~', 2);
  return refused;
}
