import { hub } from '../../../hub.ts';

/** The hall isn't drawn beneath a town; each sign-in brings it up again. */
export function coverHall(): void {
  hub.uiManager.get_loaded_ui('UiHallMain')?.hide();
}
